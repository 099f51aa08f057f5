/*
 * Turns finger input and the windows' requests into yaw, pitch, distance limits, field of view and
 * picture shift. OnLateFrame runs the base class first, then KeepInRoom, then the fingers. The
 * slower changes are routines, and a new one stops its predecessor of the same kind. `_askedFov`
 * holds the requested field of view apart from the lens's own, so the room for the tank can be
 * worked out before an ease has finished.
 */
#include "garage/cameras/garage_camera.h"

#include "battle/input/touch_drag.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"
#include "garage/cameras/tank_room.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"

REGISTER_COMPONENT(GarageCamera);

namespace {

constexpr float kSideYaw = 270, kSidePitch = 14, kTroopFov = 58, kFovTolerance = 0.01f;
constexpr float kRoomDrag = 5;  // The rate at which the tank closes the gap to its room.

std::vector<Bounds> ShownTank() {
  const auto* garage = GarageControllers::Instance();
  SceneObject* tank = garage ? garage->GarageTankSelectController()->TankInstance() : nullptr;
  std::vector<Bounds> boxes;
  if (!tank) return boxes;
  for (const Renderer* part : tank->GetComponentsInChildren<MeshRenderer>())
    if (part->Enabled()) boxes.push_back(part->WorldBounds());
  return boxes;
}

}  // namespace

GarageCamera::GarageCamera(SceneObject& cameraTarget, TouchDrag& touchDrag)
    : _cameraTarget(&cameraTarget), _touchDrag(&touchDrag) {
  SetLimits(_defaultDistance);
}

void GarageCamera::OnStart() {
  SetTarget(_cameraTarget.Get());
  AimAt(_InitialCamRotation, _InitialCamHeight);
  _firstFov = _askedFov = Lens() ? Lens()->fieldOfView : _fovMax;
}

void GarageCamera::ReturnToFirstView() {
  CloseupShot(_InitialCamRotation, _InitialCamHeight, _firstFov);
  // While a page covers the hall, the camera is off and can't ease its field of view.
  if (Lens() && !Lens()->IsActiveAndEnabled()) Lens()->fieldOfView = _firstFov;
}

void GarageCamera::AimAt(float yaw, float pitch) {
  _camRotationX = yaw;
  // Keeps the pitch that SetRotation returns, not the one asked for, so the next drag adds to that
  // result.
  _camRotationY = SetRotation(yaw, pitch);
}

void GarageCamera::InitCameraTransform() {
  SetTarget(_cameraTarget.Get());
  AimAt(kSideYaw, kSidePitch);
}

void GarageCamera::InitTroopCameraTransform() { CloseupShot(kSideYaw, kSidePitch, kTroopFov); }

void GarageCamera::CloseupShot(float yaw, float pitch, float fov) {
  AimAt(yaw, pitch);
  SetDepthOfField(fov);
}

void GarageCamera::ResetGarageCameraPos() {
  CloseupShot(_garageCameraPos.x, _garageCameraPos.y, _garageCameraPos.z);
  SetPosOffsetBySelf(Vector3(0));
  // This counts as a first call too: if no tank has set its limits yet, the next tank's limits are
  // eased in, not set at once.
  SetTankGarageCameraPos(_defaultDistance);
}

void GarageCamera::SetTankGarageCameraPos(const TankCamDistance& limits) {
  // The empty optional means that no limits were set here yet. Filling it with an idle handle
  // makes later calls take the eased path.
  if (!_limitsMove) {
    _limitsMove.emplace();
    return SetLimits(limits);
  }
  _limitsMove->Stop();
  _limitsMove = Start(SetNewDistance(limits));
}

void GarageCamera::OnLateFrame() {
  constexpr float kMostPerFrame = 30;
  Orbitable::OnLateFrame();
  KeepInRoom();
  const auto fingers = _touchDrag->Fingers();
  if (fingers.size() >= 2) Pinch();
  if (fingers.size() != 1) return;
  // The limit holds for each axis: a delta of (20, 4) becomes (40, -4) and turns the camera by
  // (30, -4).
  const Vector2 turn =
      glm::clamp(fingers[0].InputDelta * Vector2(2, -1), -kMostPerFrame, kMostPerFrame);
  AimAt(_camRotationX + turn.x, _camRotationY + turn.y);
}

