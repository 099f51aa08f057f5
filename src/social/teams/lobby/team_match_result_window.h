#pragma once

#include <string_view>

#include "metagame/records/common/local_annex.h"
#include "ui/widget.h"

// The outcome of a team battle, over the usual results: who has won, what was picked up, and the
// tokens that the player's place among the team has brought.
class TeamMatchResultWindow final : public ui::Widget {
 public:
  void Setup(int alliesScore, int enemiesScore, std::string_view title);
  void SetupResultInfo(int alliesScore, int enemiesScore);
  // `teamRank` counts from 0.
  void SetReward(int nSoftPacks, int softRewardPremium, int nHardPacks, int nGasPacks,
                 int nScorePacks, const std::optional<TokenItemReward>& teamReward, int teamRank);
  // Appears, and counts the reward up.
  void Show();
  void ShowJump();

 private:
  void Wire(Wiring& w) override;
  Routine Jump(int end);

  int _rewardAmount = 0;

  Ref<SceneObject> _noRewardPanel, _rewardPanel, _rankPanel, _rewardWinTextObj, _rewardLoseTextObj,
      _rewardDrawTextObj;
  Ref<Text> _battleModeText, _noRewardText, _rankText, _rewardAmountText, _starText, _hcText,
      _scText, _gasText, _vipBonusText;
  Ref<Image> _pickUpBg, _rewardIcon;
  Ref<Button> _continueButton;
  Color _normalPickUpBgColor{0.05f, 0.07f, 0.1f, 0.7f},
      _vipPickUpBgColor{0.4f, 0.29f, 0.06f, 0.85f};
  FIELDS(_noRewardPanel, _rewardPanel, _rankPanel, _rewardWinTextObj, _rewardLoseTextObj,
         _rewardDrawTextObj, _battleModeText, _noRewardText, _rankText, _rewardAmountText,
         _starText, _hcText, _scText, _gasText, _vipBonusText, _pickUpBg, _rewardIcon,
         _continueButton, _normalPickUpBgColor, _vipPickUpBgColor)
};
