/*
 * Turns the scores of a battle into places, rows and counters. UpdateScores is the main path: it
 * has Init build the rows, matches the scores to stored records, assigns places, updates the
 * player's own counters, draws the rows if the board is open, and feeds the compact panel either
 * way. _places and _listItem run in parallel, so an index means the same line in both. The record
 * pointers lead into _data, a std::map whose elements stay put when others are added; only a
 * spectator's _localData points elsewhere.
 */
#include "match/scores/scores_window.h"

#include "battle/battle_host.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/bounty_war/bounty_war_winning_display.h"
#include "match/scores/battle_player_info_panel.h"
#include "match/scores/battle_status_player_info.h"
#include "match/scores/bounce.h"
#include "match/scores/column_header.h"
#include "match/scores/loot_line.h"
#include "match/scores/score_window_bottom_panel_controller.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ScoresWindow);

void ScoresWindow::Wire(Wiring& w) {
  StatusBoard::Wire(w);
  w.Click(_closeButton, &ScoresWindow::Close);
  w.Click(_closebgButton, &ScoresWindow::Close);
  // The close button waits for the end of the entrance, and stays away if closing has already been
  // requested or a respawn is offered.
  w.AnimationEnd("Enter", [this] { ShowCloseButton(!ShouldClose() && !IsRespawn()); });
  w.StartsHidden(skilledGo, _bountyWarWinningDisplay);
}

ScoreWindowBottomPanelController& ScoresWindow::BottomPanel() const {
  return *_scoreWindowBottomPanelController;
}

bool ScoresWindow::IsRespawn() const { return BottomPanel().IsRespawn(); }

void ScoresWindow::Init() {
  const TankNetworkManager& session = Session();
  // Existing rows mean that the work is done. Without rules the mode isn't known, so a later call
  // tries again; UpdateScores makes one each time.
  if (!_listItem.empty() || !session.GameRules()) return;
  _isTeams = session.IsTeams();
  _isBountyWar = session.IsBountyWarMode();
  _isIntegralWar = session.IsIntegralWarMode();
  if (session.IsMode(GameMode::LastManStanding) && session.ChampionshipEntry)
    _rankScores = BattleHost::Current().RankScores(*session.ChampionshipEntry);

  _places.resize(_isBountyWar ? NUM_BOUNTY_WAR_PLAYERS : NUM_PLAYERS);
  while (_listItem.size() < _places.size()) {
    BattleStatusPlayerInfo& row =
        Instantiate(_isBountyWar ? *_bountyWarScoreCellTemplate : *_scoreCellTemplate,
                    _scoreCellContainer.Get());
    row.SetActive(true);
    row.SetEmpty();
    _listItem.push_back(&row);
  }
  // The bar is placed by the fourth row, index 3, where the first team's half ends.
  _battleStatusTeamDivisionBar->SetSiblingIndex(
      _listItem[NUM_TEAM_PLAYERS - 1]->Object().SiblingIndex());
  _battleStatusTeamDivisionBar->SetActive(_isTeams);
  _teamNumbers->SetActive(_isTeams);
  _header->ShowMode();
  // The winning display gives way to an open compact panel; without such a panel it may show at
  // once.
  SetOpenBountyWarWinningDisplay(!_battleInfoPanel || !_battleInfoPanel->IsOpen());
}

void ScoresWindow::UpdateScores(std::span<const TankNetwork::PlayerScore> scores) {
  Init();
  // The list is rebuilt in the order of the message, which AssignPlaces takes as the ranking.
  _allScores.clear();
  for (const TankNetwork::PlayerScore& score : scores) {
    ScorePlayerData* data = GetData(score.playerId);
    if (!data) continue;
    data->score = score;
    _allScores.push_back(data);
  }
  // This comes after the loop because GetData may have set _localData to the record of an own
  // tank.
  if (Session().SpectatorMode) _localData = &_spectator;
  // Places need the own team and the counters the own score, so without a record nothing is drawn
  // yet, though the scores are already stored.
  if (!_localData) return;
  AssignPlaces();
  ShowOwnCounters();
  if (IsOpen()) UpdateView();
  DiepdateView();
}

ScorePlayerData* ScoresWindow::GetData(int16_t id) {
  TankController* tank = Session().TankControllerFromId(id);
  // A player whose tank is gone keeps his record. The map is asked with contains first, because
  // the index operator would create an entry for an unknown id.
  if (!tank || !tank->UserProfile()) return _data.contains(id) ? &_data[id] : nullptr;
  // The tank is new if the player has rejoined, or if another player has got his number.
  ScorePlayerData& data = _data[id];
  // Assigning a fresh record also clears the score, the last seen rank and the arrow.
  if (data.tank.Get() != tank) data = {id, tank->Team(), tank->UserProfile(), tank};
  data.localPlayer = tank->IsOwnTank();
  if (data.localPlayer) _localData = &data;
  return &data;
}

void ScoresWindow::AssignPlaces() {
  std::ranges::fill(_places, Place());
  const size_t room = _isTeams ? NUM_TEAM_PLAYERS : _places.size();
  size_t seated[2] = {};
  for (ScorePlayerData* player : _allScores) {
    const size_t side = _isTeams && player->team != _localData->team;
    // A full side drops its surplus players, so no index can run into the other half or past the
    // end.
    if (seated[side] == room) continue;
    const size_t position = seated[side]++;
    // With teams, the own side has indices 0 to 3 and the other 4 to 7: the second enemy in the
    // list lands at 1 * 4 + 1 = 5 with rank 2. Without teams the side is 0 for everyone and the
    // index is the position.
    _places[side * room + position] = {player, static_cast<int>(position) + 1};
  }
}

