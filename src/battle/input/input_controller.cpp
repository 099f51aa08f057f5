/*
 * Merges stick, keys, held fire button and drag into calls on the driven object once per frame.
 * `Process` reads the stick, lets the keys override it, then limits, shapes and sends the
 * direction; the drag's turn is added last to a turret angle that is kept here. Button and tap
 * callbacks pass their presses on directly, and taps run as routines that release after two
 * physics steps. `SetControllable` must come first, since the base class skips `Process` while
 * nothing is driven.
 */
#include "battle/input/input_controller.h"

#include "battle/battle_host.h"
#include "battle/hud.h"
#include "battle/input/classic_steering.h"
#include "battle/input/key_hint.h"
#include "battle/input/touch_drag.h"
#include "battle/input/virtual_joystick.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/tank_body.h"
#include "engine/input/open_dialogs.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(InputController);

namespace {

// Anything but a tank, and a tank in the new move mode, gets the stick unshaped; the aim is then
// kept just while a drag goes on.
void Steer(Controllable& driven, const TankController* tank, Vector2 stick, bool dragging) {
  ClassicSteering steering{stick, dragging};
  if (tank && !tank->PendingInput().newMoveMode) {
    // A tank whose controls are inverted turns the direction round afterwards.
    const float sign = tank->OppositeDirection() ? -1 : 1;
    // The angle is taken to the turret's target, not to where the turret has got to, so its lag
    // doesn't disturb the steering.
    const TankMotion& motion = tank->Motion();
    steering = ClassicSteering::For(
        stick * sign, DeltaAngle(motion.rotation, motion.turretTargetRotation), dragging);
    // The second sign cancels the tank's own inversion, so it drives in the direction that was
    // shaped.
    steering.direction *= sign;
  }
  driven.TouchedScreen(steering.keepsAim);
  driven.MoveDirection(steering.direction);
}

}  // namespace

float DragResponse::Turn(float delta, float movingFor, int scopeLevel) const {
  // The floor of 1e-6 keeps a threshold of 0 from dividing by zero.
  const float gain = Lerp(_lowLinearCoefficient, _inputLinearCoefficient,
                          movingFor / std::max(_beginMovingDeltaTimeThreshold, 1e-6f));
  // With the defaults, a delta of 2 after 0.15 seconds has a gain of 3.0625 and gives 6.125 + 8 =
  // 14.125 degrees; scope level 1 divides that by 3, level 2 by 6. The power is taken of the
  // absolute value, and the sign put back, because a fractional power of a negative number is NaN.
  const float turn = gain * delta + Sign(delta) * std::pow(std::abs(delta), _inputPowerCoefficient);
  // The limit applies before the sensitivity, so a sensitivity of 2 allows 90 degrees at the
  // default limit of 45.
  return Clamp(turn, -_maxAngleDeltaPerUpdate, _maxAngleDeltaPerUpdate) * _touchOverallSensitivity /
         (scopeLevel > 0 ? scopeLevel * 3.f : 1);
}

void InputController::OnStart() {
  _touchDrag->TapHappened.Bind(this, &InputController::FireTap);
  _touchDrag->PressureHappened.Bind(this, &InputController::FireTap);
}

// `controllable` must not be null. Registering it also switches the input on.
void InputController::SetControllable(Controllable* controllable) {
  RegisterControlable(*controllable);
  if (!_virtualJoystick)
    _virtualJoystick = Object().GetWorld().FindFirst<VirtualJoystick>(Search::IncludeInactive);
  // Without a stick the keys still drive.
  if (!_virtualJoystick) return;
  _touchDrag->Ignore(_virtualJoystick->Rectangle());
  _touchDrag->LeaveMouseTo(*_virtualJoystick);
}

TankController* InputController::Tank() const {
  return Drives() ? dynamic_cast<TankController*>(&Driven()) : nullptr;
}

void InputController::Process() {
  _direction = JoystickEnabled() ? _virtualJoystick->InputValue() : Vector2(0);
  ProcessKeyboard();
  if (_hold) _holdTime += Time::DeltaTime();
  // Past the delay, the press is repeated in each frame until `FireHold` resets the time.
  if (HoldingFire()) FirePress(true);
  // This comes after the keys, so that it limits them as well as the stick.
  CheckLimitForwardMove(_direction);
  Steer(Driven(), Tank(), _direction, _touchDrag->IsDragging());
  ProcessDrag();
}

void InputController::ProcessKeyboard() {
  const Input& input = Service<Input>();
  // While the player types or a dialog is open, keys count as released, so opening a dialog also
  // ends fire from a held Space.
  const bool free = !input.typing && Service<OpenDialogs>().count == 0;
  const auto held = [&](Key key) { return free && input.Held(key); };
  if (!_virtualJoystick || JoystickEnabled()) {
    // A key replaces the stick on its own axis only. A wins over D, and W over S.
    _direction.x = held(Key::A) ? -1 : held(Key::D) ? 1 : _direction.x;
    _direction.y = held(Key::W) ? 1 : held(Key::S) ? -1 : _direction.y;
  }

  // A key press is sent as a tap as well, since one that begins and ends between two physics steps
  // would be lost.
  if (free && input.Down(Key::Space)) _keyTap = Start(Tap(&InputController::FirePress));
  if (held(Key::Space)) {
    _fireActive = true;
    FirePress(true);
  } else if (std::exchange(_fireActive, false) && !_keyTap.IsRunning()) {
    // A running key tap sends the release itself; one sent here could come before a physics step
    // has seen the press.
    FirePress(false);
  }

  const TankController* tank = Tank();
  // On a phone, the right mouse button acts as the back key.
  if (free && input.Down(Key::MouseRight) && HasMouseAndKeys() && (!tank || tank->IsAlive()))
    ScopePress();
}

