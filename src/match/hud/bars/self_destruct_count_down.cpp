/*
 * Counts tenths of a second: `Play(5)` sets 50 and shows 4, the calls from 49 to 40 show 3, and
 * the one that reaches 9 hides the panel and raises `Ended`.
 */
#include "match/hud/bars/self_destruct_count_down.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(SelfDestructCountDown);

void SelfDestructCountDown::Play(float time) {
  _left = RoundToInt(time * 10);
  countDownTimeText->SetText(fmt::format("{}", time - 1));
  SetActive(true);
  // Drops the calls of an earlier `Play`, which would otherwise count `_left` down twice as fast.
  CancelAllInvokes();
  InvokeRepeating("CanelCountDown", 1, 0.1f, [this] { CanelCountDown(); });
}

void SelfDestructCountDown::CanelCountDown() {
  if (--_left >= 10) return countDownTimeText->SetText(fmt::to_string(_left / 10 - 1));
  countDownTimeText->SetText("");
  SetActive(false);
  CancelAllInvokes();
  Ended.Raise();
}
