/*
 * Flies the camera to the view point of a tank part, which is looked up by name in the current
 * model. FocusOnUpgrade starts a growing picture offset, and SetPartView starts a flight that
 * reads this offset in each frame, so the two can overlap. Disabling the component or a finished
 * server sync stops both.
 */
#include "garage/cameras/upgrade_camera.h"

#include "app/services.h"
#include "app/session.h"
#include "engine/base/enum_names.h"
#include "engine/graphics/camera.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"

void UpgradeCamera::OnCreated() {
  App::ServerSyncDone().Bind(this, &UpgradeCamera::ReturnFocusToGarage);
}

// Forgets which part was shown, so that the camera flies to the next part in any case.
void UpgradeCamera::FocusOnUpgrade() {
  GetComponent<Camera>()->ResetViewMatrix();
  _currentUpgradeType.reset();
  Start(MoveAside());
}

Routine UpgradeCamera::MoveAside() {
  for (float timer = 0; timer < _flight._delta; timer += Time::DeltaTime()) {
    // This only changes the number, and a running flight applies it. After 0.3 of 0.6 seconds, x
    // is -0.4.
    _camoffset = _visualOffset * (timer / _flight._delta);
    co_await NextFrame{};
  }
  _camoffset = _visualOffset;
}

void UpgradeCamera::SetPartView(TankPartName partName) {
  const SceneObject* point = ViewPoint(partName);
  // The order matters: without a view point the remembered part stays as it was. Otherwise the new
  // part is stored while the old one is compared, and an empty optional equals no part.
  if (!point || std::exchange(_currentUpgradeType, partName) == partName) return;
  _moveCameraRoutine.Stop();
  _moveCameraRoutine =
      Start(_flight.Fly(&Object(), CameraPose::Of(*point), [this] { return _camoffset; }));
}

// Null if there is no tank, no "ViewPositions" or no child with the part's name. The garage's
// controllers must exist.
SceneObject* UpgradeCamera::ViewPoint(TankPartName partName) {
  SceneObject* points = nullptr;
  const auto& selector = *App::GarageControllers()->GarageTankSelectController();
  if (const SceneObject* model = selector.TankInstance()) {
    model->Walk(Search::IncludeInactive, [&](SceneObject& object) {
      if (object.name == "ViewPositions") points = &object;
      return !points;
    });
  }
  return points ? points->Find(EnumName(partName)) : nullptr;
}
