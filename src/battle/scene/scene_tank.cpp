/*
 * Sets up the tank on its own object from the values stored in this component. OnCreated needs a
 * TankController beside it and gives it a driver and flags. The pattern and decal wait for
 * OnStart, since they are applied to the finished model.
 */
#include "battle/scene/scene_tank.h"

#include "battle/bots/ai_variants.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/tank_visual_customs.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(SceneTank);

// Finds the visual even while its object is inactive.
ITankVisual* SceneTank::Visual() const {
  return Object().GetComponentInChildren<ITankVisual>(Search::IncludeInactive);
}

void SceneTank::OnCreated() {
  TankController& tank = *GetComponent<TankController>();
  if (_enableAI) {
    auto& driver = Object().AddComponent<AIControllerClient>();
    driver.RegisterControlable(tank);
    driver.SetDifficulty(_dificult);
  }
  // Only ever switches the flag on, so a false _dontRespawn leaves the tank's own setting alone.
  if (_dontRespawn) tank.SetDontRespawn(true);
  tank.SetOfflineLocalPlayer(_offlineLocalPlayer);
}

// By now the tank's model, a child of this object, has made its materials.
void SceneTank::OnStart() {
  auto* customs = Object().GetComponentInChildren<TankVisualCustoms>();
  // An unset pattern or decal leaves that part of the model's look unchanged.
  if (customs && _pattern)
    customs->ApplyPattern(std::static_pointer_cast<TankPatternItem>(_pattern->CreateItem()));
  if (customs && _decal)
    customs->ApplyDecal(std::static_pointer_cast<TankDecalItem>(_decal->CreateItem()));
}
