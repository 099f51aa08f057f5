/*
 * Keeps the client's picture of team play in step with the server: the player's own team, the list
 * of teams in the lobby, and the teams mentioned in chat. Public methods mostly start a routine
 * that sends one request, waits, stores the answer and then tells the listeners. Routines started
 * under a name can be stopped and replaced, while _joining and _leaving keep a second join or
 * leave from starting during the first. After each server sync the own team is due to be fetched
 * again, once the team times have arrived.
 */
#include "social/teams/lobby/team_lobby_controller.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/push_events.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "commerce/store/window/store_window.h"
#include "data/modes/mode_data.h"
#include "engine/base/scope_exit.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/team_lobby_window.h"
#include "social/teams/team_hours.h"
#include "social/teams/team_info_check.h"
#include "social/teams/team_utils.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(TeamLobbyController);

using TeamBattleParty::StateEnum;

namespace {

// TeamRecruitKeys numbers its keys from 1 up to this value, so a text is needed for each of them.
constexpr int kRecruitTexts = 5;

MetagameHandlerClient& Client() { return App::GetMetagameHandlerClient(); }

}  // namespace

void TeamLobbyController::OnCreated() {
  App::TeamUpdated().Bind(this, &TeamLobbyController::TeamUpdated);
  App::ServerSyncDone().Bind(this, &TeamLobbyController::OnServerSyncDone);
  App::TeamTimeUpdated().Bind(this, &TeamLobbyController::InitCurrentTeam);
  App::FollowProfile(this, [this](User::LocalProfile& profile) { TellLastPlace(profile); });
}

void TeamLobbyController::OnStart() {
  // OnServerSyncDone will ask for the team times itself once the sync is over.
  if (App::AwaitsServerSync()) return;
  // If the periods are already known, the team is fetched without waiting for the new times.
  if (App::TeamPeriods()) InitCurrentTeam();
  App::GetTeamTime();
}

void TeamLobbyController::OnServerSyncDone() {
  // Without this, InitCurrentTeam would return at once on the next TeamTimeUpdated and keep the
  // team from before the sync.
  _initialized = false;
  // The server tells again whether the player is banned from the lobby when he next asks for a
  // team.
  _lobbyBlackList.reset();
  ForgetTeamsInChat();
  _nextRefreshRankingsTime = {};
  App::GetTeamTime();
}

// Runs on every update of the team times, but does its work only while _initialized is false. When
// teams are closed, it sets the flag without asking the server.
void TeamLobbyController::InitCurrentTeam() {
  if (_initialized) return;
  if (!App::TeamIsOpen()) {
    _initialized = true;
    return;
  }
  // The flag stays false until the answer is in, so another update may arrive meanwhile. The newer
  // request then replaces the older one.
  Stop("GetTeam");
  Start("GetTeam", GetTeamTask());
}

Routine TeamLobbyController::GetTeamTask() {
  const auto reply = co_await Client().GetTeam();
  const auto team = reply->ResultOr(nullptr);
  // A team without members counts as no team, and so does a failed request.
  SetOwnTeam(team && !team->members.empty() ? team : nullptr);
  _initialized = true;
  // _awaitsJoin is set when the answer to an accepted invitation was lost. This fetch shows
  // whether the join worked after all; the exchange clears the flag either way, so the news is
  // told at most once.
  if (std::exchange(_awaitsJoin, false) && App::UserProfile().HasTeam()) TellOfJoining(*team);
}

// The ban is stored as its starting time. With an expiry of 600 seconds, it holds for times less
// than 600 seconds after the start and is over at exactly 600. Without a stored time there is no
// ban.
bool TeamLobbyController::InLobbyBlackList() const {
  return _lobbyBlackList &&
         _lobbyBlackList->AddSeconds(App::LobbyBlackListExpire()) > App::ServerTime();
}

// The lobby.

void TeamLobbyController::JoinTeamLobbyAndGetTeams(int tier) {
  JoinTeamLobby([this, tier](bool joined) {
    // A failed join asks for no list, and the old one stays.
    if (joined) GetTeams(tier);
  });
}

void TeamLobbyController::JoinTeamLobby(std::function<void(bool)> callback) {
  // Cancels a leave that is still scheduled, which would otherwise take the player out again after
  // this join.
  CancelInvoke("TryLeaveTeamLobby");
  // A join that is replaced here does not report to its callback any more.
  Stop("JoinLobby");
  Start("JoinLobby", JoinTeamLobbyTask(std::move(callback)));
}

