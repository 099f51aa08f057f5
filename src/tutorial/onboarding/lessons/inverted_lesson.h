#pragma once

#include "tutorial/onboarding/lessons/first_lesson.h"

class OnboardingFlowInverted;

// A first battle that begins with the turret: the player looks round for a raider, destroys him,
// and only then learns to drive.
class InvertedLesson final : public FirstLesson {
 public:
  // Its messages, in the order of the layout "InvertedWords".
  enum Message { Greeting, Turn, Quiet, Fire, OnceMore, Hit, Drive, Victory };

  InvertedLesson() : FirstLesson("InvertedWords") {}

 private:
  void Prepare() override;
  Routine Teach() override;
  Routine TeachTurning();
  Routine TurnForPlayer();
  Routine ShowRaider();
  Routine TeachFiring();

  Ref<OnboardingFlowInverted> _flow;

  Link<TankController> _enemy;
  Link<FollowPathTankController> _driver;  // The enemy's.
  Link<SceneObject> _closeUp;              // A camera that looks at the enemy.
  FIELDS_AND(FirstLesson, _enemy, _driver, _closeUp)
};
