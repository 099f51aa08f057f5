/*
 * Runs the connect to the server and decides when another one may begin. Lost connections, failed
 * updates and resyncs pass through Reconnect to Begin, which starts Run; that signs in until the
 * server answers, shows the outcome and finishes the sync. The step of the overlays is the lock:
 * it is set before the run's first wait and cleared by a scope exit, and while it is not 0 no
 * second run starts. Kicks and battles stop the run instead.
 */
#include "app/root/connect_loop.h"

#include "app/clock.h"
#include "app/overlays.h"
#include "app/overlays/app_overlays.h"
#include "app/root/after_sign_in.h"
#include "app/root/app_root.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/connection.h"
#include "core/analytics/quality_timers.h"
#include "engine/base/scope_exit.h"
#include "engine/math/random.h"
#include "match/start_battle_controller.h"
#include "metagame/link/certificate_validator.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/screen_hooks.h"
#include "ui/texts/localized_texts_common.h"

namespace {

using Panel = AppOverlays::Panel;

// A connection that has held this long ends a row of recoveries.
constexpr double kSteadySeconds = 30;

bool InBattle() { return App::State() == App::AppState::Battle; }

}  // namespace

// The random part of up to 4 seconds keeps many clients that lost the server together from
// returning at the same moment. Retry 3 waits 3 to 7 seconds; from retry 10 on the fixed part
// stays at 10.
float ConnectLoop::RetryDelay(int retry) {
  return 4 * Random::Shared().Value() + static_cast<float>(std::min(retry, 10));
}

void ConnectLoop::OnCreated() {
  _client.EventServerDisconnected.Bind(this, &ConnectLoop::OnServerDisconnectedEvent);
  _client.ProfileUpdateFailed.Bind(this, &ConnectLoop::OnProfileUpdateFailed);
}

// Only a kick is final; all other reasons go on to a recovery. The run is stopped before the panel
// appears, since a run that is still retrying would sign in again behind it.
void ConnectLoop::OnServerDisconnectedEvent(DisconnectReason reason, const Json& data) {
  if (reason != DisconnectReason::Kicked) return OnServerDisconnected();
  App::Get<StartBattleController>().OnKicked();
  if (_client.IsConnected()) {
    Log::Error("[OnServerDisconnectedEvent] disconnect by sever disconnected event.");
    _client.Disconnect();
  }
  _run.Stop();
  KickPlayer(data);
}

void ConnectLoop::KickPlayer(const Json& data) {
  const bool told = data["reason"].IsString();
  if (!told) Log::Warning("Missing kick reason!");
  const std::string reason = told ? data["reason"].AsString() : "kick";
  Service<ui::ScreenHooks>().CloseRewardTip();  // The tip would cover the panel.
  // A missing reason, or a text not known here, is shown as a plain kick. The analytics still get
  // the text as it came.
  _overlays.ShowKick(reason == "account share" ? App::KickReason::MultipleConnection
                     : reason == "server full" ? App::KickReason::ServerFull
                                               : App::KickReason::Kick);
  Analytics::RepeatLogin(reason);
}

void ConnectLoop::OnProfileUpdateFailed(const std::string& route) {
  // An answer that was lost with the connection is not a refusal.
  if (_client.IsConnected())
    Log::Error("Profile update failed for {}", route);
  else
    Log::Warning("The line was lost during {}", route);
  // The state of the connection decides only how this is logged; both cases lead to a recovery.
  OnServerDisconnected();
}

void ConnectLoop::OnServerDisconnected() {
  // After a kick, all running requests fail. Their failures must not hide the panel that tells of
  // the kick.
  if (_overlays.Shows(Panel::Kicked)) return;
  // The time counts from the end of the last run, so it tells how long the connection has held.
  // The first loss reconnects at once, the next one within 30 seconds waits RetryDelay(1), 1 to 5
  // seconds, and the one after that RetryDelay(2), 2 to 6. A loss that starts no run does not
  // count.
  if (_overlays.Step() == 0 && Time::Real() - _lastRunEnd > kSteadySeconds) _recoveriesInARow = 0;
  if (Reconnect(_recoveriesInARow > 0 ? RetryDelay(_recoveriesInARow) : 0)) ++_recoveriesInARow;
}

