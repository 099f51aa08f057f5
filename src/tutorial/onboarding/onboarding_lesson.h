#pragma once

#include "battle/fwd.h"
#include "core/fwd.h"
#include "engine/world/component.h"

class Cutscene;
class EnterTriggerEvent;
class FollowPathTankController;
class MessageSequenceWindow;
class OnboardingFlow;

// The script of the first battle: a player who has read nothing drives, aims and fires. Whatever he
// does instead, each step ends in time.
class OnboardingLesson final : public Component {
 public:
  // Its messages, in the order of the layout of the `MessageSequenceWindow`.
  enum Message { Greeting, Drive, WellDriven, Aim, Fire, OnceMore, Quiet, Victory };

  MessageSequenceWindow& Voice() const { return *_voice; }

 private:
  void OnStart() override { Start(Teach()); }
  Routine Teach();
  void BindTips();
  Routine TeachDriving();
  Routine TeachAiming();
  Routine TeachFiring();
  Routine ShowVictory();
  // Drives the enemy to where the player looks.
  Routine BringEnemy();
  void BreakEnemy();
  void ShowMoveTip();

  Ref<OnboardingFlow> _flow;
  Ref<MessageSequenceWindow> _voice;

  Link<TankController> _player, _enemy;
  Link<FollowPathTankController> _driver;  // The enemy's.
  Link<Cutscene> _opening;
  Link<EnterTriggerEvent> _goal;
  FIELDS(_player, _enemy, _driver, _opening, _goal)
};
