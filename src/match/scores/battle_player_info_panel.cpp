/*
 * Keeps a fixed set of rows for the compact scoreboard and fills them by index. The rows are made
 * once by init, after the session has its rules; DieUpdateRank then fills a row and HideSlot
 * empties it, and both ignore an index without a row. Opening the panel hides the winning display
 * of the scores window, and closing it brings that display back. WatchTheWar reveals a button that
 * raises WatchWanted and closes the panel.
 */
#include "match/scores/battle_player_info_panel.h"

#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "match/scores/battle_player_info.h"
#include "match/scores/bounce.h"
#include "match/scores/column_header.h"
#include "match/scores/loot_line.h"
#include "match/scores/place_text.h"
#include "match/scores/scores_window.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BattlePlayerInfoPanel);

namespace {

// The nickname is escaped before the grey tag is put around it, so tags typed by a player stay
// plain text while the one added here works.
std::string NameOf(const TankNetwork::BattleProfile& profile, bool eliminated) {
  const std::string name = Utils::WithoutBreaks(Utils::EscapeTags(profile.Nickname()));
  return eliminated ? fmt::format("<color=#a4a4a4>{}</color>", name) : name;
}

// A player without a clan gets an empty text, without brackets. Team battles leave the tag
// uncoloured; elsewhere it is gold, or a darker shade for an eliminated player.
std::string ClanOf(const TankNetwork::BattleProfile& profile, bool isTeams, bool eliminated) {
  if (profile.ClanName().empty()) return "";
  const std::string tag = "[" + Utils::WithoutBreaks(Utils::EscapeTags(profile.ClanName())) + "]";
  return isTeams ? tag
                 : fmt::format("<color=#{}>{}</color>", eliminated ? "85682b" : "efbb3f", tag);
}

}  // namespace

void BattlePlayerInfoPanel::Wire(Wiring& w) {
  StatusBoard::Wire(w);
  w.Click(_watchButton, [this] {
    WatchWanted.Raise();
    FinishedClosing();
  });
  w.StartsHidden(_watchButton);
}

void BattlePlayerInfoPanel::init() {
  const TankNetworkManager& session = Session();
  // Makes repeated calls harmless, such as the one in ShowPanel: existing rows are kept, and
  // without rules nothing is made yet.
  if (!_dielistItem.empty() || !session.GameRules()) return;
  const bool isBountyWar = session.IsBountyWarMode(), isIntegralWar = session.IsIntegralWarMode();
  for (int i = 0; i < (isBountyWar ? BOUNTY_WAR_NUM_PLAYERS : NUM_PLAYERS); ++i) {
    BattlePlayerInfo& row = Instantiate(*_rowTemplate, _rowContainer.Get());
    // Rows of a bounty war stay hidden until DieUpdateRank fills them; in other modes the empty
    // rows show from the start.
    row.SetActive(!isBountyWar);
    row.SetEmpty();
    row.ShowColumns(session.CountsScores(), isIntegralWar);
    _dielistItem.push_back(&row);
  }
  // Needs the rows made above, since the position is taken from one of them.
  _empty->SetSiblingIndex(
      _dielistItem[ScoresWindow::NUM_TEAM_PLAYERS - 1]->Object().SiblingIndex());
  _empty->SetActive(session.IsTeams());
  _PlayerLootCollected->SetActive(!isIntegralWar && !isBountyWar);
  _header->ShowMode();
}

void BattlePlayerInfoPanel::SetRankShow(bool rank, bool trophy) {
  rankGo->SetActive(rank);
  _trophyObj->SetActive(trophy);
}

void BattlePlayerInfoPanel::ShowPanel(bool active) {
  init();
  // Calls the base version, because the winning display is set below to the opposite of the panel.
  StatusBoard::FinishedClosing();
  ShowBody(active);
  ShowWinningDisplay(!active);
}

void BattlePlayerInfoPanel::Open() {
  StatusBoard::Open();
  ShowWinningDisplay(false);
}

void BattlePlayerInfoPanel::FinishedClosing() {
  StatusBoard::FinishedClosing();
  ShowWinningDisplay(true);
}

void BattlePlayerInfoPanel::WatchTheWar() {
  WatchWanted.Raise();
  SetActive(true);
  // The visible button marks that the panel has already been opened once, so later calls don't
  // force it open again.
  if (_watchButton->ActiveSelf()) return;
  _watchButton->SetActive(true);
  Open();
}

void BattlePlayerInfoPanel::ShowWinningDisplay(bool show) {
  if (_scoresWindow) _scoresWindow->SetOpenBountyWarWinningDisplay(show);
}

void BattlePlayerInfoPanel::DieUpdateRank(size_t index, int rank, const ScorePlayerData& data,
                                          const ScorePlayerData& localData, bool isTimeOut) {
  if (index >= _dielistItem.size()) return;
  const bool isTeams = Session().IsTeams();
  // Death alone is not enough: the tank must also have no respawn left, and the mode must be last
  // man standing. A player without a tank doesn't count as eliminated.
  const bool eliminated = Session().IsMode(GameMode::LastManStanding) && data.tank &&
                          data.tank->DontRespawn() && data.tank->IsDead();
  _dielistItem[index]->SetActive(true);
  // Once `isTimeOut` is set, no row is marked for revenge.
  _dielistItem[index]->SetPlayerInformation(
      data, NameOf(*data.profile, eliminated), ClanOf(*data.profile, isTeams, eliminated),
      {.rank = rank,
       .isRevenge = !isTimeOut && data.HasKilled(localData),
       .isTeam = isTeams,
       .localTeam = isTeams && data.team == localData.team,
       .notRevenge = eliminated,
       .isIntegral = data.tank && data.tank->PossessIntegralBooster()});
  if (data.localPlayer) BounceTo(*isPlayerRankText, PlaceText(rank));
}

void BattlePlayerInfoPanel::HideSlot(size_t index) {
  if (index >= _dielistItem.size()) return;
  _dielistItem[index]->SetEmpty();
  // A bounty war has more places than most of its battles have players.
  if (Session().IsBountyWarMode()) _dielistItem[index]->SetActive(false);
}

void BattlePlayerInfoPanel::SetLootValues(int soft, int hard, int score, int gas) {
  _PlayerLootCollected->SetLootValues(soft, hard, score, gas);
}

void BattlePlayerInfoPanel::SetScoreBig(bool isBigger) {
  // The factor is about 0.788, so the list of a points war narrows from 760 to about 599, while
  // the board of a bounty war is scaled as a whole.
  constexpr float kWidth = 760, kSmall = 1121.f / 1422;
  // A points war returns here with its scale and background untouched.
  if (Session().IsIntegralWarMode())
    return _board->GetOrAddComponent<LayoutElement>().SetPreferredWidth(isBigger ? kWidth
                                                                                 : kWidth * kSmall);
  _bountyWarInDeadthScorePanelBg->SetActive(!isBigger);
  _board->SetLocalScale(
      Vector3(isBigger ? 1 : kSmall));  // Its twelve rows would need all the room.
}
