#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/window.h"

class RewardItemBase;

// Tells, after a week of team battles, which place the player has reached, and what it has brought.
// The server has paid that already.
class TeamFinalRankingPopup final : public GameScreen::Window {
 public:
  void Setup(int previousPosition);
  void Show() override;
  void Dismiss() override;
  // The rewards pop in one after another.
  void StartRewardAnim();

 private:
  void Wire(Wiring& w) override;
  void FillRewards();

  Def<TeamRewardData> teamRewardDataTemp;
  std::vector<Ref<RewardItemBase>> _rewardAnims;

  Ref<Text> previousPositionText, _titleText, _rewardText, _noRewardText;
  LocalizationKey _titleKey = "modes.teamMatch";
  Ref<SceneObject> _rewardParent;
  Template<RewardItemBase> _rewardTemplate;
  FIELDS_AND(GameScreen::Window, previousPositionText, _titleText, _rewardText, _noRewardText,
             _titleKey, _rewardParent, _rewardTemplate)
};