Routine TeamLobbyController::JoinTeamLobbyTask(std::function<void(bool)> callback) {
  const auto joined = co_await Client().JoinTeamLobby();
  // A failure does not clear the flag, so a player who was already in the lobby still counts as
  // being there.
  if (joined->ResultOr(false)) _inLobby = true;
  if (callback) callback(joined->ResultOr(false));
}

// The list stays as it is, but the server no longer tells what becomes of its teams.
void TeamLobbyController::LeaveTeamLobby() {
  // Must come first: a late answer to the join would set _inLobby to true again.
  Stop("JoinLobby");
  // From now on GetLocalTeam no longer answers from the list, which may grow stale.
  _inLobby = false;
  for (const TeamInfo& team : _teamsInLobby) Unwatch(team.teamId);
  Client().LeaveTeamLobby();
}

void TeamLobbyController::GetTeams(int tier) {
  Stop("GetTeams");
  Start("GetTeams", GetTeamsTask(tier));
}

Routine TeamLobbyController::GetTeamsTask(int tier) {
  const auto reply = co_await Client().GetTeams(tier);
  const auto lobby = reply->ResultOr(nullptr);
  // On failure, the old list, its watches and the stored ban all stay as they were.
  if (!lobby) co_return;
  const std::vector<TeamInfo> before = std::exchange(_teamsInLobby, lobby->teams);
  _lobbyBlackList = lobby->lobbyBlackList;
  // Old teams are released before new ones are watched. If the list changes from A, B to B, C,
  // then B is watched at the end; the other order could lose it.
  for (const TeamInfo& team : before) Unwatch(team.teamId);
  for (const TeamInfo& team : _teamsInLobby) Watch(team.teamId);
  // Raised last, so that listeners find the new list and ban already stored.
  RefreshAllTeamAction.Raise(_teamsInLobby);
}

void TeamLobbyController::GetTeamForTeamIds(std::vector<UniqueId> teamIds,
                                            std::function<void()> callback) {
  // Started without a name, so several of these requests can run side by side, each with its own
  // callback.
  Start(GetTeamForTeamIdsTask(std::move(teamIds), std::move(callback)));
}

Routine TeamLobbyController::GetTeamForTeamIdsTask(std::vector<UniqueId> teamIds,
                                                   std::function<void()> callback) {
  const auto reply = co_await Client().GetTeamForTeamIds(teamIds);
  if (const auto lobby = reply->ResultOr(nullptr)) {
    _lobbyBlackList = lobby->lobbyBlackList;
    // Teams that are missing from the answer have been dissolved. They are stored as empty, so that
    // they are not requested again.
    for (const UniqueId id : teamIds) _teamsInChat[id].reset();
    for (const TeamInfo& team : lobby->teams) {
      _teamsInChat[team.teamId] = team;
      Watch(team.teamId);
    }
  }
  // Runs after a failed request too. Nothing has been stored then, so a team not known before is
  // still missing and can be requested again.
  callback();
}

// Looks in the chat teams first, then in the lobby's list, and asks the server last. The callback
// may run before this returns or only after an answer, and gets null for a team that is dissolved
// or cannot be found. The pointer is meant for use during the callback only, as it may point to a
// local copy or to a stored entry that later changes.
void TeamLobbyController::GetLocalTeam(UniqueId teamId,
                                       std::function<void(const TeamInfo*)> callback) {
  const auto fromChat = [this, teamId, callback] {
    const auto known = _teamsInChat.find(teamId);
    callback(known != _teamsInChat.end() && known->second ? &*known->second : nullptr);
  };
  // An entry stored as empty counts as known: the callback gets null and no request is sent.
  if (_teamsInChat.contains(teamId)) return fromChat();
  const auto listed = std::ranges::find(_teamsInLobby, teamId, &TeamInfo::teamId);
  if (_inLobby && listed != _teamsInLobby.end()) {
    const TeamInfo team = *listed;  // The callback may change the list.
    return callback(&team);
  }
  App::TeamIsOpen() ? GetTeamForTeamIds({teamId}, fromChat) : callback(nullptr);
}

