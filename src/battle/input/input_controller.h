// Turns the player's stick, drag, keys and buttons into the input of his tank. What arrives
// decides, not the platform, and all of it works at once:
//
//            finger                  mouse and keys
//   drive    the stick               W A S D, or the stick
//   aim      a drag on the field     a drag with the left button
//   fire     a tap, or the button    a click, or Space
//   scope    the button              the right button
#pragma once

#include "battle/fwd.h"
#include "battle/input/controller.h"

class TouchDrag;
class VirtualJoystick;

// How a drag becomes a turn of the turret.
struct DragResponse {
  // How fast the turn follows the finger.
  float _inputTouchLerpMultiplier = 15;
  // A drag begins with the low gain, for fine aim, and has the full one after the threshold.
  float _lowLinearCoefficient = 0.125f, _inputLinearCoefficient = 6;
  float _beginMovingDeltaTimeThreshold = 0.3f;
  // The length of the drag to this power is added, so that a swipe turns the turret far.
  float _inputPowerCoefficient = 3;
  float _maxAngleDeltaPerUpdate = 45, _touchOverallSensitivity = 1;

  // Degrees for one frame's `delta` of a finger that has moved for so many seconds.
  float Turn(float delta, float movingFor, int scopeLevel) const;

  FIELDS(_inputTouchLerpMultiplier, _lowLinearCoefficient, _inputLinearCoefficient,
         _beginMovingDeltaTimeThreshold, _inputPowerCoefficient, _maxAngleDeltaPerUpdate,
         _touchOverallSensitivity)
};

class InputController final : public Controller {
 public:
  // Seconds until a held fire button fires on its own.
  static constexpr float kHoldDelay = 0.5f;

  // Also looks for the scene's stick.
  void SetControllable(Controllable* controllable);

  // The HUD's buttons. The fire button calls `FireHold` when it goes down and up, and `FireTap`
  // for a click that was shorter than `kHoldDelay`.
  void FirePress(bool pressed);
  void FireHold(bool hold);
  void DraggedShootButton();
  void FireTap();
  void SubWeaponFirePress(bool pressed);
  void SubWeaponFireTap();
  void SubWeaponReloadPress();
  // Selects the tank's next scope level, and leaves the scope after the last.
  void ScopePress();

  void SetScope(int level);
  void DeactivateScope();
  void ShowPlayerControllerTankEffect(bool isShow);
  // Takes the player's choice from the settings.
  void SetMoveMode();
  void ForceInput(float turretRotation, bool fireState);

  // True when the fire button has been down for long enough to fire by itself.
  bool Hold() const { return _hold; }
  bool HoldingFire() const { return _holdTime > kHoldDelay; }
  bool ScopeActive() const { return _scopeLevel > 0; }
  float TurretRotation() const { return _turretRotation; }
  // This frame's direction from the stick or the keys.
  Vector2 JoystickValue() const { return _direction; }
  // While the stick is switched off, the driving keys don't work either.
  bool JoystickEnabled() const;
  void SetJoystickEnabled(bool enabled);
  bool ShotDisabled() const { return _shotDisabled; }
  void SetShotDisabled(bool disabled) { _shotDisabled = disabled; }
  bool LimitForwardMove() const { return _limitForwardMove; }
  void SetLimitForwardMove(bool limit) { _limitForwardMove = limit; }
  DragResponse& Response() { return _response; }

  Event<> OnFirePress;

 private:
  void OnStart() override;
  void Process() override;

  void ProcessKeyboard();
  void ProcessDrag();
  void CheckLimitForwardMove(Vector2& direction) const;
  Routine Tap(void (InputController::*press)(bool));
  // Null if the controls drive something other than a tank.
  TankController* Tank() const;

  Vector2 _direction{0};
  int _scopeLevel = 0;
  float _turretRotation = 0, _currentTouchDelta = 0, _holdTime = 0;
  bool _hold = false, _fireActive = false, _shotDisabled = false;
  RoutineHandle _keyTap;

  Ref<VirtualJoystick> _virtualJoystick;
  Ref<TouchDrag> _touchDrag;
  DragResponse _response;
  bool _limitForwardMove = false;
  FIELDS(_virtualJoystick, _touchDrag, _response, _limitForwardMove)
};
