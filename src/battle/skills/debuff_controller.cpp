/*
 * Keeps one countdown for each debuff on a tank. `Inflict` adds the skill or renews the one held,
 * `OnPhysics` counts down, and `Finish` ends it, whether by time, event, death or disposal.
 */
#include "battle/skills/debuff_controller.h"

#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"

void DebuffController::Inflict(TankController& target, const Def<SkillData>& debuff) {
  if (!debuff || target.IsDead()) return;
  SkillControllerBase* held = target.GetSkill(IdOf(debuff));
  if (!held || held->IsDisposed()) return target.AddSkill(debuff);
  if (auto* running = dynamic_cast<DebuffController*>(held)) running->Renew();
}

void DebuffController::OnReady() {
  ListenActivation();
  Listen(_deactivationEvent, &DebuffController::Finish);
  Renew();
}

void DebuffController::Renew() {
  const bool running = IsRunning();
  // At least one step, so that `IsRunning` holds even for a cool-down time of zero.
  _timeLeft = std::max(Data()->cdTime().ColdTime(), Clock::kPhysicsStep);
  OnInflicted();
  // A renewal calls `OnInflicted` again, but the start events are raised only once.
  if (!running) InvokeEvents(true);
}

void DebuffController::OnPhysics() {
  if (!IsRunning()) return;
  if (_timeLeft > Clock::kPhysicsStep && !(EndsWithTank() && Tank()->IsDead()))
    _timeLeft -= Clock::kPhysicsStep;
  else
    Finish();
}

void DebuffController::Finish() {
  // Clearing the time first lets the ending run only once, however many callers arrive.
  if (std::exchange(_timeLeft, 0) <= 0) return;
  InvokeEvents(false);
  if (Tank()->IsServer()) NotifyActivation(false);
  OnLifted();
}