void ScoresWindow::ShowOwnCounters() {
  const TankNetwork::PlayerScore& own = _localData->score;
  BounceTo(*_killText, std::to_string(own.kills));
  BounceTo(*_dieText, std::to_string(own.deaths));
  BounceTo(*_scoreText, std::to_string(own.score));
  for (const ScorePlayerData* player : _allScores) {
    // Once time is up, the killer's name no longer changes. A spectator's record has no tank, so
    // nobody counts as his killer.
    if (_timedOut || !player->HasKilled(*_localData)) continue;
    skilledName->SetText(Utils::EscapeTags(player->profile->Nickname()));
    skilledGo->SetActive(true);
  }
}

void ScoresWindow::UpdateView() {
  for (size_t i = 0; i < _places.size(); ++i) {
    // A bounty war has more places than most of its battles have players.
    _listItem[i]->SetActive(_places[i].player || !_isBountyWar);
    // In modes other than a bounty war, an empty place stays visible as a row of dashes.
    _places[i].player ? UpdateRank(i, _places[i].rank, *_places[i].player)
                      : _listItem[i]->SetEmpty();
  }
}

void ScoresWindow::UpdateRank(size_t index, int rank, ScorePlayerData& data) {
  BattleStatusPlayerInfo& row = *_listItem[index];
  row.Show(data, {.rank = rank,
                  .isAlly = data.localPlayer || (_isTeams && data.team == _localData->team),
                  .isRevenge = !_timedOut && data.HasKilled(*_localData),
                  .isDimmed = !_timedOut && data.tank && data.tank->IsDead(),
                  .isTeams = _isTeams,
                  .isBountyWar = _isBountyWar,
                  .isIntegralWar = _isIntegralWar});
  // These scores belong to the place, not to the player. The list is empty unless Init found a
  // championship entry in last man standing.
  if (index < _rankScores.size()) row.ShowRankScore(_rankScores[index]);

  const GameTime now = Time::Now();
  // A last rank of -1 marks a player who hasn't been drawn yet, so his first place raises no
  // arrow. Going from 5 to 3 counts as climbing and keeps the arrow for _arrowDeltaActive. The
  // comparison is with the rank last drawn, so a change made while the board was closed shows when
  // it opens.
  if (data.lastSeenRank >= 0 && rank != data.lastSeenRank) {
    data.climbed = rank < data.lastSeenRank;
    data.arrowUntil = now + _arrowDeltaActive;
  }
  data.lastSeenRank = rank;
  row.PointArrow(data.climbed);
  row.ShowArrow(now <= data.arrowUntil);
}

void ScoresWindow::DiepdateView() {
  if (_bountyWarWinningDisplay->ActiveSelf()) _bountyWarWinningDisplay->UpdateScores(_allScores);
  if (!_battleInfoPanel) return;
  for (size_t i = 0; i < _places.size(); ++i) {
    // A seated player implies that _localData is set, since UpdateScores assigns places only then.
    if (const auto [player, rank] = _places[i]; player)
      _battleInfoPanel->DieUpdateRank(i, rank, *player, *_localData, _timedOut);
    else
      _battleInfoPanel->HideSlot(i);
  }
}

void ScoresWindow::SetTimedOut(bool timedOut) {
  // The flag is set first because both updates read it, for instance to drop the marks for revenge
  // and dead tanks.
  _timedOut = timedOut;
  UpdateView();
  DiepdateView();
}

void ScoresWindow::UpdateTeamsScore(int allies, int enemies) {
  _battleStatusBlueTeamNumbers->SetText(std::to_string(allies));
  _battleStatusRedTeamNumbers->SetText(std::to_string(enemies));
}

void ScoresWindow::SetLootValues(int soft, int hard, int score, int gas) {
  BottomPanel().Loot().SetLootValues(soft, hard, score, gas);
  if (_battleInfoPanel) _battleInfoPanel->SetLootValues(soft, hard, score, gas);
}

void ScoresWindow::Refresh() { BottomPanel().Refresh(); }

void ScoresWindow::Open() {
  StatusBoard::Open();
  // Score updates skip the rows of a closed board, so they are brought up to date here.
  UpdateView();
}

void ScoresWindow::RefreshPlayerInfo() {
  // Open withdraws any earlier request to close, so Close has to come second.
  Open();
  Close();
}

void ScoresWindow::FinishedClosing() {
  StatusBoard::FinishedClosing();
  // The next opening is then a plain one with a close button, unless a respawn is set up again.
  SetRespawnVisualConfig(false);
  for (const Ref<BattleStatusPlayerInfo>& row : _listItem) row->ShowArrow(false);
}

void ScoresWindow::SetRespawnVisualConfig(bool isRespawn) {
  BottomPanel().SetRespawnVisualConfig(isRespawn);
  ShowCloseButton(!isRespawn);
}

void ScoresWindow::SetSpectateWindowConfig() {
  BottomPanel().SetSpectateWindowConfig();
  _closeButton->SetActive(false);
}

void ScoresWindow::ShowCloseButton(bool show) {
  _closeButton->SetActive(show);
  _closebgButton->SetInteractable(show);
}

void ScoresWindow::SetOpenBountyWarWinningDisplay(bool isOpen) {
  _bountyWarWinningDisplay->SetActive(isOpen && _isBountyWar);
}
