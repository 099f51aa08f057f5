#include "garage/customs/decorate_window.h"

#include "core/types/unique_id.h"
#include "engine/base/pending.h"

REGISTER_COMPONENT(DecorateWindow);

bool DecorateWindow::IsAvailable() {
  Pending("the decorate window");
  return false;
}

DecorateWindow::ActiveCustomsWindow DecorateWindow::GetCustomsWinowActive() const {
  Pending("the decorate window");
  return ActiveCustomsWindow::Null;
}

void DecorateWindow::ResetEquippedItem() { Pending("the decorate window"); }

void DecorateWindow::SelectPatternsTab() { Pending("the decorate window"); }

void DecorateWindow::SelectDecalsTab() { Pending("the decorate window"); }

void DecorateWindow::SelectDronesTab() { Pending("the decorate window"); }

void DecorateWindow::SelectTrailTab() { Pending("the decorate window"); }

void DecorateWindow::SelectClanCardTab() { Pending("the decorate window"); }

void DecorateWindow::SelectClanCardTabFlag() { Pending("the decorate window"); }

void DecorateWindow::SetCurSelect(UniqueId id) { Pending("the decorate window"); }

void DecorateWindow::TakeAdvise(const Def<TankCustomsData>& advised) {
  Pending("the decorate window");
}

int DecorateWindow::GetCurTankIndex() const {
  Pending("the decorate window");
  return 0;
}

void DecorateWindow::ClickSlot(int index) { Pending("the decorate window"); }

void DecorateWindow::RefreshList() { Pending("the decorate window"); }

void DecorateWindow::RefreshCustomsAlert() { Pending("the decorate window"); }

void DecorateWindow::CheckDroneSkill() { Pending("the decorate window"); }

bool DecorateWindow::HasPatternNotEquipped() {
  Pending("the decorate window");
  return false;
}

bool DecorateWindow::HasDecalNotEquipped() {
  Pending("the decorate window");
  return false;
}

bool DecorateWindow::ShowHideState() const {
  Pending("the decorate window");
  return false;
}

void DecorateWindow::SetShowHideState(bool state) { Pending("the decorate window"); }

void DecorateWindow::ShowSkillContent(bool show) { Pending("the decorate window"); }

void DecorateWindow::ShowAttributesTips(std::string_view msg) { Pending("the decorate window"); }

void DecorateWindow::HideAttributesTips() { Pending("the decorate window"); }

GameScreen::Window* DecorateWindow::ActiveWindow() const {
  Pending("the decorate window");
  return nullptr;
}

::PatternsListWindow* DecorateWindow::PatternsListWindow() const {
  Pending("the decorate window");
  return nullptr;
}

::DecalsListWindow* DecorateWindow::DecalsListWindow() const {
  Pending("the decorate window");
  return nullptr;
}

::DronesListWindow* DecorateWindow::DronesListWindow() const {
  Pending("the decorate window");
  return nullptr;
}

::TrailsListWindow* DecorateWindow::TrailsListWindow() const {
  Pending("the decorate window");
  return nullptr;
}

ClanCardsListWindow* DecorateWindow::ClanCardListWindow() const {
  Pending("the decorate window");
  return nullptr;
}

ClanCardsListWindow* DecorateWindow::ClanCardListWindowFlag() const {
  Pending("the decorate window");
  return nullptr;
}

void DecorateWindow::TabChangeAudio() { Pending("the decorate window"); }

void DecorateWindow::LeftClick() { Pending("the decorate window"); }

void DecorateWindow::RightClick() { Pending("the decorate window"); }

void DecorateWindow::ShowTankName(int index) { Pending("the decorate window"); }

void DecorateWindow::TryCameraChangeFocus() { Pending("the decorate window"); }

void DecorateWindow::ChangeCameraPos(Vector3 pos) { Pending("the decorate window"); }

void DecorateWindow::ClickToShowDecorateView() { Pending("the decorate window"); }

void DecorateWindow::ShowAndHideDecorateView(bool isShow) { Pending("the decorate window"); }

void DecorateWindow::ShowDrone(const DroneItem* drone) { Pending("the decorate window"); }

void DecorateWindow::ShowSkillPop() { Pending("the decorate window"); }