void TeamLobbyController::GetTeamAsItIsNow(UniqueId teamId,
                                           std::function<void(const TeamInfo*)> callback) {
  if (!App::TeamIsOpen()) return GetLocalTeam(teamId, callback);
  // The fetch overwrites the chat entry, which GetLocalTeam reads first. If the fetch fails,
  // GetLocalTeam falls back to what was known before, or asks once more if nothing was.
  GetTeamForTeamIds({teamId}, [this, teamId, callback] { GetLocalTeam(teamId, callback); });
}

void TeamLobbyController::AddLocalTeamInChat(const Party& party) {
  // What is already stored wins over the party's data, even an entry marked as dissolved.
  if (_teamsInChat.contains(party.teamId)) return;
  _teamsInChat[party.teamId] = TeamInfo{.teamId = party.teamId,
                                        .modeId = party.modeId,
                                        .tier = party.tier,
                                        .membernum = std::to_string(party.members.size())};
}

// The player's own team.

void TeamLobbyController::CreateTeam(UniqueId modeId, std::string name, int tier) {
  // All ways into a team share _joining, so a call made while another is waiting for its answer is
  // dropped.
  if (!_joining) Start("Join", CreateTeamTask(modeId, std::move(name), tier));
}

Routine TeamLobbyController::CreateTeamTask(UniqueId modeId, std::string name, int tier) {
  _joining = true;
  // Clears the flag even if the routine is destroyed while it waits. Otherwise no further join
  // could start.
  const ScopeExit done([this] { _joining = false; });
  const auto reply = co_await Client().CreateTeam(modeId, name, tier);
  _joining = false;
  if (reply->IsFaulted()) co_return;  // The next connect tells whether there is a team now.
  // An answer without a team is a refusal. Listeners hear of it, and the null then goes to
  // SetOwnTeam as well.
  if (!reply->Result()) TeamRefused.Raise();
  SetOwnTeam(reply->Result());
}

void TeamLobbyController::JoinTeam(UniqueId teamId) {
  if (!_joining) Start("Join", JoinTeamTask(teamId));
}

// The team itself comes by push.
Routine TeamLobbyController::JoinTeamTask(UniqueId teamId) {
  _joining = true;
  const ScopeExit done([this] { _joining = false; });
  const auto reply = co_await Client().JoinTeam(teamId);
  _joining = false;
  const auto answer = reply->ResultOr(nullptr);
  if (!answer) co_return SetOwnTeam(nullptr);
  const auto team = std::ranges::find(_teamsInLobby, teamId, &TeamInfo::teamId);
  // Receives every state the server answers, success included. The list may have been replaced
  // during the wait, in which case the mode is looked up with null.
  TeamUtils::ExplainRefusal(answer->State(),
                            TeamUtils::GetModeData(team == _teamsInLobby.end() ? nullptr : &*team));
}

void TeamLobbyController::JoinInviteTeam(UniqueId teamId, std::function<void(StateEnum)> callback) {
  // If another join is under way, the callback is not called.
  if (!_joining) Start("Join", JoinInviteTeamTask(teamId, std::move(callback)));
}

Routine TeamLobbyController::JoinInviteTeamTask(UniqueId teamId,
                                                std::function<void(StateEnum)> callback) {
  _joining = true;
  const ScopeExit done([this] { _joining = false; });
  const auto reply = co_await Client().JoinInviteTeam(teamId);
  _joining = false;
  const auto answer = reply->ResultOr(nullptr);
  if (!answer) SetOwnTeam(nullptr);
  _invited = answer && answer->State() == StateEnum::SUCCESS;
  // A faulted request may still have reached the server, so GetTeamTask checks later. Both flags
  // are assigned on every answer, so nothing is left from an earlier invitation.
  _awaitsJoin = reply->IsFaulted();
  callback(answer ? answer->State() : StateEnum::ERROR);
}

void TeamLobbyController::FastJoinTeam() {
  if (!App::UserProfile().HasTeam() && !_joining) Start("Join", FastJoinTeamTask());
}

