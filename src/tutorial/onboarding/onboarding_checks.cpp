/*
 * Polls the stick, the turret and the sight, and turns what it finds into events for lessons and
 * tips. The checks for the first move and for aiming raise one event and end. The scheduled ones
 * loop with the physics until `_checkScheduledTask` changes, and raise a tip after each idle
 * period or a hide event while the player acts. They share `_laseTurretEuler` and `_fired`, which
 * `RaiseHide` sets back. `SetUp` builds the guide, so it has to run before `Guide` is used.
 */
#include "tutorial/onboarding/onboarding_checks.h"

#include "battle/layers.h"
#include "battle/tank/tank_controller.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "tutorial/onboarding/onboarding_guide.h"
#include "tutorial/onboarding/onboarding_signal_enemy.h"
#include "ui/build.h"

REGISTER_COMPONENT(OnboardingChecks)
    .Operation("StartCheckMove", &OnboardingChecks::StartCheckMove)
    .Operation("StartCheckAnimEnemy",
               &OnboardingChecks::Read<&OnboardingChecks::StartCheckAnimEnemy>)
    .Operation("StartCheckMoveTask", &OnboardingChecks::Read<&OnboardingChecks::StartCheckMoveTask>)
    .Operation("StartCheckDargTask", &OnboardingChecks::Read<&OnboardingChecks::StartCheckDargTask>)
    .Operation("StartCheckFireTask", &OnboardingChecks::Read<&OnboardingChecks::StartCheckFireTask>)
    .Operation("StopCheckScheduledTask", &OnboardingChecks::StopCheckScheduledTask)
    .Operation("Fire", &OnboardingChecks::Fire)
    .Operation("JoystickEffectState",
               &OnboardingChecks::Read<&OnboardingChecks::JoystickEffectState>);

void OnboardingChecks::SetUp() {
  SceneObject& holder = Object().AddChild("Guide");
  holder.AddComponent<Canvas>().SetSortingOrder(10);
  _guide = &ui::Build<OnboardingGuide>(&holder);
  if (_onboardingSignalEnemy) _onboardingSignalEnemy->Show(*this, *_guide);
  if (_joystick)
    _guide->JoystickTutorialBG().SetSizeDelta(_joystick->JoystickBgSize() * _joystickSizeOffset);
}

OnboardingGuide& OnboardingChecks::Guide() const { return *_guide; }

void OnboardingChecks::PointArrowsTo(SceneObject& target) {
  if (_onboardingSignalEnemy) _onboardingSignalEnemy->PointTo(target);
}

void OnboardingChecks::StartCheckMove() { Start(CheckFirstMove()); }

// `IsReach` is true while the stick rests, so the loop ends with the first push. Without an input
// controller it also counts as resting, and the check waits on.
Routine OnboardingChecks::CheckFirstMove() {
  while (IsReach(TipsType::MOVE)) co_await EndOfFrame{};
  _movedEvent.Raise();
}

void OnboardingChecks::StartCheckAnimEnemy(float time) { Start(CheckAim(time)); }

Routine OnboardingChecks::CheckAim(float time) {
  // The time has to be unbroken: one step off the tank sets it back to 0. With steps of 0.02
  // seconds, a time of 0.3 takes about 15 in a row.
  for (float aimed = 0; aimed < time;) {
    aimed = AimsAtTank() ? aimed + Clock::kPhysicsStep : 0;
    co_await PhysicsStep{};
  }
  _aimToEnemyEvent.Raise();
}

void OnboardingChecks::StartScheduled(TipsType type, float time) {
  Start(CheckScheduled(type, time));
}

Routine OnboardingChecks::CheckScheduled(TipsType type, float time) {
  const int current = _checkScheduledTask;
  const float period = std::abs(time);
  // Without a fresh start value, an earlier turn of the turret would count as a drag on the first
  // pass and set `idle` back.
  if (type == TipsType::DRAG) _laseTurretEuler = TurretAngles();
  // A negative time starts with the period already full. With -4, `idle` begins at 4 and the first
  // pass brings the tip if the player is idle; the next ones follow every 4 seconds. With 4, the
  // first comes after 4 seconds.
  for (float idle = time < 0 ? period : 0; _checkScheduledTask == current; co_await PhysicsStep{}) {
    if (!IsReach(type)) {
      idle = 0;
      RaiseHide(type);
    } else if ((idle += Clock::kPhysicsStep) >= period) {
      idle = 0;
      RaiseTip(type);
    }
  }
}

// True means that the player is idle and a tip is coming due, not that he has reached something.
bool OnboardingChecks::IsReach(TipsType type) const {
  constexpr float kStill = 0.00001f;
  switch (type) {
    case TipsType::MOVE:
      return !_inputController || glm::length(_inputController->JoystickValue()) < kStill;
    case TipsType::DRAG:
      return glm::distance(TurretAngles(), _laseTurretEuler) < kStill;
    case TipsType::FIRE:
      // Time counts only while the sight is on a tank. After a shot this is false for one pass, in
      // which `RaiseHide` clears `_fired`, and then the waiting begins anew.
      return !_fired && AimsAtTank();
  }
  return false;
}

// The first two stay away while an arrow shows where the enemy is.
void OnboardingChecks::RaiseTip(TipsType type) const {
  if (type == TipsType::FIRE) return _fireTipsEvent.Raise();
  // `idle` is already 0 here, so a tip held back by the arrow gets its next chance only after
  // another full period.
  if (_onboardingSignalEnemy && !_onboardingSignalEnemy->ArrowDisable()) return;
  if (type == TipsType::MOVE) return _noMovementEvent.Raise();
  const bool right = _onboardingSignalEnemy && _onboardingSignalEnemy->TargetAngle() > 0;
  (right ? _dragRightTipsEvent : _dragLeftTipsEvent).Raise();
}

void OnboardingChecks::RaiseHide(TipsType type) {
  if (type == TipsType::MOVE) return _movedEvent2.Raise();
  if (type == TipsType::DRAG) {
    // Moves the start value along with the turret, so that the tip can return once the turret
    // rests at its new angle.
    _laseTurretEuler = TurretAngles();
    return _dragTipsHideEvent.Raise();
  }
  _fired = false;
  _fireTipsHideEvent.Raise();
}

bool OnboardingChecks::AimsAtTank() const {
  const SceneObject* target = _gameHud ? _gameHud->AimingAt() : nullptr;
  // Any tank will do; the check does not ask whose it is.
  return target && target->layer == Layers::Tank;
}

Vector3 OnboardingChecks::TurretAngles() const {
  const TankController* tank = _gameHud ? _gameHud->LocalPlayerTank() : nullptr;
  // Without a tank both the start value and the later ones are zero, which reads as a turret at
  // rest.
  return tank ? tank->Turret().LocalEulerAngles() : Vector3(0);
}

void OnboardingChecks::JoystickEffectState(bool state) {
  if (!_joystick || !_guide) return;
  SceneObject &effect = _guide->JoystickEffect(), &moveTip = _guide->MoveTipsAnim();
  effect.SetActive(state);
  moveTip.SetActive(state);
  // While shown, both belong to the joystick. Switching off brings them back under the guide.
  if (state) return _joystick->AddJoystickThumbChild(effect, moveTip);
  effect.SetParent(&_guide->Object());
  moveTip.SetParent(&_guide->Object());
}
