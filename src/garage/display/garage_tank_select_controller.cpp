#include "garage/display/garage_tank_select_controller.h"

#include "engine/base/error.h"
#include "engine/base/pending.h"

LIVES_WITH_GARAGE(GarageTankSelectControllerList);

namespace {

constexpr int kTroopSlots = 3;

struct TankSelectEvents {
  Event<> loadCompleted, buyFinished;
};

}  // namespace

void GarageTankSelectControllerList::OnCreated() {
  for (int slot = 0; slot < kTroopSlots; ++slot) {
    SceneObject& holder = Object().AddChild(fmt::format("TroopSlot{}", slot));
    _garageControllerList.push_back(&holder.AddComponent<GarageTankSelectController>(slot));
  }
}

GarageTankSelectController* GarageTankSelectControllerList::GetGarageTankSelectControllerForIndex(
    int index) const {
  if (index < 0 || index >= std::ssize(_garageControllerList)) {
    throw Error(fmt::format("The troop has no slot {}", index));
  }
  return _garageControllerList[index].Get();
}

Event<>& GarageTankSelectController::TankLoadCompletedAction() {
  return Service<TankSelectEvents>().loadCompleted;
}

Event<>& GarageTankSelectController::BuyTankFinishedAction() {
  return Service<TankSelectEvents>().buyFinished;
}

SceneObject* GarageTankSelectController::TankInstance() const {
  Pending("the garage's tank");
  return nullptr;
}

std::shared_ptr<TankItem> GarageTankSelectController::SelectedTank() const {
  Pending("the garage's tank");
  return nullptr;
}

std::shared_ptr<BuyablePartUpgrade> GarageTankSelectController::SelectedUpgrade() const {
  Pending("the garage's tank");
  return nullptr;
}

std::shared_ptr<TankCustomsItem> GarageTankSelectController::SelectedCustom() const {
  Pending("the garage's tank");
  return nullptr;
}

void GarageTankSelectController::SpawnCurrent() { Pending("the garage's tank"); }

void GarageTankSelectController::RemoveTank() { Pending("the garage's tank"); }

void GarageTankSelectController::SelectTank(std::shared_ptr<TankItem> tank) {
  Pending("the garage's tank");
}

void GarageTankSelectController::SelectDrone(std::shared_ptr<DroneItem> drone) {
  Pending("the garage's tank");
}

void GarageTankSelectController::SelectTrail(std::shared_ptr<TankTrailItem> trail) {
  Pending("the garage's tank");
}

void GarageTankSelectController::SelectDecal(std::shared_ptr<TankCustomsItem> decal) {
  Pending("the garage's tank");
}

void GarageTankSelectController::SelectPattern(std::shared_ptr<TankCustomsItem> pattern) {
  Pending("the garage's tank");
}

void GarageTankSelectController::SelectClanCard(std::shared_ptr<SocialCardItem> data,
                                                HandlerResponses::ClanItemType type) {
  Pending("the garage's tank");
}

void GarageTankSelectController::SelectUpgrade(std::shared_ptr<BuyablePartUpgrade> upgrade,
                                               TankPartName partName) {
  Pending("the garage's tank");
}

void GarageTankSelectController::UpdateBuyRegion() { Pending("the garage's tank"); }

void GarageTankSelectController::ClearCustoms() { Pending("the garage's tank"); }

void GarageTankSelectController::SetNullPattern() { Pending("the garage's tank"); }

void GarageTankSelectController::SetNullDecal() { Pending("the garage's tank"); }

void GarageTankSelectController::ClearDrones() { Pending("the garage's tank"); }

void GarageTankSelectController::ClearClanCard() { Pending("the garage's tank"); }

void GarageTankSelectController::EquipTank() { Pending("the garage's tank"); }

void GarageTankSelectController::CustomEquipTank() { Pending("the garage's tank"); }

void GarageTankSelectController::EquipPattern() { Pending("the garage's tank"); }

void GarageTankSelectController::EquipDecal() { Pending("the garage's tank"); }

void GarageTankSelectController::EquipDrone() { Pending("the garage's tank"); }

void GarageTankSelectController::EquipTrail() { Pending("the garage's tank"); }

void GarageTankSelectController::BuyTank() { Pending("the garage's tank"); }

void GarageTankSelectController::BuyCustoms() { Pending("the garage's tank"); }

void GarageTankSelectController::BuyUpgrade() { Pending("the garage's tank"); }

void GarageTankSelectController::BuyDrone() { Pending("the garage's tank"); }

void GarageTankSelectController::BuyTrail() { Pending("the garage's tank"); }

void GarageTankSelectController::BuyTankWithoutConfirmation() { Pending("the garage's tank"); }

void GarageTankSelectController::BuyCustomsWithoutConfirmation() { Pending("the garage's tank"); }

void GarageTankSelectController::BuyUpgradeWithoutConfimation() { Pending("the garage's tank"); }

void GarageTankSelectController::HideTank(int index) { Pending("the garage's tank"); }

void GarageTankSelectController::ShowTank() { Pending("the garage's tank"); }

void GarageTankSelectController::ShowDrone() { Pending("the garage's tank"); }

void GarageTankSelectController::FadeOutTank() { Pending("the garage's tank"); }

void GarageTankSelectController::FadeInTank() { Pending("the garage's tank"); }

void GarageTankSelectController::SetTankVisualState(bool visible) { Pending("the garage's tank"); }

void GarageTankSelectController::HideAllHightlightPart() { Pending("the garage's tank"); }

void GarageTankSelectController::PlayUpgradeAnim(float duration) { Pending("the garage's tank"); }

void GarageTankSelectController::PlayPaintEffect(float seconds, std::function<void()> complete) {
  Pending("the garage's tank");
}

void GarageTankSelectController::SetPaintEffectState(bool state) { Pending("the garage's tank"); }

void GarageTankSelectController::SetTankGarageCameraPos(const TankData& tank) {
  Pending("the garage's tank");
}

void GarageTankSelectController::SetTankGarageCameraPos(float minDistance, float maxDistance,
                                                        float minYDist, float maxYDist,
                                                        Vector3 posOffset) {
  Pending("the garage's tank");
}

void GarageTankSelectController::CancelDownload(GameScreen::UIScreen& screen) {
  Pending("the garage's tank");
}

AttributesInfoWindow* GarageTankSelectController::AttributesWindow() const {
  Pending("the garage's tank");
  return nullptr;
}

void GarageTankSelectController::UpdateVendingType() { Pending("the garage's tank"); }
