// Puts customs on the shown tank: the ones that it wears, and the ones that the player is trying
// on.
#include "app/session.h"
#include "battle/visual/tank_visual_customs.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "garage/customs/decorate_window.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/display/in_slot.h"
#include "garage/display/stage_model.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"

namespace {

// Blend time used when the player tries on a pattern. Dress and OnCustomChanged leave `seconds` at
// 0, so their patterns switch at once.
constexpr float kPatternSeconds = 0.5f;

}  // namespace

// Inactive objects are searched too, because FadeOut deactivates the model and FadeInTank still
// has to reach its customs to remove the cloak. Null without a model, so each caller checks.
TankVisualCustoms* GarageTankSelectController::Customs() const {
  SceneObject* model = TankInstance();
  return model ? model->GetComponentInChildren<TankVisualCustoms>(Search::IncludeInactive)
               : nullptr;
}

// Overwrites whatever was being previewed, both on the model and in the `_selected...` fields that
// the Apply methods set. It does nothing until a model exists, which is why OnTankLoaded calls it
// once the model is there.
void GarageTankSelectController::Dress() {
  const User::LocalProfile& profile = App::UserProfile();
  TankVisualCustoms* customs = Customs();
  if (!customs || !_selected) return;
  // Each of the player's tanks wears what belongs to the slot. Others are shown bare.
  if (!profile.HasTank(_selected->Data())) {
    ApplyDecal(nullptr);
    ApplyPattern(nullptr);
    ApplyTrail(nullptr);
    ShowDroneModel(nullptr);
    customs->HideAllClanCard();
    return;
  }
  // Decal and pattern share `_selectedCustoms`, so the order matters: after these two calls
  // SelectedCustom gives the slot's pattern, or null if it has none, and not its decal.
  ApplyDecal(InSlot(profile.EquippedDecals(), _tankIndex));
  ApplyPattern(InSlot(profile.EquippedPatterns(), _tankIndex));
  ApplyTrail(InSlot(profile.EquippedTrails(), _tankIndex));
  ShowDroneModel(_selected->EquippedDrone());
  const auto flag = App::ClanStoreManager().EquipClanCardFlag(_tankIndex);
  const auto decoration = App::ClanStoreManager().EquipClanCardDecorate(_tankIndex);
  customs->ApplyClanFlag(flag ? flag->Data() : nullptr);
  customs->ApplyClanDecorate(decoration ? decoration->Data()->Template() : nullptr);
}

void GarageTankSelectController::ApplyPattern(std::shared_ptr<TankPatternItem> pattern,
                                              float seconds) {
  // Stored before the check for a model, so the choice can be offered and bought even while the
  // tank is still loading.
  _selectedCustoms = pattern;
  TankVisualCustoms* customs = Customs();
  if (!customs) return;
  seconds > 0 ? customs->ApplyPatternTransition(pattern, seconds) : customs->ApplyPattern(pattern);
}

void GarageTankSelectController::ApplyDecal(std::shared_ptr<TankDecalItem> decal) {
  _selectedCustoms = decal;
  if (TankVisualCustoms* customs = Customs()) customs->ApplyDecal(decal);
}

void GarageTankSelectController::ApplyTrail(std::shared_ptr<TankTrailItem> trail) {
  _selectedTrail = trail;
  if (TankVisualCustoms* customs = Customs()) customs->ApplyTrail(trail);
}

void GarageTankSelectController::ShowDroneModel(std::shared_ptr<DroneItem> drone) {
  // The field takes the new drone at once, while `shown` keeps the former one for the comparison
  // below.
  const std::shared_ptr<DroneItem> shown = std::exchange(_selectedDrone, drone);
  if (!drone) return _drone->Clear();
  // The same drone is not loaded twice: Dress and SpawnCurrent both come here for one tank. If the
  // ids match but there is neither a model nor a running load, the load starts again.
  if (shown && shown->Definition()->UniqueId() == drone->UniqueId() &&
      (_drone->Model() || _drone->IsLoading())) {
    return;
  }
  const std::shared_ptr<DroneItem> equipped = App::UserProfile().EquippedDrone();
  _drone->Load({.name = fmt::format("the drone {}", drone->Name()),
                .assets = {drone->GarageTemplate()},
                .model = drone->GarageTemplate(),
                .type = DownloadWindow::DownloadType::Drone,
                .required = equipped && equipped->UniqueId() == drone->UniqueId()},
               [this](SceneObject* model) {
                 // After a failed load no drone counts as selected, so the panel does not go on
                 // offering one that cannot be seen.
                 if (!model) _selectedDrone = nullptr;
                 ShowDrone();
                 // The panel is refreshed only if it is offering a drone. A drone that arrives
                 // while a tank or a trail is on sale must not disturb that offer.
                 if (_vendingType == BuyRegionVeding::Drone) UpdateBuyRegion();
               });
}

