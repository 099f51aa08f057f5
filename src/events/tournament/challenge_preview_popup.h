#pragma once

#include "events/tournament/tournament_progress.h"
#include "ui/window.h"

// Lists one of a tournament's two prizes. The full one lists what it adds to the smaller one, and
// the medal.
class ChallengePreviewPopup final : public GameScreen::Window {
 public:
  void Setup(const Def<TournamentData>& tournament, bool full);

 private:
  std::vector<Ref<TournamentRewardInfoItem>> _views;

  Ref<Text> _previewTitleText, _previewContentText, _medalTitle;
  Template<TournamentRewardInfoItem> _rewardPreviewItem;
  Ref<SceneObject> _rewardPreviewItemContent, _medalPrizePanel, _receiveMask;
  Ref<Image> _medalImg;
  LocalizationKey _currentWinKey = "tournament.winsOf",
                  _minPreviewContentKey = "tournament.aboutMinPrize",
                  _maxPreviewContentKey = "tournament.aboutMaxPrize";
  FIELDS_AND(GameScreen::Window, _previewTitleText, _previewContentText, _medalTitle,
             _rewardPreviewItem, _rewardPreviewItemContent, _medalPrizePanel, _receiveMask,
             _medalImg, _currentWinKey, _minPreviewContentKey, _maxPreviewContentKey)
};
