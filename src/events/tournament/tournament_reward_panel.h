/*
 * Declares the widget that shows how a tournament run ended. Setup is given the tournament and the
 * final wins and losses; the references below, for texts, sliders and images, are the parts it has
 * to work with.
 */
#pragma once

#include "events/tournament/tournament_progress.h"

// The end of a run: how it went, and what it has brought.
class TournamentRewardPanel final : public ui::Widget {
 public:
  void Setup(const TournamentData& tournament, int wins, int loses);

 private:
  // Left out of FIELDS, unlike the template `_rewardInfoItem` and the content object for the
  // items.
  std::vector<Ref<TournamentRewardInfoItem>> _views;

  Ref<Text> _winText, _loseText, _youWonText, _tournamentProgressRewardPanel,
      _tournamentLosesRewardPanel;
  Ref<Slider> _progressSliderRewardPanel, _losesSliderRewardPanel;
  Ref<DynamicTournamentProgress> _winsRewardPanel, _losesRewardPanel;
  Ref<SceneObject> _winImage, _loseImage, _hasRewardsContainer, _noRewards, _rewardInfoItemContent;
  Ref<Image> _medalImage;
  Template<TournamentRewardInfoItem> _rewardInfoItem;
  // These values are defaults: the keys are listed in FIELDS as well, next to the references.
  LocalizationKey _youWonKey = "tournament.youWon", _tournamentProgressKey = "tournament.wins",
                  _tournamentLosesKey = "tournament.loses";
  FIELDS(_winText, _loseText, _youWonText, _tournamentProgressRewardPanel,
         _tournamentLosesRewardPanel, _progressSliderRewardPanel, _losesSliderRewardPanel,
         _winsRewardPanel, _losesRewardPanel, _winImage, _loseImage, _hasRewardsContainer,
         _noRewards, _rewardInfoItemContent, _medalImage, _rewardInfoItem, _youWonKey,
         _tournamentProgressKey, _tournamentLosesKey)
};
