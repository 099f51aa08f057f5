// The windows that explain the leagues' week and report its end.
#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/scrolling/list_view.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class NumberCounter;
namespace ui {
class RewardTile;
}

// What one place pays, over the rankings.
class LeagueRewardViewController final : public GameScreen::Window {
 public:
  void Setup(int place, bool weekly);

 private:
  void Defaults() override { _goods.resize(5); }

  Ref<Text> _place, _medalTitle;
  Ref<Image> _medal;
  std::vector<Ref<ui::RewardTile>> _goods;
  FIELDS_AND(GameScreen::Window, _place, _medalTitle, _medal, _goods)
};

// The report of a week that has ended: first the league, then the weekly tournament.
class LeagueResetPopUp final : public GameScreen::Window {
 public:
  // Fill the two pages. A page that has not been filled is left out.
  void SetupRank(int previousRankPos, int previousRankScore);
  void Setup(int previousLeaguePos, int previousLeagueScore);

  void Show() override;
  void ShowTournamentReport();

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnDisabled() override;

  bool showRankView = false, showLeagueView = false, hasLeagueRankReward = false;
  int _previousLeguePosition = 0;

  Ref<SceneObject> _leagueReport, _tournamentReport, _rewards, _noRewards, _leaguePrize, _rise;
  Ref<Text> _outcome, _leagueMessage, _previousLeagueTitle, _newLeagueTitle,
      _previousLeagueLevelScoreText, _newLeagueLevelScoreText, _previousLeagueScoreText,
      _leaguePlace, _rankSCReward, _rankLocalTechPointReward, _rankTechPointReward,
      _tournamentMedalTitle;
  Ref<Image> _previousLeague, _newLeague, _tournamentMedalIcon;
  Ref<NumberCounter> _lastWeekPosition;
  LocalizationKey _notRanked = "leagueReset.noPrizePlace";
  std::vector<Ref<ui::RewardTile>> _leagueGoods, _tournamentGoods;
  Ref<Button> _nextButton, _ruleButton;
  FIELDS_AND(GameScreen::Window, _leagueReport, _tournamentReport, _rewards, _noRewards,
             _leaguePrize, _rise, _outcome, _leagueMessage, _previousLeagueTitle, _newLeagueTitle,
             _previousLeagueLevelScoreText, _newLeagueLevelScoreText, _previousLeagueScoreText,
             _leaguePlace, _rankSCReward, _rankLocalTechPointReward, _rankTechPointReward,
             _tournamentMedalTitle, _previousLeague, _newLeague, _tournamentMedalIcon,
             _lastWeekPosition, _notRanked, _leagueGoods, _tournamentGoods, _nextButton,
             _ruleButton)
};

// A line of the table below.
class LeagueRankItem final : public ui::Widget {
 public:
  void Setup(const TournamentRewardData& reward);

 private:
  void Defaults() override { _goods.resize(4); }

  Ref<Image> _rankIcon;
  Ref<Text> _rankText;
  std::vector<Ref<ui::RewardTile>> _goods;
  FIELDS(_rankIcon, _rankText, _goods)
};

// What the weekly tournament pays, by place.
class LeagueDescrptionPopup final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;

  std::vector<Ref<LeagueRankItem>> _leagueRankItems;
  Ref<Button> _ruleButton;
  FIELDS_AND(GameScreen::Window, _leagueRankItems, _ruleButton)
};

// A league of the table below.
class LeagueProgressionItem final : public ui::Cell {
 public:
  void Setup(const Def<LeagueData>& league);

 private:
  Ref<Image> leagueIconImage;
  Ref<SceneObject> Highlight;
  Ref<Text> Name, Point, leagueRewardCash, leagueRewardTechLocal, leagueRewardTechGlobal;
  FIELDS_AND(ListCell, leagueIconImage, Highlight, Name, Point, leagueRewardCash,
             leagueRewardTechLocal, leagueRewardTechGlobal)
};

// All leagues, with the score that each needs and what its battles pay.
class LeagueProgressionPopUp final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void Wire(Wiring& w) override;
  void OnAssembled() override;

  ui::BoundList<Def<LeagueData>> _leagues;

  Ref<ListView> _list;
  Template<LeagueProgressionItem> _league;
  Ref<Button> _ruleButton;
  FIELDS_AND(GameScreen::Window, _list, _league, _ruleButton)
};
