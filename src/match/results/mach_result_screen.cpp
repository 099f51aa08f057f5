/*
 * Presents the outcome of a match with a row for each player listed, and leads on when the player
 * continues. Show builds the rows, settles the outcome and triggers one of three entrance
 * animations, whose end brings the chest. The rows are kept in one list, so that both kinds enter
 * and leave in the same way. Continue triggers the closing animation, and ExitTask clears the
 * rows, hides the screen and raises Continued for whoever shows the next window.
 */
#include "match/results/mach_result_screen.h"

#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/tutorial.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "match/results/battle_chest_track.h"
#include "match/results/settlement_player_item.h"
#include "match/scores/battle_player_info_panel.h"
#include "match/scores/battle_status_player_info.h"
#include "match/scores/column_header.h"
#include "match/scores/scores_window.h"
#include "ui/garage_audio.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MachResultScreen);

namespace {

// Ten rows take half a second to enter or leave.
constexpr float kRowInterval = 0.05f;

}  // namespace

void MachResultScreen::Wire(Wiring& w) {
  w.Click(_continueButton, &MachResultScreen::Continue);
  // These names must match the triggers in ShowOutcome. A draw has no entrance of its own and uses
  // Personal, so the chest follows there too.
  for (const char* entrance : {"Win", "Lose", "Personal"})
    w.AnimationEnd(entrance, &MachResultScreen::ShowChestAnim);
  w.AnimationEnd("Close", &MachResultScreen::OnExit);
  w.StartsHidden(_celebration, _loseMessage, _placeMessage);
}

void MachResultScreen::SetModeTitle(std::string title) { _modeTitle->SetText(std::move(title)); }

// A bounty war is listed as a scoreboard even when it has teams, but its verdict still goes by the
// teams' scores.
void MachResultScreen::Show(int allies, int enemies, bool isTeams, bool isBontyWar) {
  const TankNetworkManager& session = Session();
  const bool inTeams = isTeams && !isBontyWar;
  _teamFight->SetActive(inTeams);
  _personalContent->SetActive(!inTeams);
  _personalTop->ShowMode();
  // The rows come before the outcome, because CopyScoreboard finds the player's place that
  // ShowOutcome puts in the message.
  inTeams ? ListTeams(allies, enemies) : CopyScoreboard(isBontyWar);
  // The rows are set to wait before the screen is switched on, and PlayerAnim then brings them in
  // one by one.
  for (const Ref<PlayerRow>& row : _players) row->WaitForEntrance();

  _shown = true;
  SetActive(true);
  Analytics::FirstBattleSettlementPopNewTutorial();
  ShowOutcome(allies, enemies, isTeams);
  // The delay depends on the outcome, so this must follow ShowOutcome.
  Start(PlayerAnim(_endType == EndType::Lose ? 2.3f : 2.5f));
  const bool earnsChests = !session.IsPveMode() && !session.IsIntegralWarMode() && !isBontyWar;
  _chestObj->SetActive(earnsChests && !session.SpectatorMode);
  _chestObj->SetUpBattleChest();
}

// Copies the scoreboard's rows in their order there, leaving out those with rank 0.
void MachResultScreen::CopyScoreboard(bool isBountyWar) {
  constexpr size_t kPlacesWithChest = 3;
  const bool isIntegralWar = Session().IsIntegralWarMode();
  const bool chests = !isBountyWar && !isIntegralWar && !Session().IsPveMode();
  for (const Ref<BattleStatusPlayerInfo>& source : _scoresBoard->StatusItems()) {
    if (source->Rank() == 0) continue;
    BattleStatusPlayerInfo& row = Instantiate(*source, _resultBoard.Get());
    if (row.IsPlayer()) _postion = row.Rank();
    // Chests go to the first three rows copied, by the length of the list so far and not by rank.
    // This relies on the list being empty at the start and on the scoreboard's order. The second
    // award goes by rank 1.
    row.ShowAwards(chests && _players.size() < kPlacesWithChest, !isBountyWar && row.Rank() == 1);
    row.SetRankBounsActive(row.Rank());
    if (isIntegralWar) row.SetMachResultInfo();
    _players.push_back(&row);
  }
}

