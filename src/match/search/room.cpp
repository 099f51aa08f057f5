// What happens between the push that names a room and the connection to that room.
#include "app/catalogue.h"
#include "app/push_events.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "commerce/popups/alert_popup_window.h"
#include "core/analytics/events/competition.h"
#include "core/analytics/events/match.h"
#include "core/analytics/quality_timers.h"
#include "core/assets/asset_manager.h"
#include "data/competitions/tournament_data.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "engine/audio/audio.h"
#include "events/championship/championship_data.h"
#include "events/missions/missions_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/toasts/game_events_controller.h"
#include "match/search/join_match_window.h"
#include "match/start_battle_controller.h"
#include "metagame/records/clans/clan_war.h"
#include "metagame/records/parties/team_party.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"
#include "social/teams/lobby/leave_group.h"
#include "social/teams/lobby/sync_battle_lobby.h"
#include "ui/screen_manager.h"

namespace {

constexpr double kLongestReveal = 5;
constexpr int kSyncBattleCountdown = 5;

Def<PlayData> PlayOfRoom(const MetagameRoomInfo& room) {
  for (const Def<PlayData>& play : Catalogue::Current().playDatas) {
    if (play->ModeId() == room.ModeId && play->MapSceneId() == room.MapId) return play;
  }
  return {};
}

void TellSessionOfEvents(TankNetwork::GameMode mode) {
  TankNetworkManager& session = Session();
  const auto bountyWar = App::ChampionshipManager().PlayerBountyWarChampionship();
  if (bountyWar && mode == TankNetwork::GameMode::BountyWarMatch) {
    session.BountyWarTanks = bountyWar->ActivateTankIds();
    session.BountyWarId = bountyWar->id;
  }
  if (mode == TankNetwork::GameMode::PVEBattle) {
    session.CommanderId = App::CommanderReplicaManager().CommanderId;
    session.CommanderStageId = App::CommanderReplicaManager().CommanderStageId;
    App::CommanderReplicaManager().isBattleBack = false;
  }
}

// A player who has just left the lobby of a synchronised battle may still get the push.
bool HasLeftSyncBattle() {
  const auto& war = App::ClanWar();
  return war && war->syncBattle && war->syncBattle->lobby &&
         std::ranges::count(war->syncBattle->lobby->players, App::UserProfile().PublicId(),
                            &HandlerResponses::Clans::SyncBattleLobbyMember::publicId) == 0;
}

void ShowJoinMatchScreen() {
  if (!IDownloadMapHandler::Current()) App::ScreenManager()->ShowScreen(Screens::JoinMatchScreen);
}

}  // namespace

// The push may also come before the search's answer, or after its watchdog: the entry is paid by
// then, so the room is joined.
void StartBattleController::StartBattle(const MetagameRoomInfo& room) {
  if (!IsFree()) return Log::Info("The room at {}:{} is not awaited", room.Host, room.Port);
  if (GoesWithoutPlayer()) return StayBehind();
  if (!room.IsValid()) return OnBattleFailure();
  StopAll();
  CancelInvoke(kWatchdog);
  GameQualityAnalytics::EndMatchmaking();
  GameQualityAnalytics::StartGameLoading();
  _stage = Stage::Preparing;
  if (Windows::ServerErrorWindow.IsBuilt()) App::ScreenManager()->Close(Windows::ServerErrorWindow);

  TankNetworkManager& session = Session();
  session.BountyWarTanks.clear();
  session.BountyWarId = session.CommanderId = session.CommanderStageId = UniqueId::Empty;
  session.PartyMembers = 0;
  const User::LocalProfile& player = App::UserProfile();
  if (player.HasParty())
    StartGroupBattle(room, Kind::Party);
  else if (player.HasTeam() || (_findTask && _findTask->kind == Kind::Team))
    StartGroupBattle(room, Kind::Team);
  else
    Start(PrepareBattle(room));
}

// Whoever searches himself is ready.
bool StartBattleController::GoesWithoutPlayer() const {
  return _findTask ? App::IsLeavingGroup() : App::StaysBehind();
}

// The group has started before the server knew that the player was leaving it or was not ready. The
// room gives the entry back. He may be searching for a battle of his own by now.
void StartBattleController::StayBehind() {
  if (IsOfGroup()) Abandon();
  // A squad stays together. A team is gone once it fights.
  if (!App::UserProfile().HasTeam() || App::IsLeavingGroup()) return;
  App::UserProfile().SetCurrentTeam(nullptr);
  App::GameEventsController().PlainTextPrompt(LocalizationKey("team.leftBehind").GetLocalized());
}

// The others do not wait, so there is no reveal and no download.
void StartBattleController::StartGroupBattle(const MetagameRoomInfo& room, Kind kind) {
  User::LocalProfile& player = App::UserProfile();
  ShowJoinMatchScreen();
  if (player.HasTeam()) _lastTeam = player.CurrentTeam();
  Session().PartyMembers = kind == Kind::Party ? std::ssize(player.CurrentParty()->members)
                           : _lastTeam         ? std::ssize(_lastTeam->members)
                                               : 0;
  // A member has not searched.
  if (kind == Kind::Party && !_findTask) _findTask = FollowPartyTask();
  Play(room);
  kind == Kind::Party ? player.SetCurrentParty(nullptr) : player.SetCurrentTeam(nullptr);
}