// Tells whether a run was started. In a battle it only drops the connection, and during a run it
// leaves that run to finish.
bool ConnectLoop::Reconnect(float delay) {
  if (InBattle() && _client.IsConnected()) {
    Log::Error("[OnServerDisconnected] disconnect by sever disconnected.");
    _client.Disconnect();
  }
  if (InBattle() || _overlays.Step() != 0) return false;
  App::HideLoadingScreen(App::CommonLocalizedTexts().ProccessingKeys.processing.GetLocalized());
  Begin(delay);
  return true;
}

void ConnectLoop::FetchResult(Def<PlayData> battle) {
  // A null battle also fills the optional, so it leads to a connect as well. A second call before
  // the fetch replaces the first.
  _unfetched = std::move(battle);
  // If nothing stands in the way, the connect begins now and not on the next frame.
  OnFrame();
}

void ConnectLoop::OnFrame() {
  if (!_unfetched || _overlays.Step() != 0 || App::UserKicked()) return;
  if (App::State() != App::AppState::Menus || App::ChangingScene()) return;
  if (App::Get<StartBattleController>().IsSearching() || Session().ClientConnection()) return;
  // Emptied before the connect, so that one battle asks for one run only.
  _overlays.UseAfterBattleScreen(*std::exchange(_unfetched, std::nullopt));
  Resync();
}

void ConnectLoop::GiveWayToBattle() {
  for (Panel panel :
       {Panel::ConnectionError, Panel::ForceUpdate, Panel::Maintenance, Panel::UntrustedServer})
    _overlays.Show(panel, false);
  // Without a run the connection is left as it is. A run that is cut off may have signed in only
  // halfway, so its connection goes too.
  if (_overlays.Step() == 0) return;
  _run.Stop();
  _client.Disconnect();
}

RoutineHandle ConnectLoop::Begin(float delay) {
  if (_overlays.Step() != 0) return _run;
  _run.Stop();  // A run may still be waiting for the end of a ban.
  // The handle is kept so that a kick, a battle or the next run can stop this one.
  return _run = Start(Run(delay));
}

Routine ConnectLoop::Run(float delay) {
  const ConnectionState outcome = co_await ClientConnectTask(delay);
  if (outcome == ConnectionState::Banned) {
    co_await SitOutBan();
    // The ban has run out, so a new sign-in can bring a profile without it.
    Resync();
  } else if (outcome == ConnectionState::Connected && !_client.IsConnected()) {
    // While the step was set, Reconnect turned the report of the loss away. By now the scope exit
    // has cleared it, so the recovery can start.
    OnServerDisconnected();  // The connection was lost during the run's last steps.
  }
}

RoutineOf<App::ConnectionState> ConnectLoop::ClientConnectTask(float delay) {
  for (Panel panel : {Panel::Kicked, Panel::Maintenance, Panel::Banned})
    _overlays.Show(panel, false);
  // The first connection has a scene of its own to look at.
  AppRoot::Get().SetShowLoadingIndicator(App::State() != App::AppState::FirstConnection);
  // Set before the delay below, so that trouble during the wait does not start a second run.
  _overlays.SetStep(1);
  _awaitsSync = true;
  Service<ui::ScreenHooks>().CloseRewardTip();  // The tip would cover the connecting screen.
  // Covers every way out, errors included; a step left behind would block all later runs. The
  // overlays may be gone by then, hence the reference that can be tested.
  ScopeExit end([this, overlays = Ref(&_overlays)] {
    if (World::Current().IsQuitting() || !overlays) return;
    _awaitsSync = false;
    overlays->SetStep(0);
    AppRoot::Get().SetShowLoadingIndicator(false);
    _lastRunEnd = Time::Real();
  });
  Analytics::OnEnterConnectionScreen();
  Analytics::OnConnectionAttempt();
  if (delay > 0) co_await Seconds{delay};

  const ConnectionState outcome = co_await AttemptUntilAnswered();
  ShowOutcome(outcome);
  // Leaving here clears the step while the ban's panel stays up, so another connect can still
  // begin during the ban.
  if (outcome == ConnectionState::Banned) co_return outcome;
  if (outcome == ConnectionState::Connected) co_await App::FinishSync();
  _awaitsSync = false;
  co_await NextFrame{};
  co_await NextFrame{};
  co_return outcome;
}