void InputController::ProcessDrag() {
  float turn = 0;
  if (_touchDrag->IsDragging()) {
    // With several fingers down, the one that began first turns the turret.
    const Finger& finger = _touchDrag->Fingers().front();
    const double movingFor = Time::Real() - finger.StartedMovingTime.value_or(Time::Real());
    turn = _response.Turn(finger.InputDelta.x, static_cast<float>(movingFor), _scopeLevel);
  }
  // The cap keeps a long frame from making the blend jump. At 0.01 seconds and the default
  // multiplier of 15, 15% of the gap closes. After the drag `turn` is 0, so the turret glides to a
  // stop.
  const float seconds = std::min(Time::UnscaledDeltaTime(), Clock::kPhysicsStep);
  _currentTouchDelta =
      Lerp(_currentTouchDelta, turn, seconds * _response._inputTouchLerpMultiplier);
  _turretRotation += _currentTouchDelta;
  Driven().TurretAngle(_turretRotation);
}

// Applies to offline play only: (0.7, 0.5) becomes (0, 0.5), and reverse becomes a standstill.
void InputController::CheckLimitForwardMove(Vector2& direction) const {
  if (_limitForwardMove && Tank() && Tank()->OfflinePlay())
    direction = {0, std::max(direction.y, 0.f)};
}

// The event is raised even when shots are disabled or nothing is driven; the tank then gets a
// release or no call.
void InputController::FirePress(bool pressed) {
  if (pressed) OnFirePress.Raise();
  if (Drives()) Driven().FireButtonState(pressed && !_shotDisabled);
}

// Letting go of the button is always passed on: the tank may have lost the right to hold it
// meanwhile.
void InputController::FireHold(bool hold) {
  // This must precede the reset of `_holdTime`, on which `HoldingFire` depends.
  if (HoldingFire()) FirePress(false);
  _hold = hold && Drives() && Driven().AllowFireHold();
  _holdTime = 0;
}

// Dragging on the button restarts the wait for automatic fire, but doesn't interrupt fire that has
// begun.
void InputController::DraggedShootButton() {
  if (!HoldingFire()) _holdTime = 0;
}

void InputController::FireTap() {
  Start(Tap(&InputController::FirePress));
  BattleHost::Current().RememberAmmoCount();
}

void InputController::SubWeaponFirePress(bool pressed) {
  if (Drives()) Driven().SubWeaponFireButtonState(pressed && !_shotDisabled);
}

void InputController::SubWeaponFireTap() { Start(Tap(&InputController::SubWeaponFirePress)); }

Routine InputController::Tap(void (InputController::*press)(bool)) {
  (this->*press)(true);
  // Frames and physics steps don't run in pace, so a release in the next frame could come before
  // any step has seen the press.
  co_await PhysicsStep{};
  co_await PhysicsStep{};
  (this->*press)(false);
}

void InputController::SubWeaponReloadPress() {
  if (Tank() && Tank()->SubWeaponReloadPercent() > 0) return Hud().LoadGunTip();
  if (Drives()) Driven().SubWeaponReloadButtonState();
}

void InputController::ScopePress() {
  if (!Drives()) return;
  // With a maximum of 2, presses give 1, 2, 0.
  SetScope(_scopeLevel < Driven().MaxScopeLevel() ? _scopeLevel + 1 : 0);
  ShowPlayerControllerTankEffect(!ScopeActive());
}

void InputController::SetScope(int level) {
  // The level is stored even with nothing driven, but the tank hears only of a change.
  if (std::exchange(_scopeLevel, level) != level && Drives()) Driven().ScopeButtonState(level);
}

void InputController::DeactivateScope() {
  SetScope(0);
  ShowPlayerControllerTankEffect(true);
}

void InputController::ShowPlayerControllerTankEffect(bool isShow) {
  const auto* body = Tank() ? dynamic_cast<const TankBody*>(&Tank()->TankVisual()) : nullptr;
  if (!body) return;
  TankVisualCustoms& customs = body->Customs();
  customs.ReShowPatterEffectLight(isShow);
  customs.HideBodyRenderMesh(isShow);
  customs.HideAllAddEffect(isShow);
  Tank()->ActiveEffect(isShow);
}

void InputController::SetMoveMode() {
  // What counts is that the key exists, not its value.
  if (Tank()) Tank()->SetNewMoveMode(Service<Settings>().HasKey("NEW_MOVE_MODE"));
}

// The angle must be stored here, or the next frame would send the old one.
void InputController::ForceInput(float turretRotation, bool fireState) {
  _turretRotation = turretRotation;
  // If the fire key is held, nothing else would tell the tank when it is let go.
  if (std::exchange(_fireActive, fireState) && !fireState) FirePress(false);
}

bool InputController::JoystickEnabled() const {
  return _virtualJoystick && _virtualJoystick->Enabled();
}

void InputController::SetJoystickEnabled(bool enabled) {
  if (_virtualJoystick) _virtualJoystick->SetEnabled(enabled);
}
