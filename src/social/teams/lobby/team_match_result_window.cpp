/*
 * Fills and shows the results of a team battle. Setup writes the title and the outcome of the
 * scores, SetReward writes the pickups and stores the token amount in _rewardAmount, and Show
 * makes the widget visible and starts the count. SetReward has to run before Show, because the
 * amount is handed to the Jump routine by value when that starts.
 */
#include "social/teams/lobby/team_match_result_window.h"

#include "app/session.h"
#include "data/tokens/token_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamMatchResultWindow);

void TeamMatchResultWindow::Wire(Wiring& w) {
  w.Click(_continueButton, [this] { SetActive(false); });
}

void TeamMatchResultWindow::Setup(int alliesScore, int enemiesScore, std::string_view title) {
  _battleModeText->SetText(std::string(title));
  SetupResultInfo(alliesScore, enemiesScore);
}

void TeamMatchResultWindow::SetupResultInfo(int alliesScore, int enemiesScore) {
  _rewardWinTextObj->SetActive(alliesScore > enemiesScore);
  _rewardDrawTextObj->SetActive(alliesScore == enemiesScore);
  _rewardLoseTextObj->SetActive(alliesScore < enemiesScore);
  const bool isDraw = alliesScore == enemiesScore;
  _noRewardText->SetText(
      LocalizationKey(isDraw ? "team.drawNoTokens" : "team.noTokens").GetLocalized());
}

void TeamMatchResultWindow::SetReward(int nSoftPacks, int softRewardPremium, int nHardPacks,
                                      int nGasPacks, int nScorePacks,
                                      const std::optional<TokenItemReward>& teamReward,
                                      int teamRank) {
  const bool vip = App::UserProfile().HasVip();
  _vipBonusText->SetActive(vip);
  if (vip) {
    // The multiplier is a fraction, so 0.5 is shown as "+50%"; rounding keeps float error out of
    // the text.
    const int bonus = RoundToInt(UserLocalProfileData::BattleRewardMultiplier() * 100);
    _vipBonusText->SetText(
        LocalizationKey("team.vipBonus").GetLocalized(fmt::format("+{}%", bonus)));
  }
  _pickUpBg->SetColor(vip ? _vipPickUpBgColor : _normalPickUpBgColor);
  const auto times = [](int amount) { return fmt::format("x{}", amount); };
  // The premium amount replaces the normal one and is not added to it. The other pickups have no
  // VIP variant.
  _scText->SetText(times(vip ? softRewardPremium : nSoftPacks));
  _starText->SetText(times(nScorePacks));
  _hcText->SetText(times(nHardPacks));
  _gasText->SetText(times(nGasPacks));

  _rankPanel->SetActive(teamReward.has_value());
  _rewardPanel->SetActive(teamReward.has_value());
  _noRewardPanel->SetActive(!teamReward);
  // Set to 0 without a reward, so that a later Show does not count up the amount of an earlier
  // battle.
  _rewardAmount = teamReward ? teamReward->amount : 0;
  if (!teamReward) return;
  _rankText->SetText(std::to_string(teamRank + 1));
  if (teamReward->tankTokenData) _rewardIcon->SetSprite(teamReward->tankTokenData->Thumbnail());
}

void TeamMatchResultWindow::Show() {
  SetActive(true);
  ShowJump();
}

void TeamMatchResultWindow::ShowJump() {
  _rewardAmountText->SetText("x0");
  // Under an inactive parent no routine is started, and the text stays at "x0".
  if (ActiveInHierarchy()) Start("Jump", Jump(_rewardAmount));
}

Routine TeamMatchResultWindow::Jump(int end) {
  // After this pause each step waits 0.02 s, so an amount of 50 takes about one more second.
  co_await Seconds{2.2};
  for (int value = 1; value <= end; ++value) {
    _rewardAmountText->SetText(fmt::format("x{}", value));
    co_await Seconds{0.02};
  }
  // With an end of 0 or less the loop never runs, and this line writes "x0".
  _rewardAmountText->SetText(fmt::format("x{}", std::max(end, 0)));
}
