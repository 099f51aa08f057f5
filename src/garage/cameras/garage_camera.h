#pragma once

#include "battle/cameras/orbitable.h"
#include "data/tanks/tank_data.h"
#include "garage/cameras/camera_flight.h"

class TouchDrag;

// Orbits the tank on its stand: one finger turns it, two zoom, and the windows ask for poses.
class GarageCamera final : public Orbitable, public IFocusableCamera {
 public:
  GarageCamera() = default;
  GarageCamera(SceneObject& cameraTarget, TouchDrag& touchDrag);

  void InitCameraTransform();
  void InitTroopCameraTransform();
  void InitTankTechCameraTransform() { AimAt(_tankRotation, _tankHight); }
  void CloseupShot(float yaw, float pitch, float fov);
  void ResetGarageCameraPos();
  // Eases back to the view with which the garage opens.
  void ReturnToFirstView();
  // Moves to the distance limits of a tank within a second; at once for the first tank.
  void SetTankGarageCameraPos(const TankCamDistance& limits);

  // Despite its name, this eases the field of view. It ends all other movements of the camera.
  void SetDepthOfField(float endfov);
  // Both return to the widest field of view.
  void ResetFov();
  void MainSceneTutorialResetFov();
  bool FovEqual(float fov) const;

  // Eases the picture aside, to make room for a window, or back.
  void SetVisualOffset(bool state);
  Vector3 Offset() const override { return VisualOffset() + _roomShift; }

 private:
  void OnStart() override;
  void OnLateFrame() override;

  void AimAt(float yaw, float pitch);
  // Eases the tank into the room that the page leaves for it.
  void KeepInRoom();
  void Pinch();
  void StartFovMove(float target, Curve pull);
  Routine MoveFov(float target, Curve pull);
  Routine MoveVisualOffset(Vector3 to);

  float _firstFov = 0;
  // What the windows have asked for. Only the player's two fingers lead away from it.
  float _askedFov = 0;
  Vector3 _roomShift{0};
  float _camRotationX = 0, _camRotationY = 0;  // Yaw and pitch.
  std::optional<RoutineHandle> _limitsMove;
  RoutineHandle _fovMove, _offsetMove;

  Ref<SceneObject> _cameraTarget;
  Ref<TouchDrag> _touchDrag;
  float _InitialCamRotation = 240, _InitialCamHeight = 12.6f, _tankRotation = 270, _tankHight = 14;
  float _fovMin = 30, _fovMax = 58;
  Vector3 _visualOffsetGarage{2.5f, 0, 0};
  float _deltaTimeToTransition = 0.4f;
  Vector3 _garageCameraPos{270, 17, 58};  // Yaw, pitch and field of view.
  TankCamDistance _defaultDistance{11, 13, 4, 35, {0, 1.2f, 0}};
  FIELDS_AND(Orbitable, _cameraTarget, _touchDrag, _InitialCamRotation, _InitialCamHeight,
             _tankRotation, _tankHight, _fovMin, _fovMax, _visualOffsetGarage,
             _deltaTimeToTransition, _garageCameraPos, _defaultDistance)
};
