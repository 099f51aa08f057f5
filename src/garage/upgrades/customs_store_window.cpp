#include "garage/upgrades/customs_store_window.h"

#include "engine/base/pending.h"
#include "garage/upgrades/upgrade_list_window.h"

REGISTER_COMPONENT(CustomsStoreWindow);

UpgradeListWindow& CustomsStoreWindow::UpgradeList() const { return *ui::Get<UpgradeListWindow>(); }

bool CustomsStoreWindow::IsAvailable() {
  Pending("the upgrade windows");
  return false;
}

void CustomsStoreWindow::Inter(const Def<TankData>& tank) { Pending("the upgrade windows"); }

void CustomsStoreWindow::GoToTab(SellingCustom selling, const Def<TankData>& tank) {
  Pending("the upgrade windows");
}

void CustomsStoreWindow::SetActiveSelling(std::string_view item) { Pending("the upgrade windows"); }

CustomsStoreWindow::SellingCustom CustomsStoreWindow::ActiveSelling() const {
  Pending("the upgrade windows");
  return {};
}

CustomsStoreWindow::SelectType CustomsStoreWindow::SelectTypeItem() const {
  Pending("the upgrade windows");
  return {};
}

void CustomsStoreWindow::SetSelectTypeItem(SelectType type) { Pending("the upgrade windows"); }

int CustomsStoreWindow::CurrentTankIndex() const {
  Pending("the upgrade windows");
  return 0;
}

bool CustomsStoreWindow::CurrentTankUnlock() const {
  Pending("the upgrade windows");
  return true;
}

int CustomsStoreWindow::EnterTankIndex() const {
  Pending("the upgrade windows");
  return -1;
}

void CustomsStoreWindow::SetCurrentShowTankInfo() { Pending("the upgrade windows"); }

int CustomsStoreWindow::CheckTankState(const TankItem& tank) {
  Pending("the upgrade windows");
  return 0;
}

bool CustomsStoreWindow::isCommanderCanActive() const {
  Pending("the upgrade windows");
  return false;
}

bool CustomsStoreWindow::isCommanderCanUp() const {
  Pending("the upgrade windows");
  return false;
}

bool CustomsStoreWindow::isCommanderInUpIng() const {
  Pending("the upgrade windows");
  return false;
}

bool CustomsStoreWindow::isTechTreeAlert() const {
  Pending("the upgrade windows");
  return false;
}

bool CustomsStoreWindow::isTechTreeInProgressAlert() const {
  Pending("the upgrade windows");
  return false;
}

bool CustomsStoreWindow::isTechTreeClaimAlert() const {
  Pending("the upgrade windows");
  return false;
}

bool CustomsStoreWindow::isTankUpgradeAlert() const {
  Pending("the upgrade windows");
  return false;
}

bool CustomsStoreWindow::isTankInProgressAlert() const {
  Pending("the upgrade windows");
  return false;
}

bool CustomsStoreWindow::isTankClaimAlert() const {
  Pending("the upgrade windows");
  return false;
}

void CustomsStoreWindow::TankItemData(const Def<TankData>& tankData) {
  Pending("the upgrade windows");
}

void CustomsStoreWindow::ShowTankUpgradeAlert() { Pending("the upgrade windows"); }

void CustomsStoreWindow::SkillAlert() { Pending("the upgrade windows"); }

void CustomsStoreWindow::SetCommanderAlert() { Pending("the upgrade windows"); }

void CustomsStoreWindow::TankPower() { Pending("the upgrade windows"); }

void CustomsStoreWindow::ShowAttributesTips(std::string_view msg) {
  Pending("the upgrade windows");
}

void CustomsStoreWindow::HideAttributesTips() { Pending("the upgrade windows"); }

void CustomsStoreWindow::SelectUpgradeList() { Pending("the upgrade windows"); }

void CustomsStoreWindow::ShowTechTreeInfoPop(GameScreen::Window& window, float time) {
  Pending("the upgrade windows");
}

void CustomsStoreWindow::InitTechTreeInfo() { Pending("the upgrade windows"); }
