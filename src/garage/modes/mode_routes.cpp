// Where a tap on a mode's card leads.
#include "app/services.h"
#include "app/session.h"
#include "data/modes/mode_data.h"
#include "data/modes/playing_modes.h"
#include "events/bounty_war/bounty_war_registration_window.h"
#include "events/championship/championship_manager.h"
#include "events/pve/commander_mode_select_window.h"
#include "garage/level_select/level_list_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "metagame/records/parties/friendly_party.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/leave_group.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/lobby/team_lobby_window.h"
#include "social/teams/rankings/team_rankings_popup.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

namespace {

using PlayingModePtr = std::shared_ptr<PlayingMode>;

// The screen is asked for before its controller is handed out, so a caller picks its page on the
// level selection and not on the screen it came from.
LevelSelectController& ShowLevelSelection() {
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  return *ui::Get<LevelSelectController>();
}

void GoToBattle(const PlayingModePtr& mode) {
  // The mode comes from the entry's `PlayingMode()`, and the next line dereferences it, so a null
  // ends the tap here without a change of screen.
  if (!mode) return;
  if (mode->ModeData->GameMode() != TankNetwork::GameMode::PVEBattle)
    return ui::Get<LevelSelectController>()->OpenSingle(mode);
  ui::Sounds().PlayBottomBarButtons();
  // The window gets its mode before the screen is shown, so it never opens on the mode of an
  // earlier tap.
  ui::Get<CommanderModeSelectWindow>()->Setup(mode);
  App::ScreenManager()->ShowScreen(Screens::CommanderModeSelectScreen);
}

// Only a player without a party has the tapped mode preselected in the level list. One who is in a
// party goes straight to the squads, and the list keeps what it had.
void GoToSquad(const PlayingModePtr& mode) {
  if (!App::UserProfile().HasParty())
    ui::Get<LevelSelectController>()->LevelListWindow().OpenSetSelected(mode);
  LevelSelectController::OpenSquads();
}

void GoToTournament(const PlayingModePtr&) { ShowLevelSelection().TournamentSelected(); }

void GoToChampionship(const PlayingModePtr&) {
  App::RefreshChampionshipTemp();
  ShowLevelSelection().ChampionshipSelected();
}

void GoToBountyWar(const PlayingModePtr&) {
  ui::Sounds().PlayTabsAndJoinButtons();
  BountyWarRegistrationWindow::Open();
}

void GoToIntegralWar(const PlayingModePtr& mode) {
  LevelSelectController& levels = ShowLevelSelection();
  levels.LevelListWindow().OpenSetSelected(mode);
  levels.IntegralWarSelected();
}

void GoToTeamMatchMode(const PlayingModePtr&) {
  if (App::UserProfile().HasTeam()) return ShowLevelSelection().TeamSelected();
  ui::Sounds().PlayTabsAndJoinButtons();
  App::ScreenManager()->ShowScreen(Screens::TeamLobbyScreen);
}

// The two flags name the groups that `OnSelect` asks the player to leave before `go` runs. Squad
// modes keep the party and the team match keeps the team, because those battles are played with
// them.
struct ModeRoute {
  ModeCardType type;
  bool leavesParty, leavesTeam;
  void (*go)(const PlayingModePtr&);
};

// The look-up takes the first row of a type, so each type needs just one. A card whose type has no
// row does nothing when it is tapped.
constexpr ModeRoute kModeRoutes[] = {
    {ModeCardType::FreeForAll, true, true, GoToBattle},
    {ModeCardType::TeamDeathmacth_Individual, true, true, GoToBattle},
    {ModeCardType::Conquest_Individual, true, true, GoToBattle},
    {ModeCardType::PVEBattle, true, true, GoToBattle},
    {ModeCardType::TeamDeathmacth_Squad, false, true, GoToSquad},
    {ModeCardType::Conquest_Squad, false, true, GoToSquad},
    {ModeCardType::Challenge, true, true, GoToTournament},
    {ModeCardType::Championship, true, true, GoToChampionship},
    {ModeCardType::ChampionshipBattleRoyale, true, true, GoToChampionship},
    {ModeCardType::TeamMacth, true, false, GoToTeamMatchMode},
    {ModeCardType::BountyWar, true, true, GoToBountyWar},
    {ModeCardType::IntegralWar, true, true, GoToIntegralWar},
};

}  // namespace

void ModeSelectWindow::OnSelect(const ModeEntry& entry) {
  const auto route = std::ranges::find(kModeRoutes, entry.ModeType, &ModeRoute::type);
  if (route == std::end(kModeRoutes)) return;
  // The action holds copies of the target and the mode, not references to `route` or `entry`, so
  // it can still run after this method has returned.
  const auto go = [target = route->go, mode = entry.PlayingMode()] { target(mode); };
  const bool askedForParty = route->leavesParty && App::AskToLeaveParty(go);
  const bool askedForTeam = route->leavesTeam && App::AskToLeaveTeam(go);
  // If a question was put, it has been given the action. Running it here too would change the
  // screen without waiting for the player.
  if (!askedForParty && !askedForTeam) go();
}

// `GoToChampionship` ignores its argument, so null can stand for the mode that no card supplies
// here.
void ModeSelectWindow::OpenChampionship() {
  if (!App::AskToLeaveParty([] { GoToChampionship(nullptr); })) GoToChampionship(nullptr);
}

void ModeSelectWindow::OpenRankingsPopup() {
  _awaitsRankings = true;
  ui::Get<TeamRankingsPopup>()->HasEntered = false;
  TeamLobbyController& lobby = App::Get<TeamLobbyController>();
  // The handler is bound before the request goes out, so an answer cannot come too early to be
  // heard.
  lobby.RefreshModeWindow.Bind(this, &ModeSelectWindow::OpenRankingsPopupAction);
  lobby.GetTeamWeekRanks();
}

void ModeSelectWindow::OpenRankingsPopupAction() {
  // The flag is cleared even if the window is no longer active, so one request opens the popup at
  // most once and later refreshes of the lobby are ignored.
  if (!std::exchange(_awaitsRankings, false) || !Active()) return;
  App::ScreenManager()->AppendWindow(ui::Get<TeamRankingsPopup>());
}
