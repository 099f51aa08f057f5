#pragma once

#include "match/hud/hud_panel.h"

// The seconds until the explosive on a tank goes off. The number shown is one less than the time
// left, and is visible only while it counts.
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
