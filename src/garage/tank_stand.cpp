/*
 * Follows the equipped tank of the profile, loads its garage model into a `StageModel`, and puts
 * the equipped pattern and decal on it. A change of tank loads a new model, while a repeated event
 * for the same tank only dresses the present one.
 */
#include "garage/tank_stand.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "battle/visual/tank_visual_customs.h"
#include "data/tanks/tank_item.h"
#include "garage/display/stage_model.h"
#include "profile/local_profile.h"

SceneObject* TankStand::Model() const { return _model ? _model->Model() : nullptr; }

void TankStand::OnCreated() {
  _model = &Object().AddComponent<StageModel>();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.EquippedTankChanged.Bind(this, &TankStand::ShowEquippedTank);
    ShowEquippedTank();
  });
}

void TankStand::ShowEquippedTank() {
  const std::shared_ptr<TankItem>& item = App::UserProfile().EquippedTank();
  const Def<TankData> tank = item ? item->Data() : nullptr;
  // `std::exchange` stores the new tank and returns the old one, so the comparison is between the
  // two.
  if (std::exchange(_tank, tank) == tank) return Dress();
  _model->Clear();
  if (!tank) return;
  // Dressing waits for the callback, since there is no model to dress before it.
  _model->Load({.name = fmt::format("the tank {}", tank->AssetName()),
                .assets = {tank->GarageTemplate()},
                .model = tank->GarageTemplate()},
               [this](SceneObject*) { Dress(); });
}

void TankStand::Dress() {
  // While the model loads this finds nothing and returns, and the load callback dresses the tank
  // later.
  auto* customs = Model() ? Model()->GetComponentInChildren<TankVisualCustoms>() : nullptr;
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  if (!customs || !tank) return;
  customs->ApplyPattern(tank->EquippedPattern());
  customs->ApplyDecal(tank->EquippedDecal());
}