void GarageTankSelectController::SelectDrone(std::shared_ptr<DroneItem> drone) {
  ShowDroneModel(std::move(drone));
  Sell(BuyRegionVeding::Drone);
}

void GarageTankSelectController::SelectTrail(std::shared_ptr<TankTrailItem> trail) {
  ApplyTrail(std::move(trail));
  Sell(BuyRegionVeding::Trail);
}

void GarageTankSelectController::SelectDecal(std::shared_ptr<TankCustomsItem> decal) {
  // An item that is not a decal becomes null in the cast, which takes the present decal off.
  // SelectPattern treats its item the same way.
  ApplyDecal(std::dynamic_pointer_cast<TankDecalItem>(decal));
  Sell(BuyRegionVeding::Decal);
}

void GarageTankSelectController::SelectPattern(std::shared_ptr<TankCustomsItem> pattern) {
  ApplyPattern(std::dynamic_pointer_cast<TankPatternItem>(pattern), kPatternSeconds);
  Sell(BuyRegionVeding::Pattern);
}

// Flag and decoration are kept in separate fields, so trying on one leaves the other as it is. The
// model is updated first, since `data` is moved from afterwards.
void GarageTankSelectController::SelectClanCard(std::shared_ptr<SocialCardItem> data,
                                                HandlerResponses::ClanItemType type) {
  TankVisualCustoms* customs = Customs();
  if (type == HandlerResponses::ClanItemType::Decorate) {
    if (customs) customs->ApplyClanDecorate(data ? data->Data()->Template() : nullptr);
    _selectedClanCard = std::move(data);
  } else {
    if (customs) customs->ApplyClanFlag(data ? data->Data() : nullptr);
    _selectedClanCardFlag = std::move(data);
  }
  Sell(BuyRegionVeding::ClanCard);
}

void GarageTankSelectController::ClearCustoms() {
  SetNullPattern();
  SetNullDecal();
}

// Unlike ApplyPattern(nullptr), this keeps `_selectedCustoms`, so SelectedCustom still returns the
// last preview. SetNullDecal does the same.
void GarageTankSelectController::SetNullPattern() {
  if (TankVisualCustoms* customs = Customs()) customs->ApplyPattern(nullptr);
}

void GarageTankSelectController::SetNullDecal() {
  if (TankVisualCustoms* customs = Customs()) customs->ApplyDecal(nullptr);
}

void GarageTankSelectController::ClearDrones() { ShowDroneModel(nullptr); }

void GarageTankSelectController::ClearClanCard() {
  SelectClanCard(nullptr, HandlerResponses::ClanItemType::Flag);
  SelectClanCard(nullptr, HandlerResponses::ClanItemType::Decorate);
}

void GarageTankSelectController::OnCustomChanged(BuyRegionVeding kind) {
  // Every slot is bound to these profile events, but the items read below are those of the
  // equipped tank. Without this check all slots would put them on.
  if (!IsEquippedSlot()) return;
  const User::LocalProfile& profile = App::UserProfile();
  switch (kind) {
    case BuyRegionVeding::Decal:
      ApplyDecal(profile.EquippedDecal());
      break;
    case BuyRegionVeding::Pattern:
      ApplyPattern(profile.EquippedPattern());
      break;
    // Stands for the drone, the only other kind that the list binds to this method.
    default:
      ShowDroneModel(profile.EquippedDrone());
  }
  Sell(kind);
}
