// The match's clock, with what happens at its ticks, and the panel that waits for the start.
#include "app/menu_flags.h"
#include "app/scenes.h"
#include "app/session.h"
#include "app/sound/sound.h"
#include "battle/audio/battle_audio.h"
#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/match.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "engine/canvas/canvas.h"
#include "events/championship/championship_manager.h"
#include "match/deck/skill_panel.h"
#include "match/hud/ammo/ammo_selector.h"
#include "match/hud/bars/local_life_bar.h"
#include "match/hud/game_hud.h"
#include "match/hud/status/game_time_panel.h"
#include "match/hud/status/waiting_panel.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"

namespace {

constexpr int kOutroSeconds = 12, kAlertSeconds = 10, kHistoryInterval = 30;
// For how many seconds deck and ammunition open by themselves, so that the player can see what he
// has.
constexpr float kGlanceAtStart = 1.5f, kGlanceAfterLoading = 3;

// ChangingScene is asked only if App is valid; a change of scene counts as loading too.
bool IsLoading() { return App::IsLoading() || (App::IsValid() && App::ChangingScene()); }

}  // namespace

void GameHud::ShowGameTime() { _gameTimePanel->Show(true); }
void GameHud::ShowGameTimeOnly() { _gameTimePanel->Show(false); }
void GameHud::HideGameTime() { _gameTimePanel->SetActive(false); }
void GameHud::SetPing(int milliseconds) { _networkPanel->SetPing(milliseconds); }

void GameHud::UpdateGameTime(int secondsLeft) {
  if (!_gameRules) return;
  // The clock counts the wait as well: with a match of 300 seconds, 305 left means 5 to the start,
  // and 300 means that it runs.
  const int secondsToStart = secondsLeft - _gameRules->TimeSeconds();
  secondsToStart > 0 ? ShowWaitingPhase(secondsToStart) : ShowRunningPhase();

  _currentMatchTime = secondsLeft;
  _gameTimePanel->ShowTime(secondsLeft);
  // Testing for at most 12, not exactly 12, starts the music even if the clock skips that second;
  // the flag keeps later ticks from starting it again.
  if (secondsLeft <= kOutroSeconds && !std::exchange(_playedEndSong, true) && App::IsValid())
    App::PlayBattleOutroMusic();
  if (secondsLeft <= kAlertSeconds) {
    _gameTimePanel->ShowAlert(secondsLeft);
    // Only the sound gives way to the tank switch; the alert is shown regardless.
    if (!IsTankSwitchingShown()) Audio().PlayCountdownTime();
  }
  ReportHistory(secondsLeft);
  ShowClockTips(secondsLeft);
}

void GameHud::ShowWaitingPhase(int secondsToStart) {
  _hudPanel->SetActive(false);
  _localLifeBar->SetActive(false);
  _waitingOnPlayersPanel->SetActive(true);
  _waitingPanelLayer->SetEnabled(true);
  // Scale 0 hides the panel without touching its active state, which
  // SetupBountyWarDoubleBattleInfo sets on its own.
  _bountyWarDoubleBattlePanel->SetLocalScale(Vector3(0));
  ShowStartTankChoice(true);
  _techContent->SetActive(false);
  _waitingOnPlayersPanel->ShowStartsIn(secondsToStart);
  if (!IsLoading()) Audio().PlayCountdownTime();
}

void GameHud::ShowRunningPhase() {
  if (!_hudPanel->ActiveSelf()) {
    _hudPanel->SetActive(true);
    _localLifeBar->SetActive(true);
  }
  _waitingOnPlayersPanel->SetActive(false);
  _waitingPanelLayer->SetEnabled(false);
  _bountyWarDoubleBattlePanel->SetLocalScale(Vector3(1));
  // The part above runs at each tick of the running match, the part below only at the first, so
  // this glance at deck and ammunition comes once.
  if (std::exchange(_selectTankPanelInitializedCompleted, true)) return;
  // Spectators leave here, before the deck, the ammunition and the tutorial are touched.
  if (Session().SpectatorMode) return SpectateGame();

  ShowStartTankChoice(false);
  _techContent->SetActive(App::UserProfile().Stats().Battles != 0);
  if (!Session().OfflineMode()) AutoOpenDeck(kGlanceAtStart);
  if (_ammoSelector->ActiveSelf()) _ammoSelector->OpenSelector(kGlanceAtStart);
  InitAmmoTutorial();
}

void GameHud::ReportHistory(int secondsLeft) {
  // A match of 300 seconds doesn't report at 300, its start, but does at 270, 240 and so on.
  // _gameRules needs no check here, as UpdateGameTime has made it.
  if (secondsLeft % kHistoryInterval != 0 || secondsLeft == _gameRules->TimeSeconds()) return;
  // The second is stored before the player is checked, so another update for the same second
  // reports nothing, even if a player has appeared by then.
  if (std::exchange(_lastHistoryTimeSent, secondsLeft) == secondsLeft || !_localPlayer) return;
  Analytics::MatchHistory(HaveTeam(), CurrentTime() / kHistoryInterval);
}

Routine GameHud::AwaitLoadingBar() {
  while (IsLoading()) co_await NextFrame{};
  // By now loading is over, so the seconds of the glance aren't spent behind the loading screen.
  OnLoadingBarCompleted();
}

void GameHud::OnLoadingBarCompleted() {
  const User::LocalProfile& player = App::UserProfile();
  if (player.Stats().Battles > 0 && App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4))
    AutoOpenDeck(kGlanceAfterLoading);
  if (_ammoSelector->IsActiveAndEnabled() && player.AmmoTutorialDone())
    _ammoSelector->AutoOpen(kGlanceAfterLoading);
}

void GameHud::SetUpWaitingPanel(const Def<ModeData>& mode) {
  // Without a mode the panel stays as it is.
  if (mode) _waitingOnPlayersPanel->ShowMode(*mode);
}

void GameHud::SetUpWaitingPanel(const TournamentData& tournament) {
  _waitingOnPlayersPanel->ShowTournament(tournament);
}

void GameHud::SetUpWaitingPanel(const ChampionshipData&) { _waitingOnPlayersPanel->HideBanners(); }

void GameHud::SetUpWaitingPanel(const HandlerResponses::Clans::ClanWarResult* war) {
  _waitingOnPlayersPanel->ShowClanWar(war);
}

void GameHud::SetUpBountyWarWaitingPanel(const ChampionshipData* championship) {
  _waitingOnPlayersPanel->ShowBountyWar();
  const Def<PlayData>& play = Session().PlayData();
  // The waiting panel is set up already; only the title for the results needs both the
  // championship and the play data.
  if (!championship || !play) return;
  const int round = static_cast<int>(App::ChampionshipManager().BountyWarPlayerRound());
  TellResultsBountyWarRound(play->Mode()->Title() + _waitingOnPlayersPanel->BountyWarRound(round));
}

void GameHud::SetupBountyWarDoubleBattleInfo(bool isDouble) {
  _bountyWarDoubleBattlePanel->SetActive(isDouble);
  TellResultsDoubleBattle(isDouble);
}
