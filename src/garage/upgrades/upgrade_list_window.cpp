#include "garage/upgrades/upgrade_list_window.h"

#include "engine/base/pending.h"
#include "garage/tank_list/tank_facts.h"

REGISTER_COMPONENT(UpgradeListWindow);

void UpgradeListWindow::SetTargetTank(const Def<TankData>& targetTank) {
  Pending("the upgrade windows");
}

void UpgradeListWindow::SetCurrentTank() { Pending("the upgrade windows"); }

void UpgradeListWindow::TrySelectTank() { Pending("the upgrade windows"); }

void UpgradeListWindow::ResetIndex() { Pending("the upgrade windows"); }

void UpgradeListWindow::Plus() { Pending("the upgrade windows"); }

void UpgradeListWindow::Reduce() { Pending("the upgrade windows"); }

bool UpgradeListWindow::CurrentTankNotLocked() const {
  Pending("the upgrade windows");
  return false;
}

void UpgradeListWindow::SetLockList(bool show) { Pending("the upgrade windows"); }

TankPartName UpgradeListWindow::PartType() const {
  Pending("the upgrade windows");
  return {};
}

int UpgradeListWindow::CurrentUpgrade() const {
  Pending("the upgrade windows");
  return 0;
}

void UpgradeListWindow::SetCurrentUpgrade(int index) { Pending("the upgrade windows"); }

UpgradeItemList* UpgradeListWindow::GetUpgradeItem(int index) const {
  Pending("the upgrade windows");
  return nullptr;
}

void UpgradeListWindow::UpgradeSelectedOnClickForInventory(TankPartName part) {
  Pending("the upgrade windows");
}

void UpgradeListWindow::TakeAdvise(std::shared_ptr<BuyablePartUpgrade> advised) {
  Pending("the upgrade windows");
}

void UpgradeListWindow::RefreshList() { Pending("the upgrade windows"); }

void UpgradeListWindow::InitInfos() { Pending("the upgrade windows"); }

void UpgradeListWindow::Refresh() { Pending("the upgrade windows"); }

void UpgradeListWindow::OpenTechTree() { Pending("the upgrade windows"); }

void UpgradeListWindow::ShowTankInfoPopup() { Pending("the upgrade windows"); }

void UpgradeListWindow::OpenUpgradeAttributeGainPopup() { Pending("the upgrade windows"); }

void UpgradeListWindow::RefreshUpgradeAttributeGainEffectInfo() { Pending("the upgrade windows"); }

void UpgradeListWindow::InitCurrentTank() { Pending("the upgrade windows"); }

void UpgradeListWindow::InitWindow(GameScreen::Window& window) { Pending("the upgrade windows"); }

Asset<Sprite> UpgradeListWindow::SetTankTypeSprite(const TankData& tank) const {
  return TankTypeIcon(tank);
}

void UpgradeListWindow::UpgradeSelectedOnClick(UpgradeItemList& row) {
  Pending("the upgrade windows");
}

void UpgradeListWindow::UpgradeSelected(int current) { Pending("the upgrade windows"); }

::TankTechListWindow* UpgradeListWindow::TankTechListWindow() const {
  Pending("the upgrade windows");
  return nullptr;
}

void UpgradeListWindow::UpgradeAttributeGainPlayCompleted() { Pending("the upgrade windows"); }
