#pragma once

#include "tutorial/onboarding/lessons/first_lesson.h"

class OnboardingFlow;

// The lesson that new players get, in a village: drive, aim, look closer and fire.
class OnboardingLesson final : public FirstLesson {
 public:
  // Its messages, in the order of the layout of the `MessageSequenceWindow`.
  enum Message { Greeting, Drive, WellDriven, Aim, Scope, Fire, OnceMore, Quiet, Victory };

  OnboardingLesson() : FirstLesson("") {}

 private:
  void Prepare() override;
  Routine Teach() override;
  Routine TeachAiming();
  Routine TeachScope();
  Routine TeachFiring();
  Routine ShowVictory();
  void BreakEnemy();

  Ref<OnboardingFlow> _flow;

  Link<TankController> _enemy;
  Link<FollowPathTankController> _driver;  // The enemy's.
  FIELDS_AND(FirstLesson, _enemy, _driver)
};
