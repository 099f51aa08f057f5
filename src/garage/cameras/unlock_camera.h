#pragma once

#include "garage/cameras/camera_flight.h"

namespace engine {
class Animator;
}

// Flies from the garage's view to one of two tanks that can be unlocked, and back; the menus step
// aside meanwhile.
class UnlockCamera final : public Component, public IFocusableCamera {
 public:
  UnlockCamera(SceneObject& leftView, SceneObject& rightView)
      : _tank1Pos(&leftView), _tank2Pos(&rightView) {}

  // `type` is "Left" or "Right". Any other value only takes the camera and hides the menus. Both
  // this call and the arrival back in the garage remove all listeners of `ArriveTarget`.
  void GotoUnlockTank(std::string_view type);
  void BackUnlockTank();
  // While the camera is away, this menu's animator has the flag "Open" off. Does nothing outside
  // the garage.
  static void CloseMeanwhile(const Component& menu);

  Event<> ArriveTarget;

 private:
  void Exchange(bool isBack);
  void ShowMenus(bool show);
  void MoveTo(CameraPose pose, bool isBack);
  Routine Move(CameraPose pose, bool isBack);

  Ref<SceneObject> _tank1Pos, _tank2Pos;
  std::vector<Ref<Animator>> _closeAnimtor;
  CameraFlight _flight;
  CameraPose _backPose;
  RoutineHandle _moveCameraRoutine;
};