RoutineOf<App::ConnectionState> ConnectLoop::AttemptUntilAnswered() {
  for (int retry = 1;; ++retry) {
    const ConnectionState outcome = co_await Attempt();
    Analytics::OnConnectionResult(outcome);
    _overlays.Show(Panel::UntrustedServer,
                   Service<MetagameLink::Client::TrustedKeys>().TakeRefusal());
    // Every other outcome is an answer from the server and ends the loop. There is no limit to the
    // retries; only the pauses between them level off.
    if (outcome != ConnectionState::InternetUnreachable) co_return outcome;
    _overlays.Show(Panel::ConnectionError, true);
    _overlays.SetStep(1);
    co_await Seconds{RetryDelay(retry)};
  }
}

RoutineOf<App::ConnectionState> ConnectLoop::Attempt() {
  // The sign-in brings a new profile, which makes the waiting fetch needless. A battle reported
  // after this point stays noted and gets a run of its own.
  _unfetched.reset();
  Analytics::ClientStartupStarted();
  try {
    const ConnectionState outcome = co_await App::SignIn();
    if (outcome == ConnectionState::Connected) co_await App::EnterGame();
    co_return outcome;
  } catch (...) {
    Log::Error("The connect has failed: {}", Fault::Current().ToString());
  }
  // An error in the sign-in or in EnterGame counts as an unreachable server, so the caller tries
  // again.
  co_return ConnectionState::InternetUnreachable;
}

void ConnectLoop::ShowOutcome(ConnectionState outcome) {
  _overlays.Show(Panel::ConnectionError, false);
  _overlays.SetStep(3);
  Analytics::SendConnectionStateConnectedTutorial();
  GameQualityAnalytics::EndStartupLoading();
  switch (outcome) {
    case ConnectionState::UpdateNeeded:
      _overlays.Show(Panel::ForceUpdate, true);
      return Analytics::ForcedUpdate();
    case ConnectionState::Maintenance:
      _overlays.Show(Panel::Maintenance, true);
      Analytics::Maintenance();
      return Analytics::ServerUnderMaintenance();
    case ConnectionState::Banned:
      _overlays.Show(Panel::Banned, true);
      return Analytics::Banned();
    // Connected is what arrives here, as AttemptUntilAnswered keeps an unreachable server to
    // itself. The panel of a forced update is taken away only now, since the start of a run does
    // not hide it.
    default:
      AppRoot::Get().SetShowLoadingIndicator(false);
      _overlays.SetStep(3);  // Its background replaces the indicator.
      _overlays.Show(Panel::ForceUpdate, false);
      Analytics::OnConnectionSuccess();
      return Analytics::ClientStartupCompleted();
  }
}

Routine ConnectLoop::SitOutBan() {
  // The profile is asked anew each second, so the countdown follows the server's clock. Begin
  // stops this wait if another connect comes first.
  while (App::UserProfile().IsBanned()) {
    _overlays.SetBannedEndTime(*App::UserProfile().BannedUntil() - App::ServerTime());
    co_await Seconds{1};
  }
  _overlays.Show(Panel::Banned, false);
}
