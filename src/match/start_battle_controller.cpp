/*
 * Takes a single search from the request to a joined room. FindMatch sends the request and arms a
 * watchdog, a push from the server brings the room to StartBattle, and the result of connecting
 * ends the search. The _searching flag ties these steps together: it blocks a second search, and
 * it lets only the first failure of a search show a message.
 */
#include "match/start_battle_controller.h"

#include "app/overlays.h"
#include "app/push_events.h"
#include "app/requests/matchmaking.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/match.h"
#include "core/analytics/quality_timers.h"
#include "data/modes/play_data.h"
#include "engine/base/pending.h"
#include "match/captcha/bot_detector_controller.h"
#include "metagame/session/room_info.h"
#include "platform/localization/localization_key.h"

// It outlives the garage, because it leads out of it.
LIVES_WITH_APPLICATION(StartBattleController);

namespace {

constexpr std::string_view kWatchdog = "Watchdog";
// Covers the time from the request until a room is pushed; connecting is outside it, since
// StartBattle cancels the watchdog.
constexpr float kLongestSearch = 30;

}  // namespace

void StartBattleController::OnCreated() {
  App::BattleStart().Bind(this, &StartBattleController::StartBattle);
  Session().ConnectToServerResultEvent.Bind(this, &StartBattleController::ConnectToServerResult);
}

void StartBattleController::FindMatch(const Def<ModeData>& mode, const Def<PlayData>& play) {
  if (std::exchange(_searching, true)) return;
  Pending("the join-match window");
  Analytics::FindSingleMatch(mode);
  GameQualityAnalytics::StartMatchmaking();
  Invoke(kWatchdog, kLongestSearch, [this] { OnBattleFailure(); });
  App::FindMatch(IdOf(mode), play ? play->MapSceneId() : UniqueId())
      ->OnFinished(this, [this, mode, play](auto& request) {
        const auto answer = request.ResultOr({});
        answer.Success ? GameQualityAnalytics::EndMatchmaking()
                       : GameQualityAnalytics::CancelMatchmaking();
        // Checked before the general failure, which would end the search with an error message
        // instead of the captcha.
        if (answer.Error.HasCustomError(HandlerErrorCode::BotFlag))
          return AskForCaptcha(mode, play);
        // Success leaves the search open, because the room comes later by push.
        if (!answer.Success) OnBattleFailure();
      });
}

void StartBattleController::AskForCaptcha(const Def<ModeData>& mode, const Def<PlayData>& play) {
  auto* detector = App::Find<BotDetectorController>();
  if (!detector) return OnError();
  CancelInvoke(kWatchdog);
  // Cleared, or the FindMatch after the captcha would return at its first line. The watchdog is
  // stopped too, so that solving may take longer than its limit.
  _searching = false;
  detector->VerifyPlayer([self = Ref(this), mode, play] {
    if (self) self->FindMatch(mode, play);
  });
}

void StartBattleController::StartBattle(const MetagameRoomInfo& room) {
  CancelInvoke(kWatchdog);
  // Set here as well, because OnError shows its message only while a search is marked as running.
  _searching = true;
  if (!room.IsValid()) return OnError();
  TankNetworkManager& session = Session();
  // Emptied before connecting, so that no values of an earlier battle stay in the session.
  session.BountyWarTanks.clear();
  session.BountyWarId = session.CommanderId = session.CommanderStageId = UniqueId::Empty;
  session.PartyMembers = 0;
  Play(room);
}

void StartBattleController::Play(const MetagameRoomInfo& hostInfo) {
  Session().Connect(hostInfo.Host, hostInfo.Port);
  Log::Info("Connecting to room at {}:{}", hostInfo.Host, hostInfo.Port);
}

void StartBattleController::ConnectToServerResult(bool success, int16_t code) {
  if (success)
    _searching = false;
  else
    OnError();
}

void StartBattleController::OnBattleFailure() {
  // A late failure, after the search has ended, is neither reported nor shown.
  if (!_searching) return;
  GameQualityAnalytics::CancelMatchmaking();
  Analytics::FindMatchError(0);
  OnError();
}

// Once the battle has begun, a lost connection is the HUD's to show.
void StartBattleController::OnError() {
  CancelInvoke(kWatchdog);
  if (std::exchange(_searching, false))
    App::ShowErrorMessage(LocalizationKey("app.battleStartFailed").GetLocalized());
}
