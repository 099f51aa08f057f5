#pragma once

#include <map>
#include <span>
#include <vector>

#include "match/scores/score_player_data.h"
#include "match/scores/status_board.h"

class BattlePlayerInfoPanel;
class BattleStatusPlayerInfo;
class BountyWarWinningDisplay;
class ColumnHeader;
class ScoreWindowBottomPanelController;

// The scoreboard. It keeps the record of every player seen, draws its rows while it is open and at
// the end, and feeds the compact board. The player's own counters show all the time.
class ScoresWindow final : public StatusBoard {
 public:
  using ScorePlayerData = ::ScorePlayerData;
  static constexpr int NUM_PLAYERS = 8, NUM_TEAM_PLAYERS = 4, NUM_BOUNTY_WAR_PLAYERS = 12;

  const std::vector<Ref<BattleStatusPlayerInfo>>& StatusItems() const { return _listItem; }
  ScoreWindowBottomPanelController& BottomPanel() const;
  bool IsRespawn() const;
  bool TimedOut() const { return _timedOut; }
  // Fills the rows even if the window is closed, since the results copy them.
  void SetTimedOut(bool timedOut);

  // Once, as soon as the session has rules.
  void Init();
  // Best first. Those whose tank this client has never seen are left out.
  void UpdateScores(std::span<const TankNetwork::PlayerScore> scores);
  void UpdateTeamsScore(int allies, int enemies);
  void SetLootValues(int soft, int hard, int score, int gas);
  void Refresh();

  void Open() override;
  // Opens the scoreboard for its shortest time.
  void RefreshPlayerInfo();
  void FinishedClosing() override;
  void SetRespawnVisualConfig(bool isRespawn);
  void SetSpectateWindowConfig();
  void ShowCloseButton(bool show);
  void SetOpenBountyWarWinningDisplay(bool isOpen);

 private:
  void Wire(Wiring& w) override;
  ScorePlayerData* GetData(int16_t id);
  void AssignPlaces();
  void ShowOwnCounters();
  void UpdateView();
  void UpdateRank(size_t index, int rank, ScorePlayerData& data);
  void DiepdateView();

  struct Place {
    ScorePlayerData* player = nullptr;  // Null for an empty row.
    int rank = 0;
  };

  std::map<int16_t, ScorePlayerData> _data;
  std::vector<ScorePlayerData*> _allScores;
  ScorePlayerData* _localData = nullptr;
  // Stands in for the player's own record if he is a spectator. He sees the board as a member of
  // the first team.
  ScorePlayerData _spectator{-1, GameTeam::A};
  // One of each for a row. With teams, the player's own has the first four.
  std::vector<Place> _places;
  std::vector<Ref<BattleStatusPlayerInfo>> _listItem;
  std::vector<int> _rankScores;
  bool _isTeams = false, _isBountyWar = false, _isIntegralWar = false, _timedOut = false;

  Template<BattleStatusPlayerInfo> _scoreCellTemplate, _bountyWarScoreCellTemplate;
  Ref<SceneObject> _scoreCellContainer, _battleStatusTeamDivisionBar, _teamNumbers, skilledGo;
  Ref<ColumnHeader> _header;
  Ref<Text> _battleStatusBlueTeamNumbers, _battleStatusRedTeamNumbers;
  Ref<Text> _killText, _dieText, _scoreText, skilledName;
  Ref<Button> _closeButton, _closebgButton;
  Ref<ScoreWindowBottomPanelController> _scoreWindowBottomPanelController;
  Ref<BountyWarWinningDisplay> _bountyWarWinningDisplay;
  Link<BattlePlayerInfoPanel> _battleInfoPanel;
  float _arrowDeltaActive = 3;
  FIELDS_AND(StatusBoard, _scoreCellTemplate, _bountyWarScoreCellTemplate, _scoreCellContainer,
             _battleStatusTeamDivisionBar, _teamNumbers, skilledGo, _header,
             _battleStatusBlueTeamNumbers, _battleStatusRedTeamNumbers, _killText, _dieText,
             _scoreText, skilledName, _closeButton, _closebgButton,
             _scoreWindowBottomPanelController, _bountyWarWinningDisplay, _battleInfoPanel,
             _arrowDeltaActive)
};
