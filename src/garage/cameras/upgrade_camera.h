#pragma once

#include "data/tanks/tank_data.h"
#include "garage/cameras/camera_flight.h"

// Flies to the part that is being upgraded. The tank's model tells where: below its
// "ViewPositions", an object for each part, by the part's name.
class UpgradeCamera final : public Component, public IFocusableCamera {
 public:
  void FocusOnUpgrade();
  // Flies to the part. The camera does not move if it shows this part already, or if the model has
  // no view point for the part.
  void SetPartView(TankPartName partName);
  void ReturnFocusToGarage() { StopAll(); }

 private:
  void OnCreated() override;
  void OnDisabled() override { StopAll(); }

  static SceneObject* ViewPoint(TankPartName partName);
  Routine MoveAside();

  std::optional<TankPartName> _currentUpgradeType;
  Vector3 _camoffset{0}, _visualOffset{-0.8f, 0, 0};
  CameraFlight _flight;
  RoutineHandle _moveCameraRoutine;
};
