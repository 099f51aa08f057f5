/*
 * Plays the change from the previous rank to the new one as a timed routine: the old title fades
 * out, the new one fades in larger, and then the reward popup takes their place. Both ranks are
 * read from the profile, which must already hold the new one.
 */
#include "social/ranks/promotion/major_rank_progressbar.h"

#include "app/session.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/promotion/rank_up_popup_rewards_controller.h"

REGISTER_COMPONENT(MajorRankProgressbar);

void MajorRankProgressbar::Play() {
  // Ends a run still in progress, so that two routines don't change the same text and images.
  StopAll();
  Start(Steps());
}

Routine MajorRankProgressbar::Steps() {
  InitRankProgress();
  co_await Seconds{1};
  FadeOutRankText();
  // Waits out the fade, so the title changes while it can't be seen.
  co_await Seconds{FADE_DURATION};
  FadeInRankText();
  co_await Seconds{1};
  ShowRewardPopup();
}

void MajorRankProgressbar::InitRankProgress() {
  const User::LocalProfile& player = App::UserProfile();
  // Without a previous rank the present one stands in, and the title and picture stay the same.
  const Def<RankData> previous = player.PreviousRank() ? player.PreviousRank() : player.Rank();
  // The size is noted once, before the first enlargement. A size of 30 grows to 38 in each run;
  // without the reset below, the second run would reach 46.
  if (_plainFontSize == 0) _plainFontSize = _rankText->FontSize();
  _rewardPopup->SetActive(false);
  _rankText->SetActive(true);
  _rankText->SetFontSize(_plainFontSize);
  _rankText->SetText(previous->Title());
  _oldRankRenderer->SetActive(true);
  _oldRankRenderer->SetSprite(previous->Sprite());
  _newRankRenderer->SetActive(false);
  _newRankRenderer->SetSprite(player.Rank()->Sprite());
}

void MajorRankProgressbar::FadeOutRankText() {
  TweenAlpha(*_rankText, 0, FADE_DURATION, {.unscaled = true});
}

void MajorRankProgressbar::FadeInRankText() {
  _oldRankRenderer->SetActive(false);
  _newRankRenderer->SetActive(true);
  _rankText->SetText(App::UserProfile().Rank()->Title());
  _rankText->SetFontSize(_rankText->FontSize() + 8);
  TweenAlpha(*_rankText, 1, FADE_DURATION, {.unscaled = true});
}

void MajorRankProgressbar::ShowRewardPopup() {
  _rankText->SetActive(false);
  _newRankRenderer->SetActive(false);
  _rewardPopup->Setup(App::UserProfile().Rank());
  _rewardPopup->SetActive(true);
}
