#pragma once

#include "match/hud/hud_panel.h"
#include "tutorial/onboarding/lessons/first_lesson.h"

class OnboardingFlowArena;

// The four raiders of the arena, as marks that light up one after another.
class ArenaSteps final : public HudPanel {
 public:
  std::span<const Ref<Image>> Marks() const { return _marks; }

 private:
  void Defaults() override { _marks.resize(4); }

  std::vector<Ref<Image>> _marks;
  FIELDS(_marks)
};

// A first battle against the clock: the player has all controls at once, and four raiders to
// destroy. They come one after another.
class ArenaLesson final : public FirstLesson {
 public:
  // Its messages, in the order of the layout "ArenaWords".
  enum Message { Greeting, Drive, Hunt, Quiet, Victory, TimeUp };

  ArenaLesson() : FirstLesson("ArenaWords") {}

 private:
  void Prepare() override;
  Routine Teach() override;
  void ShowTask();
  Routine AwaitFirstMove();
  Routine SendRaiders();
  Routine ShowHowToFight();
  void CountKill();
  void EndHunt(int message);
  Routine ShowTimeIsUp();

  Ref<OnboardingFlowArena> _flow;
  int _kills = 0;

  std::vector<Link<FollowPathTankController>> _raiders;
  FIELDS_AND(FirstLesson, _raiders)
};