// The side follows from the slot: the first NUM_TEAM_PLAYERS slots are allies, the rest enemies.
// Empty slots are skipped but still counted, so a gap among the allies doesn't move an enemy over.
// In a draw neither side has won, and in a team match no row is marked as a winner's.
void MachResultScreen::ListTeams(int allies, int enemies) {
  const auto& sources = _battlePlayerInfoPanel->DielistItem();
  for (size_t i = 0; i < sources.size(); ++i) {
    if (!sources[i]->PlayerInfo()) continue;
    const bool isAlly = i < ScoresWindow::NUM_TEAM_PLAYERS;
    const bool won = isAlly ? allies > enemies : enemies > allies;
    SettlementPlayerItem& row =
        Instantiate(*_teamPlayItem, (isAlly ? _weTransform : _personalTransform).Get());
    row.SetActive(true);
    row.Setup(*sources[i]->PlayerInfo(), won && !Session().IsTeamMatchMode());
    _players.push_back(&row);
  }
  _alliesTop->ShowMode();
  _enemiesTop->ShowMode();
  _alliesTop->SetTint(ui::Theme::kBlue);
  _enemiesTop->SetTint(ui::Theme::kRed);
  _alliesScore->SetText(std::to_string(allies));
  _enemiesScore->SetText(std::to_string(enemies));
}

// Without teams the outcome is Personal, whatever the scores. With teams, 3 to 2 is a win, 2 to 3
// a loss and 2 to 2 a draw. For a spectator only the wording changes; the labels and the animation
// still follow the scores.
void MachResultScreen::ShowOutcome(int allies, int enemies, bool isTeams) {
  using enum EndType;
  _endType = !isTeams ? Personal : allies > enemies ? Win : allies < enemies ? Lose : Draw;
  const LocalizationKey& verdict = _endType == Win    ? _victoryString
                                   : _endType == Lose ? _loseString
                                                      : _drawString;
  // A spectator has neither a place nor a side.
  const std::string message = Session().SpectatorMode
                                  ? LocalizationKey("search.battleOver").GetLocalized()
                              : isTeams ? verdict.GetLocalized()
                                        : LocalizationKey("result.place").GetLocalized(_postion);
  // All the labels get the same text, and the outcome decides which are seen. A personal result
  // shows two of them, the final message and the place.
  for (const Ref<Text>& label : {_finalMessage, _loseMessage, _placeMessage})
    label->SetText(message);
  _finalMessage->SetActive(_endType != Lose);
  _loseMessage->SetActive(_endType == Lose);
  _placeMessage->SetActive(_endType == Personal);
  GetComponent<Animator>()->SetTrigger(_endType == Win    ? "Win"
                                       : _endType == Lose ? "Lose"
                                                          : "Personal");
  // Celebrates is asked after the outcome has been stored above.
  _celebration->SetActive(Celebrates());
}

Routine MachResultScreen::PlayerAnim(float time) {
  co_await Seconds{time};
  ui::Sounds().PlayOpenSideBar();
  for (const Ref<PlayerRow>& row : _players) {
    row->Enter();
    co_await Seconds{kRowInterval};
  }
}

void MachResultScreen::ShowChestAnim() { _chestObj->ShowChestAnim(HasChest); }

void MachResultScreen::Continue() {
  // A second tap must not trigger the closing animation again.
  if (std::exchange(_exiting, true)) return;
  ui::Sounds().PlayTabsAndJoinButtons();
  GetComponent<Animator>()->SetTrigger("Close");
}

Routine MachResultScreen::ExitTask() {
  for (const Ref<PlayerRow>& row : _players) {
    row->Leave();
    co_await Seconds{kRowInterval};
  }
  // The screen is switched off before Continued is raised, so that the next window doesn't open
  // over it.
  SetActive(false);
  Continued.Raise();
}

// Being disabled counts as closing only after Show has run, and is reported once for each showing.
void MachResultScreen::OnDisabled() {
  if (!std::exchange(_shown, false)) return;
  Analytics::FinishFirstBattleClickGoOnButton();
  Analytics::FinishRecordPopClose();
}
