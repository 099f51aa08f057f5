/*
 * Takes the camera from the garage's controller, flies it to a tank's view and later returns it to
 * the stored pose. Being enabled means that the camera is away: this decides whether a pose is
 * stored and whether there is a way back to fly. Listeners of `ArriveTarget` belong after the call
 * of GotoUnlockTank, which clears the list.
 */
#include "garage/cameras/unlock_camera.h"

#include "app/services.h"
#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/cameras/garage_camera.h"
#include "garage/garage_controllers.h"
#include "ui/screens/keys.h"

void UnlockCamera::CloseMeanwhile(const Component& menu) {
  const auto* garage = App::GarageControllers();
  auto* camera = garage ? garage->MainCamera().GetComponent<UnlockCamera>() : nullptr;
  if (camera) camera->_closeAnimtor.emplace_back(menu.GetComponent<Animator>());
}

void UnlockCamera::GotoUnlockTank(std::string_view type) {
  // The way back always leads to the garage's view, even after flying from one tank to the other.
  if (!Enabled()) _backPose = CameraPose::Of(Object());
  // MoveTo stops the old flight as well, but an unknown type never gets there, and a flight back
  // would then still hand the camera to the garage.
  _moveCameraRoutine.Stop();
  Exchange(false);
  ShowMenus(false);
  if (type == "Left") MoveTo(CameraPose::Of(*_tank1Pos), false);
  if (type == "Right") MoveTo(CameraPose::Of(*_tank2Pos), false);
}

void UnlockCamera::BackUnlockTank() {
  // The menus return when the flight back starts, not when it arrives, and also if the camera was
  // never away.
  ShowMenus(true);
  if (Enabled()) MoveTo(_backPose, true);
}

void UnlockCamera::MoveTo(CameraPose pose, bool isBack) {
  _moveCameraRoutine.Stop();
  _moveCameraRoutine = Start(Move(pose, isBack));
}

Routine UnlockCamera::Move(CameraPose pose, bool isBack) {
  co_await _flight.Fly(&Object(), pose, [] { return Vector3(0); });
  // Must come before Exchange, which removes the listeners.
  ArriveTarget.Raise();
  if (isBack) Exchange(true);
}

void UnlockCamera::Exchange(bool isBack) {
  ArriveTarget.Clear();
  GetComponent<GarageCamera>()->SetEnabled(isBack);
  SetEnabled(!isBack);
}

void UnlockCamera::ShowMenus(bool show) {
  for (const Ref<Animator>& menu : _closeAnimtor) {
    if (!menu) continue;
    menu->SetEnabled(true);
    menu->SetBool("Open", show);
  }
  if (const auto bar = ui::Find<GarageBottonBar>()) bar->ShowTankStateUI(show);
}
