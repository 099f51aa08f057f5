#pragma once

#include "data/activity/feature_records.h"
#include "engine/canvas/scrolling/list_view.h"
#include "metagame/records/fwd.h"
#include "ui/kit/reward_tile.h"
#include "ui/widget.h"

// One level on the track of the battle pass: the rewards of the extra track above the line, and
// those for everybody below it. A tap on either side selects it.
class PassportListItem final : public ui::Cell {
 public:
  // Every fifth level is a milestone.
  static constexpr int kMilestone = 5;

  enum class LevelProgress { LastLevel, CurrentLevel, FutureLevel };

  // One side of one level, which is known by its target.
  struct SelectData {
    bool operator==(const SelectData&) const = default;
    int Target = 0;
    bool Extra = false;
  };

  struct Row {
    int level = 0;  // Counted from 1.
    User::MilitaryMeritContent content;
    int need = 0;  // The score between the level before and this one.
    bool received = false, receivedExtra = false;
  };

  Event<const PassportListItem&, SelectData> Selected;

  // `totalScores` is the score that is shown. During an animation, it is lower than the score of
  // `pass`.
  void Setup(const Row& row, const HandlerResponses::MilitaryMerit& pass, int totalScores);
  // Updates the row for another score.
  void ShowScore(const HandlerResponses::MilitaryMerit& pass, int totalScores);
  void ShowSelection(const std::optional<SelectData>& selected);
  void OnSelect(bool extra) { Selected.Raise(*this, {_row.content.target, extra}); }

  const LocalAnnex& RewardsOf(bool extra) const {
    return extra ? _row.content.extraRewards : _row.content.rewards;
  }
  LevelProgress Progress() const { return levelState; }
  // How much of the line up to a level is filled.
  static float SetSliderInfo(int totalScores, int target, int need);

 private:
  void Defaults() override { _normalItems.resize(2), _extraItems.resize(2); }
  void Wire(Wiring& w) override;
  void SetRewardItems(std::vector<Ref<ui::RewardTile>>& tiles, const LocalAnnex& rewards,
                      ui::RewardState state);
  LevelProgress ProgressAt(int totalScores) const;
  float AlphaOf(bool received, int category) const;

  Row _row;
  LevelProgress levelState = LevelProgress::FutureLevel;

  Ref<Button> _normalButton, _extraButton;
  std::vector<Ref<ui::RewardTile>> _normalItems, _extraItems;
  Ref<Image> _levelProgress, _levelBadge;
  Ref<Text> _levelText;
  Ref<SceneObject> _handleObj, _specialLevelBGObj, _normalSelectGo, _extraSelectGo;
  Color _levelTextActivateColor = Color::Rgb(0x2A1A00), _levelTextNonActivateColor;
  FIELDS_AND(ListCell, _normalButton, _extraButton, _normalItems, _extraItems, _levelProgress,
             _levelBadge, _levelText, _handleObj, _specialLevelBGObj, _normalSelectGo,
             _extraSelectGo, _levelTextActivateColor, _levelTextNonActivateColor)
};
