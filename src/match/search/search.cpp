// A search from its request to the server's answer, and every way in which it can fail.
#include "app/services.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "commerce/popups/alert_popup_window.h"
#include "core/analytics/events/match.h"
#include "core/analytics/quality_timers.h"
#include "core/assets/bundles_load_task.h"
#include "data/modes/mode_data.h"
#include "data/modes/playing_modes.h"
#include "engine/math/random.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/top_bar/gas_bar.h"
#include "garage/top_bar/top_bar.h"
#include "match/captcha/bot_detector_controller.h"
#include "match/search/download_map_handler.h"
#include "match/start_battle_controller.h"
#include "metagame/records/parties/friendly_party.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/leave_group.h"
#include "ui/screen_manager.h"

void StartBattleController::StartFindTask(FindMatchTask task) {
  if (!IsFree()) return;
  EndSearch();
  _findTask = std::move(task);
  _stage = Stage::Searching;
  Session().SpectatorMode = _findTask->spectating;
  GameQualityAnalytics::StartMatchmaking();
  ArmWatchdog(_findTask->kind == Kind::BountyWar ? BountyWarTimeout : Timeout);
  Start(Search());
}

void StartBattleController::ArmWatchdog(float seconds) {
  CancelInvoke(kWatchdog);
  Invoke(kWatchdog, seconds, [this] { OnSilence(); });
}

Routine StartBattleController::Search() {
  bool isAnswered = true;
  if (const FindMatchTask::Request request = _findTask->attempt()) {
    co_await request;
    const AsyncRoomResponse answer = request->ResultOr({});
    if (answer.Success) {
      GameQualityAnalytics::EndMatchmaking();
      co_return GameQualityAnalytics::StartGameLoading();
    }
    if (answer.Error.IsMismatch()) co_return OnMismatch();
    if (answer.Error.HasCustomError(HandlerErrorCode::BotFlag)) co_return OnBotDetected();
    Analytics::FindMatchRetry();
    co_await Seconds{Random::Shared().Range(1.0f, 2.0f)};
    isAnswered = !request->IsFaulted();
  }
  const auto& party = App::UserProfile().CurrentParty();
  if (_findTask->kind == Kind::Party && party)
    Analytics::FindMatchError(static_cast<int>(party->members.size()));
  Log::Warning("The search for a battle has failed");
  isAnswered ? OnBattleFailure() : OnSilence();
}

void StartBattleController::OnMismatch() {
  GameQualityAnalytics::CancelMatchmaking();
  CancelInvoke(kWatchdog);
  if (_findTask->kind != Kind::Single)
    Abandon();
  else if (_findTask->afterResync)
    OnBattleFailure();
  else
    _stage = Stage::Resyncing;
  App::ResyncServer();
}

// A player who has left the waiting window meanwhile is told, and not sent into a battle.
void StartBattleController::CheckNeedRetry() {
  if (_stage != Stage::Resyncing) return;
  if (!IDownloadMapHandler::Current()) return OnBattleFailure();
  FindMatchTask again = *_findTask;
  again.afterResync = true;
  StartFindTask(std::move(again));
}

// Only a single search asks for the captcha. The others end with their watchdog.
void StartBattleController::OnBotDetected() {
  auto* detector = App::Find<BotDetectorController>();
  if (_findTask->kind != Kind::Single || !detector) return;
  const FindMatchTask again = *_findTask;
  // The waiting window's guard would keep the captcha from closing.
  const bool wasWaiting = IDownloadMapHandler::Current();
  Abandon();
  detector->VerifyPlayer([self = Ref(this), again, wasWaiting] {
    if (!self) return;
    if (wasWaiting) IDownloadMapHandler::Open(again.playMode->ModeData->GameMode());
    self->StartFindTask(again);
  });
}

void StartBattleController::EndSearch() {
  StopAll();
  CancelInvoke(kWatchdog);
  _findTask.reset();
  _stage = Stage::Idle;
}

void StartBattleController::Abandon() {
  EndSearch();
  GameQualityAnalytics::CancelMatchmaking();
  Session().SpectatorMode = false;
  IDownloadMapHandler::CloseCurrent();
  if (const Ref<TopBar> bar = ui::Find<TopBar>()) bar->GasBar().ResetEnergy();
}

void StartBattleController::CancelDownloadMap() {
  if (_stage == Stage::Joining) return;
  Abandon();
  if (const auto download = std::exchange(_scenesDownloadTask, nullptr)) download->Dispose();
}

void StartBattleController::OnKicked() {
  Session().StopClient();
  if (IsSearching()) Abandon();
}

void StartBattleController::OnBattleFailure() {
  Analytics::FindMatchError(0);
  OnError();
}

// The squad or team may be in the battle, and only the news of it has not come.
void StartBattleController::OnSilence() {
  Analytics::FindMatchError(0);
  Fail(IsOfGroup());
}

bool StartBattleController::IsOfGroup() const {
  return _findTask && (_findTask->kind == Kind::Party || _findTask->kind == Kind::Team);
}

void StartBattleController::FollowGroup(const FindMatchTask& group) {
  constexpr double kTimeToFollow = 30;
  const auto* self = App::UserProfile().CurrentPartyMembership();
  const bool isLate = group.kind == Kind::Party && Time::Real() - group.began > kTimeToFollow;
  // The leader of a squad starts another battle then, and is asked about those who are not ready.
  if (isLate && self && self->leader) return ui::Get<LevelSelectController>()->StartPartyBattle();
  IDownloadMapHandler::Open(TankNetwork::GameMode::TeamMatch);
  StartFindTask(group);
}

void StartBattleController::Fail(bool canRetry) {
  const std::optional<FindMatchTask> group = canRetry && IsOfGroup() ? _findTask : std::nullopt;
  Abandon();
  // The party is forgotten as soon as its room is known. Asking for it tells the others that the
  // player is back.
  if (Session().PartyMembers > 0 && !App::UserProfile().HasParty()) App::ReloadParties();
  GameScreen::ScreenManager* screens = App::ScreenManager();
  if (!screens) return;
  if (group)
    Windows::ServerErrorWindow->SetOnStartBattleAction([self = Ref(this), group = *group] {
      if (self) self->FollowGroup(group);
    });
  Windows::ServerErrorWindow->SetRetryButtonStatus(canRetry);
  if (!screens->IsOnTop(Windows::ServerErrorWindow))
    screens->AppendWindow(Windows::ServerErrorWindow);
}
