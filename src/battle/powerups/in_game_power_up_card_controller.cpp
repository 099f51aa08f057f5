/*
 * Turns a played card into a running controller. `Launch` copies the card's template, activates
 * the copy under the next number and then sets it up. `InitPowerUp` also works out the cooling
 * time and spawns the controller for the clients; `InitOfflinePowerUp` does neither. A client
 * builds its copy from the same template, but calls `Mirror` instead of `Launch`.
 */
#include "battle/powerups/in_game_power_up_card_controller.h"

#include "battle/powerups/power_up_controller_base.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"

namespace {

PowerUpControllerBase* MakeController(const PowerUpCardData& card, Vector3 position) {
  const auto stored = card.ToSpawn().Get();
  const auto* original = stored ? stored->Root().GetComponent<PowerUpControllerBase>() : nullptr;
  if (!original) {
    Log::Error("The card {} has no template with a controller", card.Name());
    return nullptr;
  }
  PowerUpControllerBase& controller = Instantiate(*original, position, Quaternion());
  // This must equal the id under which `RegisterSpawnHandlers` registers the card, or clients
  // couldn't match the object to its handler.
  controller.SetAssetId(card.UniqueId().ToWire());
  return &controller;
}

PowerUp Record(const Def<PowerUpCardData>& card, TankController& caster, Vector3 position) {
  return {.Time = card->GetTime(caster.PowerUpTimeModifier.Current()),
          .CardData = card,
          .Caster = &caster,
          .CastPosition = position};
}

}  // namespace

InGamePowerUpCardController& InGamePowerUpCardController::Current() {
  return Session().Object().GetOrAddComponent<InGamePowerUpCardController>();
}

PowerUp InGamePowerUpCardController::InitPowerUp(const Def<PowerUpCardData>& card,
                                                 TankController& caster, Vector3 position) {
  ::PowerUp powerUp = Record(card, caster, position);
  const auto special = caster.SpecialCardCD();
  powerUp.CoolingTime =
      card->GetCoolingTime(caster.PowerUpCdModifier.Current(), special ? &*special : nullptr);
  Launch(powerUp);
  // A card may already have finished during its setup, and then it isn't spawned. Without a usable
  // template, `Controller` is null in the returned record.
  if (powerUp.Controller && !powerUp.Controller->IsFinished()) Session().Spawn(*powerUp.Controller);
  return powerUp;
}

PowerUp InGamePowerUpCardController::InitOfflinePowerUp(const Def<PowerUpCardData>& card,
                                                        TankController& caster, Vector3 position) {
  ::PowerUp powerUp = Record(card, caster, position);
  Launch(powerUp);
  return powerUp;
}

void InGamePowerUpCardController::Launch(::PowerUp& powerUp) {
  powerUp.Controller = MakeController(*powerUp.CardData, powerUp.CastPosition);
  if (!powerUp.Controller) return;
  powerUp.Controller->Activate(powerUp, _id++);
  powerUp.Controller->Setup(powerUp);
}

void InGamePowerUpCardController::ClearAll() {
  for (auto* controller : Object().GetWorld().FindAll<PowerUpControllerBase>())
    controller->Finish();
  // Numbering restarts only after the running controllers have been told to finish, as their
  // modifiers are stored under these numbers.
  _id = 0;
}

void InGamePowerUpCardController::RegisterSpawnHandlers(NetworkManager& client) {
  for (DefinitionAsset* each : Catalogue::Current().AllOf(TypeName<PowerUpCardData>())) {
    const Def<PowerUpCardData> card = static_cast<PowerUpCardData*>(each);
    // The handler outlives this loop, so it holds its own `card` by value.
    client.RegisterSpawnHandler(IdOf(card).ToWire(), [card](Vector3 position) {
      PowerUpControllerBase* copy = MakeController(*card, position);
      if (copy) copy->Mirror(card);
      return copy;
    });
  }
}
