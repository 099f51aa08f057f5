#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// A major rank's icon on the bar.
class RankIcon final : public ui::Widget {
 public:
  Event<RankIcon&> Tapped;
  Def<RankData> Rank;

  bool WasReached() const { return _wasReached; }
  void SetWasReached(bool reached);
  // The icon of the player's own rank is larger, and glows.
  void ChangeIconSprite(const Asset<Sprite>& sprite, bool isPlayerRank);
  // An empty text hides the label.
  void ShowProgress(std::string text);

 private:
  void Wire(Wiring& w) override;

  bool _wasReached = false;
  Ref<Image> _myImage, mask, checkIcon, _effects;
  Ref<Text> progressText;
  FIELDS(_myImage, mask, checkIcon, _effects, progressText)
};

// The whole ladder as a bar, with an icon for each major rank. It refreshes itself when it is
// shown.
class RanksProgressBar final : public ui::Widget {
 public:
  Event<RankIcon&> IconTapped;

  // The index of the major rank reached, plus the share of the way to the next.
  float CurrentRankProgress() const { return _currentRankProgress; }
  void SetCurrentRankProgress(float progress);
  int GetRankIndexBasedOnScore(int score) const;
  float GetProgressOfCurrentRank(int score, int index) const;
  const std::vector<Ref<RankIcon>>& Icons() const { return _rankIcons; }
  void UpdateProgressBar();

 private:
  void OnEnabled() override { UpdateProgressBar(); }
  void InstantiateIcons();

  std::vector<Def<RankData>> _ranks;
  std::vector<Ref<RankIcon>> _rankIcons;
  float _currentRankProgress = 0;

  Ref<Image> progressFill;
  Ref<RectTransform> iconsLayout;
  Template<RankIcon> iconImage;
  LocalizationKey _maxKey = "ranks.max";
  FIELDS(progressFill, iconsLayout, iconImage, _maxKey)
};
