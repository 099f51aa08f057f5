// The ways into a search, and the tutorial's gates before them.
#include "app/push_events.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/tutorial.h"
#include "core/analytics/quality_timers.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "garage/level_select/level_list_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "social/chat/battle_invites_message_controller.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screen_manager.h"

// The controller outlives the garage, because the way into a battle closes the garage.
LIVES_WITH_APPLICATION(StartBattleController);

// Besides the buttons, events of the session and the application lead into this controller, and
// their handlers stay bound across scene changes.
void StartBattleController::OnCreated() {
  Session().ConnectToServerResultEvent.Bind(this, &StartBattleController::ConnectToServerResult);
  App::ServerSyncDone().Bind(this, &StartBattleController::CheckNeedRetry);
  App::BattleStart().Bind(this, &StartBattleController::StartBattle);
  App::TeamStartBattle().Bind(this, &StartBattleController::TeamStartBattle);
  App::SyncBattleStart().Bind(this, &StartBattleController::StartSyncBattle);
  // The next battle may be an offline one, which starts without a search.
  App::MenusLoaded().Bind(this, [] { Session().SpectatorMode = false; });
}

// A start needs the menus and a screen manager, and must not cut into a battle that is being
// prepared or joined. Any other stage lets it pass.
bool StartBattleController::IsFree() const {
  return App::State() == App::AppState::Menus && App::ScreenManager() &&
         _stage != Stage::Preparing && _stage != Stage::Joining;
}

// Returns true if the onboarding battle has taken over, which happens until the first step of the
// reward tutorial has a date. Callers must then stop, or they would start something else on top of
// it.
bool StartBattleController::StartOnboarding() {
  if (App::GetTutorialsDate(TutorialType::TutorialRewards, 1)) return false;
  GameQualityAnalytics::StartGameLoading();
  App::GoToOnboardingBattle();
  return true;
}

void StartBattleController::StartTutorial() {
  if (IsFree()) StartOnboarding();
}

// Goes through the gates in order, and the first that applies wins: onboarding, the first offline
// battle, the offline free-for-all after one battle, the squads, and at last the choice of mode.
void StartBattleController::NextBattle() {
  if (App::State() != App::AppState::Menus) return;
  const User::LocalProfile& player = App::UserProfile();
  // StartOnboarding doesn't check by itself whether a battle is already being prepared, so IsFree
  // has to come first.
  if (IsFree() && StartOnboarding()) return;
  // A player without battles who has finished the tech tree tutorial isn't caught here and goes on
  // to the later gates.
  if (IsFree() && player.Stats().Battles == 0 && !player.TechTreeTutorialDone()) {
    GameQualityAnalytics::StartGameLoading();
    Analytics::FinishFirstBattleButtonClick();
    Analytics::TutorialPeriodClickBattle();
    return App::GoToOfflineBattle();
  }
  // This applies after exactly one battle, between two tutorial steps: the fourth of the chest
  // tutorial has a date and the first of the battlefield tutorial has none.
  if (App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4) && player.Stats().Battles == 1 &&
      !App::GetTutorialsDate(TutorialType::BattleField, 1)) {
    GameQualityAnalytics::StartGameLoading();
    return App::GoToOfflineFreeFoAllMode();
  }
  // Right after the squad's battle, the server has not told yet that the squad goes on.
  if (player.HasParty() || (_fightsInSquad && !App::BattleInvites().KnowsOwnSquad()))
    return LevelSelectController::OpenSquads();
  const Ref<ModeSelectWindow> modes = ui::Get<ModeSelectWindow>();
  // Free-for-all is stored as the chosen card before the selection screen comes up.
  modes->SetSaveModeIndex(modes->GetModeItemData(ModeCardType::FreeForAll));
  App::ScreenManager()->ShowScreen(Screens::SelectionMode);
}

// A shorter way than NextBattle: after onboarding, only the number of battles decides. With 0 the
// offline battle starts, and from 1 on the level selection opens, whether or not there is a squad.
void StartBattleController::Battle() {
  if (!IsFree() || StartOnboarding()) return;
  if (App::UserProfile().Stats().Battles != 0) return OpenLevelSelect();
  GameQualityAnalytics::StartGameLoading();
  App::GoToOfflineBattle();
}

void StartBattleController::OpenLevelSelect() {
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  ui::Get<LevelSelectController>()->Open();
}

void StartBattleController::OnFindMatch(std::shared_ptr<PlayingMode> data) {
  if (!IsFree() || StartOnboarding()) return;
  // The mode is copied into the task, not moved, because it is read again below.
  StartFindTask(FindSingleMatchTask(data));
  // The mark goes to the particular play if there is one, otherwise to the mode as a whole. A null
  // mode still starts a search but leaves no mark.
  if (data)
    LevelListWindow::SetMapPlayedKey(data->PlayData ? IdOf(data->PlayData) : IdOf(data->ModeData));
}

void StartBattleController::OnSpectatorMode(std::shared_ptr<PlayingMode> data) {
  FindMatchTask task = FindSingleMatchTask(std::move(data));
  // Spectating is an ordinary single search with this flag, which must be set before the task is
  // handed over.
  task.spectating = true;
  StartFindTask(std::move(task));
}

// Wraps the pair in a PlayingMode of its own, so a caller needs no entry from the list of playing
// modes.
void StartBattleController::FindMatch(const Def<ModeData>& mode, const Def<PlayData>& play) {
  StartFindTask(FindSingleMatchTask(std::make_shared<PlayingMode>(mode, play)));
}

// The searches from here on differ only in the task that they build; all of them go straight to
// StartFindTask, without the onboarding gate of OnFindMatch.
void StartBattleController::FindPartyMatchNow() { StartFindTask(FindPartyMatchTask()); }
void StartBattleController::FindTeamMatchNow() { StartFindTask(FindTeamMatchTask()); }
void StartBattleController::FindChampionshipMatchNow() {
  StartFindTask(FindChampionshipMatchTask());
}

void StartBattleController::FindTournamentMatchNow(UniqueId tournamentId) {
  StartFindTask(FindTournamentMatchTask(tournamentId));
}

// A bounty war is searched by the id of a championship, not by that of a tournament as above.
void StartBattleController::FindBountyWarMatchNow(UniqueId championshipId) {
  StartFindTask(FindBountyWarMatchTask(championshipId));
}
