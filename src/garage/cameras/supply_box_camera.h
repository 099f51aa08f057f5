#pragma once

#include "garage/cameras/camera_flight.h"

// Holds the main camera still while the supply boxes are shown, which bring a stage of their own.
class SupplyBoxCamera final : public Component, public IFocusableCamera {
 public:
  void StoreCameraInitialPosition() { _initialPose = CameraPose::Of(Object()); }
  const CameraPose& InitialPose() const { return _initialPose; }

  // Calls `onFinish` at the end of the frame. Further calls in the same frame are ignored.
  void ViewSupplyBoxes(std::function<void()> onFinish) {
    if (!_view.IsRunning()) _view = Start(View(std::move(onFinish)));
  }
  void CancelView() { StopAll(); }

 private:
  static Routine View(std::function<void()> onFinish) {
    co_await EndOfFrame{};
    onFinish();
  }

  CameraPose _initialPose;
  RoutineHandle _view;
};
