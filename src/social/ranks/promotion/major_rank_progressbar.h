#pragma once

#include "ui/widget.h"

class RankUpPopupRewardsController;

// Turns the badge of the player's previous rank into that of the new one, and then shows the
// rank's rewards. `Play` runs the four steps in order.
class MajorRankProgressbar final : public ui::Widget {
 public:
  static constexpr float FADE_DURATION = 0.25f;

  void Play();
  void InitRankProgress();
  void FadeOutRankText();
  void FadeInRankText();
  void ShowRewardPopup();

 private:
  Routine Steps();

  int _plainFontSize = 0;
  Ref<Text> _rankText;
  Ref<Image> _oldRankRenderer, _newRankRenderer;
  Ref<RankUpPopupRewardsController> _rewardPopup;
  FIELDS(_rankText, _oldRankRenderer, _newRankRenderer, _rewardPopup)
};