Routine TeamLobbyController::FastJoinTeamTask() {
  const Ref<TeamLobbyWindow> lobby = ui::Find<TeamLobbyWindow>();
  // Without a lobby window, the request goes out with tier 0.
  const int tier = lobby ? lobby->CurrentTier() : 0;
  _joining = true;
  const ScopeExit done([this] { _joining = false; });
  const auto reply = co_await Client().FastJoinTeam(tier);
  _joining = false;
  const auto answer = reply->ResultOr(nullptr);
  if (!answer || answer->State() == StateEnum::SUCCESS) co_return;
  if (answer->State() == StateEnum::NOTENOUGHGOLDHARD)
    co_return ShowNoHardTip(0, std::max(tier, 1));
  if (answer->State() == StateEnum::ISLOBBYBLACKLIST)
    co_return TeamUtils::ExplainRefusal(answer->State(), {});
  App::GameEventsController().PlainTextPrompt(LocalizationKey("team.noneFree").GetLocalized());
}

void TeamLobbyController::LeaveTeam() {
  if (App::UserProfile().HasTeam() && !_leaving) Start("Leave", LeaveTeamTask());
}

// Whatever the server says, the player is out.
Routine TeamLobbyController::LeaveTeamTask() {
  // Kept from before the wait, because the player's team may be a different one when the answer
  // comes. The check at the end then leaves the new team alone.
  const UniqueId teamId = App::UserProfile().CurrentTeam()->teamId;
  _leaving = true;
  const ScopeExit done([this] { _leaving = false; });
  co_await Client().LeaveTeam(teamId);
  _leaving = false;
  if (IsOwnTeam(teamId)) SetOwnTeam(nullptr);
}

// The edited team comes by push.
void TeamLobbyController::UpdateTeamNameTier(UniqueId teamId, UniqueId modeId, std::string name,
                                             int tier) {
  Start(UpdateTeamTask(teamId, modeId, std::move(name), tier));
}

// What has changed comes by push.
Routine TeamLobbyController::UpdateTeamTask(UniqueId teamId, UniqueId modeId, std::string name,
                                            int tier) {
  const auto reply = co_await Client().UpdateTeamNameTier(teamId, modeId, name, tier);
  // A faulted request is no refusal, since it is not known what the server did with it.
  if (!reply->ResultOr(nullptr) && !reply->IsFaulted()) TeamRefused.Raise();
}

void TeamLobbyController::UpdateStateTeam(UniqueId teamId, int ready) {
  if (!App::UserProfile().HasTeam()) return;
  const TaskPtr<bool> request = Client().UpdateStateTeam(teamId, ready);
  // Only a request that withdraws readiness is kept, so that it can be checked later whether it is
  // still under way.
  if (!ready) _standingDown = request;
}

void TeamLobbyController::KickTeam(UniqueId teamId, UniqueId kickUserId) {
  // For anyone but the leader, the call does nothing.
  if (App::UserProfile().IsTeamLeader()) Client().KickTeam(teamId, kickUserId);
}

void TeamLobbyController::Notify(Json content) {
  // Without a team there is nobody to tell, and the message is dropped.
  if (const auto& team = App::UserProfile().CurrentTeam())
    Client().NoticeReady(team->teamId, std::move(content));
}

void TeamLobbyController::ShowPrepareTipMessage(std::string name) {
  Notify(TeamUtils::CreatePrepareTipMessage(TeamBattleParty::PrepareType::SHOW, std::move(name)));
}

void TeamLobbyController::ShowNoHardTip(int amount, int tier) {
  const Def<ModeData> mode = TeamUtils::ModeOfTier(tier);
  // An amount of 0 asks for the fee of the tier's mode, as FastJoinTeamTask does. If no mode is
  // found, the text shows 0.
  if (amount == 0 && mode) amount = mode->HardCurrency();
  const auto openStore = [] {
    ui::Get<StoreWindow>()->ShowHard();
    App::ScreenManager()->ShowScreen(Screens::Store);
  };
  PopUp::Build()
      .WithOk(LocalizationKey("team.noGemsTitle"),
              LocalizationKey("team.noGems").GetLocalized() + "\n" +
                  LocalizationKey("team.fee").GetLocalized(amount),
              LocalizationKey("team.getGems").GetLocalized(), openStore)
      .Show();
}

std::vector<LocalizationKey> TeamLobbyController::TeamRecruitKeys() {
  std::vector<LocalizationKey> keys;
  for (int text = 1; text <= kRecruitTexts; ++text)
    keys.emplace_back(fmt::format("team.recruit{}", text));
  return keys;
}
