#pragma once

#include "events/championship/championship_data.h"
#include "garage/level_select/level_select_controller.h"
#include "ui/widget.h"

class ChampionshipScorecardCell;
class DoubleBattleSwitch;
class JackpotItem;

// Where the player stands in a championship or a bounty war: the round, its clock, his matches and
// his place. He sees it before he prepares for a battle.
class ChampionshipProgressBanner final : public ui::Widget {
 public:
  void Refresh();
  void RefreshPlayerInfo();
  void ShowBottomItemsPanel(bool active);
  void GoToBattlePanel();
  void OpenDoubleBattleTipPopup();
  void OpenRewardPoolTipPopup();
  void OpenPrizes();

  static bool InSettlementInProgress(const ChampionshipEntryData& entry);
  static bool InResultSee(const ChampionshipEntryData& entry);
  // Whether the player's deck has a card whose tier is too high for all his tanks.
  static bool EquippedUnavailableProps();

 private:
  using Kind = ChampionshipManager::Kind;
  using Mode = LevelSelectController::Mode;

  // What a stage shows: a label, the words before the time, and the time's end.
  struct Stage {
    const char* label;
    const char* words;
    DateTime end;
  };

  void Wire(Wiring& w) override;
  void OnStart() override;
  void OnEnabled() override;
  void OnFrame() override;

  bool IsBountyWar() const { return _modeType == Mode::BountyWar; }
  Kind ShownKind() const { return IsBountyWar() ? Kind::BountyWar : Kind::Championship; }
  int Place() const;
  bool PlayerIsQualified() const;
  Stage StageOf(const ChampionshipEntryData& entry) const;
  void SetupChampionshipBattleButton();
  void UpdateTimer();
  void OfferPrize();
  bool CanGoToNextWar() const;
  void GoOn();
  void PointOutStore();

  std::shared_ptr<ChampionshipEntryData> _entry;
  std::vector<Ref<ChampionshipScorecardCell>> _scorecardCells;
  std::optional<std::pair<ChampionshipRoundType, ChampionshipPhase>> _shownStage;
  bool _wasQualifying = false, _hasOfferedPrize = false;
  std::string _shownCaption;

  Mode _modeType = Mode::Championship;
  Ref<Text> _championshipName, _title, _stateLabel, _timeWords, _endingTime;
  Ref<Image> _championshipBadge, _rankBg;
  Ref<SceneObject> _endingTimeContent, _cellContainer;
  Template<ChampionshipScorecardCell> _cellTemplate;
  Ref<Text> _rankText, _skillText;
  Ref<Button> _championshipBattleButton;
  Ref<Text> _battleButtonText;
  Ref<DoubleBattleSwitch> _doubleBattle;
  Ref<JackpotItem> _jackpotItem;  // The pool of a bounty war.
  FIELDS(_modeType, _championshipName, _title, _stateLabel, _timeWords, _endingTime,
         _championshipBadge, _rankBg, _endingTimeContent, _cellContainer, _cellTemplate, _rankText,
         _skillText, _championshipBattleButton, _battleButtonText, _doubleBattle, _jackpotItem)
};
