// The ways out of a battle, and what analytics learns of one that is cut short.
#include "app/overlays.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/session/match/match_analytics.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/competition.h"
#include "core/analytics/events/tutorial.h"
#include "engine/base/enum_names.h"
#include "events/championship/championship_data.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/troop/troop_rules.h"
#include "match/hud/game_hud.h"
#include "match/results/handle_leave_game_message.h"
#include "match/scores/battle_player_info_panel.h"
#include "match/scores/scores_window.h"
#include "profile/local_profile.h"
#include "social/teams/team_hours.h"
#include "tutorial/tutorial_steps.h"
#include "ui/popups/popup.h"

using App::MenusScreen;

namespace {

bool Displayable(const TankNetworkManager::EntryPtr& entry) {
  return entry && entry->Displayable();
}

Analytics::MatchMoment MomentOf(const GameHud& hud, std::string source) {
  Analytics::MatchMoment moment{std::move(source), hud.Playing(), hud.CurrentTime()};
  if (const TankController* tank = hud.LocalPlayerTank()) moment.spectating = tank->Spectating;
  return moment;
}

}  // namespace

void GameHud::HandleEscapeButton() {
  if (!_playing || !App::GetTutorialsDate(TutorialType::TutorialRewards, 1)) return;
  if (IsChatOpen()) return ChatButtonPressed();
  if (IsGiveUpShown()) return DestroyGiveUp();
  if (IsSettingsShown()) return ShowSettings(false);
  if (_scoresWindow->IsOpen() && !_scoresWindow->IsRespawn()) return ToggleBattleStatus();
  if (_battlePlayerInfoPanel->IsOpen()) return ToggleNewBattleStatus();
  ShowEscapeGiveUp();
}

void GameHud::ClosePopup() {
  if (_battlePlayerInfoPanel->IsOpen()) ToggleNewBattleStatus();
  DestroyGiveUp();
  ShowSettings(false);
}

LocalizationKey GameHud::CostOfLeaving() const {
  if (IsMode(GameMode::TeamMatch)) return "leave.team";
  return IsMode(GameMode::IntegralWar) ? "leave.pointsWar" : HandleLeaveGameMessage::Cost();
}

void GameHud::PrepareGiveUpPopUp(std::string source) {
  DestroyGiveUp();
  _giveUpSource = std::move(source);
  _giveUp =
      &PopUp::Build().WithNoYes(LocalizationKey("leave.title"), CostOfLeaving(), [hud = Ref(this)] {
        if (hud) hud->GiveUp();
      });
  _giveUp->Destructive().Show();
}

bool GameHud::IsGiveUpShown() const { return _giveUp && _giveUp->ActiveSelf(); }

void GameHud::DestroyGiveUp() {
  if (!_giveUp) return;
  _giveUp->Hide();
  std::exchange(_giveUp, nullptr)->Object().Destroy();
}

void GameHud::GiveUp() {
  ShowBattleDeck(false);
  if (_gameRules) Analytics::MatchGivenUp(MatchFacts(Session()), MomentOf(*this, _giveUpSource));
  LeaveGame();
}

void GameHud::LeaveGame() {
  _playing = false;
  PlayerWithdrewBattle.Raise();
  Exit();
}

void GameHud::Exit() {
  const TankNetworkManager& session = Session();
  if (Displayable(session.ChampionshipEntry)) {
    App::RefreshChampionshipTemp();
    if (battles == App::UserProfile().Stats().Battles)
      Analytics::QuitBrakmorForType("Championship");
    return GoToMenus(MenusScreen::ChampionshipScreen);
  }
  if (Displayable(session.BountyWarChampionshipEntry)) {
    App::RefreshChampionshipTemp();
    return GoToMenus(MenusScreen::BountyWarScreen);
  }
  if (session.Tournament()) return GoToMenus(MenusScreen::TournamentScreen);
  if (IsMode(GameMode::TeamMatch) && App::TeamIsOpen())
    return GoToMenus(MenusScreen::TeamLobbyScreen);
  Analytics::FinishBackHomeStart();
  GoToMenus(MenusScreen::Garage);
}

