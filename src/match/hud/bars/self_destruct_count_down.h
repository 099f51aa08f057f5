#pragma once

#include "match/hud/hud_panel.h"

// The seconds that a tank with an explosive on it has left. It reads one below the time, and shows
// only while it counts.
class SelfDestructCountDown final : public HudPanel {
 public:
  Event<> Ended;

  void Play(float time);

 private:
  void CanelCountDown();

  Ref<Text> countDownTimeText;
  // In tenths of a second.
  int _left = 0;
  FIELDS(countDownTimeText)
};
