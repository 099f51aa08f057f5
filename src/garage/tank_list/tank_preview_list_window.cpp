#include "garage/tank_list/tank_preview_list_window.h"

#include "engine/base/pending.h"

REGISTER_COMPONENT(TankPreviewListWindow);

bool TankPreviewListWindow::IsAvailable() {
  Pending("the tank list");
  return false;
}

void TankPreviewListWindow::TakeAdvise(const Def<TankData>& tank) { Pending("the tank list"); }

void TankPreviewListWindow::SetupChangeState() { Pending("the tank list"); }

void TankPreviewListWindow::BuyFinish() { Pending("the tank list"); }

void TankPreviewListWindow::SetCurrentShowTankInfo() { Pending("the tank list"); }

void TankPreviewListWindow::SetCurrentDismissTankInfo() { Pending("the tank list"); }

void TankPreviewListWindow::Plus() { Pending("the tank list"); }

void TankPreviewListWindow::Reduce() { Pending("the tank list"); }

void TankPreviewListWindow::OnFilter() { Pending("the tank list"); }

void TankPreviewListWindow::OpenTechTree() { Pending("the tank list"); }

void TankPreviewListWindow::ShowTankInfoPopup() { Pending("the tank list"); }

void TankPreviewListWindow::ShowPremiumPopup() { Pending("the tank list"); }

void TankPreviewListWindow::ChangeCameraPos(GarageCamera& camera, Vector3 pose) {
  Pending("the tank list");
}