void GameHud::ExitToPremiumStore() { GoToMenus(MenusScreen::PremiumStore); }
void GameHud::ExitToPiggyBankPopUp() { GoToMenus(MenusScreen::PiggyBank); }
void GameHud::GoToUpgradeWindow() { GoToMenus(MenusScreen::Upgrades); }

void GameHud::ExitToSubscriptionStore() {
  if (App::UserProfile().Stats().Battles > 1) GoToMenus(MenusScreen::SubscriptionStore);
}

void GameHud::GoToCommanderPVEPanel() {
  if (std::exchange(App::CommanderReplicaManager().isBattleBack, true)) return;
  // The campaign's page shows the new stars at once.
  App::CommanderReplicaManager().RefreshMetadata()->OnFinished(this, [this](Framework::Task<>&) {
    Invoke("GoToCommanderPVEPanel", 0.5f, [this] { GoToMenus(MenusScreen::CommanderPVE); });
  });
}

void GameHud::GoToMenus(MenusScreen screen) {
  _playing = false;
  if (!std::exchange(_leaving, true)) Start(LeaveFor(screen));
}

Routine GameHud::LeaveFor(MenusScreen screen) {
  const ConnectionPtr& server = Session().ClientConnection();
  // The room pays a player who leaves after his last death, and doesn't charge for a respawn that
  // came too late.
  const TankController* tank = Session().LocalController();
  const bool isOut = tank && tank->IsDead() && tank->DontRespawn();
  bool isLetGo = Session().OfflineMode();
  if (server && server->IsReady()) {
    // The player can't press anything any more.
    ClosePopup();
    DisableCanvas();
    Session().RemoveLocalPlayer();
    co_await Seconds{1.5f};
    // The room hangs up on a player who has left its match. Before that it tells him the result, if
    // the match has ended first.
    isLetGo |=
        !server && Session().ClientState().Error.type == ClientError::ErrorType::Disconnection;
  }
  // Otherwise the match may end, and pay the player, without his hearing of it.
  const bool missedResult = !isLetGo && !Session().IsMatchOver();
  // If the connection was lost, the answers to the player's purchases and uses were lost too.
  const bool mustResync = missedResult || isOut || _hasPaidForLife || _hasLostLine;
  // The scene can't be changed while another change is running, so wait for its end.
  if (App::ChangingScene()) co_await WaitWhile(App::ChangingScene);
  Session().StopClient();
  if (App::UserProfile().PublicId() == UniqueId())
    App::GoToConnectionRequired();
  else
    App::GoToMenus(screen, mustResync);
}

void GameHud::CurrencyAlertPopup() {
  App::ShowMessage(LocalizationKey("leave.goldTip").GetLocalized());
}

void GameHud::OnPause(bool paused) {
  if (!paused) return Analytics::ClearMatchInterrupted();
  if (_gameRules)
    Analytics::MatchInterrupted(MatchFacts(Session()), MomentOf(*this, "ApplicationPause"));
}

void GameHud::OnFocus(bool focused) {
  if (focused) Analytics::ClearMatchInterrupted();
}

void GameHud::ClientStatusAnalytics(ClientStatus previous, ClientStatus current) {
  using enum ClientStatus;
  if (!_gameRules) return;
  if (previous == Reconnecting && current == Connected) Analytics::MatchReconnected();
  if (previous != Connected || current != Disconnected || !_playing) return;
  const ClientError& error = Session().ClientState().Error;
  Analytics::MatchDisconnected(
      EnumName(error.type), error.code, MatchFacts(Session()),
      MomentOf(*this, App::IsValid() && App::UserKicked() ? "Kicked" : "ConnectionLost"));
}