void GarageCamera::KeepInRoom() {
  const TankRoom* room = TankRoom::Current();
  if ((!room && _roomShift == Vector3(0)) || !Lens()) return;
  // Offset() adds the visual offset again, so it is taken off here: if the room needs 3 and the
  // visual offset is 2.5, the goal is 0.5. Passing `_askedFov` keeps a pinch from changing how far
  // the tank is pushed back, which would cancel the zoom.
  const Vector3 goal =
      room ? room->ShiftFor(*Lens(), _askedFov, ShownTank()) - VisualOffset() : Vector3(0);
  _roomShift = Lerp(_roomShift, goal, std::min(Time::DeltaTime() * kRoomDrag, 1.f));
  // Easing only comes near zero, but the early return above waits for exactly zero once the room
  // is gone.
  if (glm::length(_roomShift) < 0.001f) _roomShift = Vector3(0);
  ShiftView(*Lens(), Offset());
}

void GarageCamera::Pinch() {
  const Finger &a = _touchDrag->Fingers()[0], &b = _touchDrag->Fingers()[1];
  const float closing = glm::distance(a.LastPosition, b.LastPosition) -
                        glm::distance(a.LastPosition + a.InputDelta, b.LastPosition + b.InputDelta);
  const float range = _fovMax - _fovMin;
  float& fov = Lens()->fieldOfView;
  // Fingers that move together give a positive `closing` and widen the view. With the limits 30
  // and 58, the factor at 44 is 16 / 56, so a closing of 7 leads to 46.
  if (range > 0) fov = Clamp(fov + closing * std::abs(range - fov) / (2 * range), _fovMin, _fovMax);
}

void GarageCamera::SetDepthOfField(float endfov) {
  // The visual offset stays where it has got to. A move of the distance limits is not stopped here
  // and runs on.
  if (Lens() && Lens()->IsActiveAndEnabled()) _offsetMove.Stop();
  StartFovMove(endfov, Curve::EaseInOut(0, 0.2f, 1, 1));
}

void GarageCamera::ResetFov() { StartFovMove(_fovMax, Curve::EaseInOut(0, 0, 0.7f, 0.7f)); }

void GarageCamera::MainSceneTutorialResetFov() {
  StartFovMove(_fovMax, Curve::EaseInOut(0, 0, 3, 1));
}

bool GarageCamera::FovEqual(float fov) const {
  return std::abs(Lens()->fieldOfView - fov) <= kFovTolerance;
}

void GarageCamera::StartFovMove(float target, Curve pull) {
  _askedFov = target;
  if (!Lens() || !Lens()->IsActiveAndEnabled()) return;
  _fovMove.Stop();
  _fovMove = Start(MoveFov(target, std::move(pull)));
}

// `pull` is the share of the gap that a frame closes, over the seconds since the start.
Routine GarageCamera::MoveFov(float target, Curve pull) {
  for (float timer = 0; timer < pull.LastTime() && !FovEqual(target);) {
    timer += Time::DeltaTime();
    // The share applies to the gap that is left, not to the whole way: at a steady 0.5, going from
    // 58 to 30 gives 44, then 37. The line after the loop closes the rest.
    Lens()->fieldOfView = Lerp(Lens()->fieldOfView, target, pull.Evaluate(timer));
    co_await NextFrame{};
  }
  Lens()->fieldOfView = target;
}

void GarageCamera::SetVisualOffset(bool state) {
  _offsetMove.Stop();
  _offsetMove = Start(MoveVisualOffset(state ? _visualOffsetGarage : Vector3(0)));
}

Routine GarageCamera::MoveVisualOffset(Vector3 to) {
  // Starting from the current offset lets a window open or close in the middle of a move without a
  // jump.
  const Vector3 from = VisualOffset();
  for (float timer = 0; timer < _deltaTimeToTransition; timer += Time::DeltaTime()) {
    Orbitable::SetVisualOffset(Lerp(from, to, SmoothStep(0, 1, timer / _deltaTimeToTransition)));
    co_await NextFrame{};
  }
  Orbitable::SetVisualOffset(to);
}
