#pragma once

#include "battle/fwd.h"
#include "core/fwd.h"
#include "engine/world/component.h"

class Cutscene;
class EnterTriggerEvent;
class FollowPathTankController;
class MessageSequenceWindow;
class OnboardingChecks;

// What the scripts of the first battles share. Each stands beside its flow, and teaches a player
// who has read nothing. Whatever he does instead, each of its steps ends in time.
class FirstLesson : public Component {
 public:
  MessageSequenceWindow& Voice() const { return *_voice; }

 protected:
  // `words` is the layout with the lesson's messages.
  explicit FirstLesson(std::string words) : _words(std::move(words)) {}

  // Runs when the opening flight is over.
  virtual Routine Teach() = 0;
  virtual void Prepare() {}
  // The index of one of the layout's messages.
  void Say(int message);
  // Ends the tips of all running checks.
  void EndTips();

  // Teaches to drive to the goal. After a while the lesson goes on even if the player drives
  // elsewhere.
  Routine TeachDriving();
  // Whenever the player has not aimed at a tank for a while, drives this one to where he looks.
  Routine BringEnemy(Ref<FollowPathTankController> enemy);
  // Where the player can see and hit a tank from where he stands.
  Vector3 OpenPlace() const;
  // Waits until the player has destroyed this tank. After his first hit it fires back, and the
  // message is said.
  Routine Fight(Ref<FollowPathTankController> enemy, int afterHit);
  // The last message. After so many seconds the field gives way to the window of the reward.
  void EndWith(int message, float seconds);

  Link<TankController> _player;

 private:
  void OnStart() override { Start(Run()); }
  Routine Run();
  void BindTips();
  void ShowMoveTip();
  void LeaveField();

  std::string _words;
  Ref<OnboardingChecks> _checks;
  Ref<MessageSequenceWindow> _voice;

  Link<Cutscene> _opening;
  Link<EnterTriggerEvent> _goal;
  FIELDS(_player, _opening, _goal)
};