void StartBattleController::TeamStartBattle() {
  if (!IsFree()) return;
  if (GoesWithoutPlayer()) return StayBehind();
  User::LocalProfile& player = App::UserProfile();
  if (player.HasTeam()) _lastTeam = player.CurrentTeam();
  if (!_findTask || _findTask->kind != Kind::Team) {
    EndSearch();
    _findTask = FindTeamMatchTask();
    _stage = Stage::Searching;
    ArmWatchdog(Timeout);
  }
  ShowJoinMatchScreen();
  player.SetCurrentTeam(nullptr);
}

Routine StartBattleController::PrepareBattle(MetagameRoomInfo info) {
  const Def<PlayData> play = PlayOfRoom(info);
  if (!play) {
    Log::Warning("Unable to found play data with mode {} and map {}", info.ModeId, info.MapId);
    co_return OnBattleFailure();
  }
  // The reveal is the window's own routine, so it also ends when the player leaves the window.
  if (IDownloadMapHandler* window = IDownloadMapHandler::Current()) {
    const RoutineHandle reveal = window->Start(window->Reveal(play));
    const RealTime began = Time::Real();
    co_await WaitWhile([&] { return reveal.IsRunning() && Time::Real() - began < kLongestReveal; });
  }
  if (App::State() != App::AppState::Menus) co_return EndSearch();
  if (!play->Ready()) co_return co_await DownloadMap(play, IDownloadMapHandler::Current());
  ReportMatchFound(play);
  TellSessionOfEvents(play->Mode()->GameMode());
  Play(info);
}

// The room has not waited for the download, so it is never joined.
Routine StartBattleController::DownloadMap(Def<PlayData> data, Ref<IDownloadMapHandler> handler) {
  if (handler) handler->DownloadNeeded();
  if (const auto earlier = std::exchange(_scenesDownloadTask, nullptr)) earlier->Dispose();
  co_await Seconds{1};
  const auto download = AssetSystem::AssetManager::LoadBundlesTask({data->SceneToDownload()});
  _scenesDownloadTask = download;
  while (!download->IsFinished()) {
    if (handler) handler->UpdateProgress(download->DownloadedBytes(), download->DownloadSize());
    co_await NextFrame{};
  }
  if (download->IsFaulted()) {
    Analytics::SendDownloadMapFailedThinkingLogEvent(data->ModeId(), data->MapSceneId());
    Log::Warning("The download of a map has failed: {}", download->Exception().ToString());
    co_return Fail(true);
  }
  if (!handler || handler != IDownloadMapHandler::Current()) co_return Abandon();
  handler->UpdateProgress(download->DownloadSize(), download->DownloadSize());
  handler->DownloadFinished();
  if (!handler->Rematch() || !_findTask || _findTask->kind != Kind::Single) co_return Abandon();
  _stage = Stage::Idle;
  StartFindTask(*_findTask);
}

void StartBattleController::ReportMatchFound(const Def<PlayData>& play) const {
  const UniqueId tournamentId = _findTask ? _findTask->tournamentId : UniqueId();
  const Def<TournamentData> tournament = App::Tournaments().Get(tournamentId);
  Analytics::MatchFound(IdOf(play), 0, tournament);
  const auto& records = App::UserProfile().Tournaments();
  if (!tournament || !records) return;
  for (const HandlerResponses::UserTournament& record : records->tournaments) {
    if (record.tournamentId == tournamentId) Analytics::StartedTournamentBattle(tournament, record);
  }
}

void StartBattleController::StartSyncBattle(const Json& push) {
  if (!IsFree() || HasLeftSyncBattle()) return;
  const MetagameRoomInfo room = MetagameRoomInfo::Read(push["action"]);
  EndSearch();
  _stage = Stage::Preparing;
  if (const Def<PlayData> play = PlayOfRoom(room))
    _findTask = FindMatchTask{.playMode = std::make_shared<PlayingMode>(play->Mode(), play)};
  if (App::ClanWar()) App::ScreenManager()->ShowScreen(Screens::SyncBattleLobby);
  Start(StartBattleInSeconds(kSyncBattleCountdown, room));
}

Routine StartBattleController::StartBattleInSeconds(int seconds, MetagameRoomInfo room) {
  for (; seconds > 0; --seconds) {
    App::CallSyncBattleStartInSeconds(seconds);
    co_await Seconds{1};
  }
  if (App::State() != App::AppState::Menus) co_return EndSearch();
  if (Screens::SyncBattleLobby.IsBuilt())
    App::ScreenManager()->Close(ui::Get<SyncBattleLobbyWindow>());
  if (!room.IsValid()) co_return OnError();
  IDownloadMapHandler::Open(TankNetwork::GameMode::DeathMatch);
  Play(room);
}

void StartBattleController::Play(const MetagameRoomInfo& hostInfo) {
  _stage = Stage::Joining;
  _fightsInSquad = App::UserProfile().HasParty();
  Service<Audio>().volume = 1;
  App::MissionsManager().UpdateCardNumber();
  Log::Info("Connecting to room at {}:{}", hostInfo.Host, hostInfo.Port);
  Session().Connect(hostInfo.Host, hostInfo.Port);
}

// Once the battle has begun, a lost connection is the HUD's to show.
void StartBattleController::ConnectToServerResult(bool success, int16_t errorCode) {
  if (_stage != Stage::Joining) return;
  if (success) {
    Analytics::StartMatch();
    return EndSearch();
  }
  const Def<ModeData> mode = SearchedMode() ? SearchedMode()->ModeData : nullptr;
  Fail(true);
  Analytics::StartMatchError(errorCode);
  // The failed start has used up one of the day's battles, which the player gets back only at the
  // next connect. So connect now, since it may be his last one.
  if (mode && mode->GameMode() == TankNetwork::GameMode::IntegralWar) App::ResyncServer();
}
