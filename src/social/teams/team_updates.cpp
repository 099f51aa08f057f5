// What the server tells of teams, and how long they are remembered without news.
#include "app/services.h"
#include "app/session.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/auto_match_popup.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/lobby/team_lobby_window.h"
#include "social/teams/team_hours.h"
#include "social/teams/team_info_check.h"
#include "social/teams/team_utils.h"
#include "ui/screen_manager.h"
#include "ui/texts/player_text.h"

// Sorts a push by its content, and the order of the tests matters: an automatch notice wins over
// the rest, a push without a team id can only carry a prepare message, and a team without members
// counts as dissolved. What remains is the new state of a living team. Its timer restarts last,
// when both updates have settled whether the team is still held.
void TeamLobbyController::TeamUpdated(const Json& push) {
  const Party party = TeamBattleParty::DeserializeParty(push);
  if (party.automatch) return RefreshAutoMatchAction.Raise(*party.automatch);
  if (party.teamId.IsEmpty()) {
    if (party.preparetipmessage) PrepareTipMessageAciton.Raise(*party.preparetipmessage);
    return;
  }
  if (party.members.empty()) return ForgetDissolved(party.teamId);
  FollowOwnTeam(party);
  FollowListedTeam(party);
  if (Holds(party.teamId)) Watch(party.teamId);
}

void TeamLobbyController::ForgetDissolved(UniqueId teamId) {
  const bool wasListed = std::erase_if(_teamsInLobby, [teamId](const TeamInfo& team) {
                           return team.teamId == teamId;
                         }) > 0;
  // The entry stays with an empty pointer, which marks the team as known but gone. Holds does not
  // count such an entry.
  if (const auto known = _teamsInChat.find(teamId); known != _teamsInChat.end())
    known->second.reset();
  if (IsOwnTeam(teamId)) {
    SetOwnTeam(nullptr);
    // The player stays in the lobby for 5 more seconds. If he gets a team within that time,
    // FollowOwnTeam cancels the leaving.
    Invoke("TryLeaveTeamLobby", LeaveLobbyDelayTime, [this] { TryLeaveTeamLobby(); });
  }
  // Comes after the removals, because Unwatch keeps the timer while the team is still held
  // somewhere.
  Unwatch(teamId);
  if (wasListed) RefreshAllTeamAction.Raise(_teamsInLobby);
}

// Compares the pushed party with the one in the profile to find out what has happened to the
// player: he has been taken out, has joined, has become leader, or leads a team whose members have
// changed.
void TeamLobbyController::FollowOwnTeam(const Party& party) {
  const auto has = [](const Party& team, UniqueId player) {
    return std::ranges::count(team.members, player, &TeamBattleParty::PartyMember::publicId) > 0;
  };
  const User::LocalProfile& player = App::UserProfile();
  // Both are read before SetOwnTeam changes the profile; the shared pointer keeps the old party
  // alive for the comparisons below.
  const std::shared_ptr<Party> before = player.CurrentTeam();
  const bool led = player.IsTeamLeader();
  if (!has(party, player.PublicId())) {
    // A team that the player neither belongs to nor belonged to is no concern of this method.
    if (!IsOwnTeam(party.teamId)) return;
    SetOwnTeam(nullptr);
    // The blacklist tells a removal by the leader from an ordinary departure, which gets no
    // message.
    if (TeamUtils::WasSentAway(party.blacklist))
      TeamUtils::ExplainRefusal(TeamBattleParty::StateEnum::ISBLACKLIST, {});
    return TryLeaveTeamLobby();
  }
  CancelInvoke("TryLeaveTeamLobby");
  // If the player has joined from the chat, the team's room opens by itself.
  const bool opens = std::exchange(_invited, false);
  if (!before && KnowsOwnTeam() && !opens) TellOfJoining(party);
  SetOwnTeam(std::make_shared<Party>(party));
  if (!_inLobby) JoinTeamLobby();
  // The rest is for the leader of a team he was already in. IsTeamLeader now answers for the new
  // party, while `led` still holds the old answer.
  if (!before || before->teamId != party.teamId || !player.IsTeamLeader()) return;
  if (!led)
    App::GameEventsController().PlainTextPrompt(LocalizationKey("team.youLead").GetLocalized());
  // With A and B before and A and C now, C is announced here, and the missing B makes the search
  // below cancel the automatic match.
  for (const TeamBattleParty::PartyMember& member : party.members) {
    if (!has(*before, member.publicId)) {
      App::GameEventsController().PlainTextPrompt(
          LocalizationKey("team.joined").GetLocalized(Utils::EscapeTags(member.name)));
    }
  }
  const bool someoneLeft = std::ranges::any_of(
      before->members,
      [&](const TeamBattleParty::PartyMember& member) { return !has(party, member.publicId); });
  if (someoneLeft) TryCancelAutoMatch();
}

// From the lobby, the player comes into the team's room by himself. On a slow connection, he may
// have left the lobby before the answer.
void TeamLobbyController::TellOfJoining(const Party& party) {
  const Ref<TeamLobbyWindow> lobby = ui::Find<TeamLobbyWindow>();
  if (lobby && lobby->Active() && !lobby->Dismissing()) return;
  App::GameEventsController().PlainTextPrompt(
      LocalizationKey("team.youJoined").GetLocalized(Utils::EscapeTags(party.name)));
}

// Copies the news into the two remembered lists. The chat's copy gets the tier, member count and
// blacklist, which the chat row and its checks read; an entry marked as gone stays so. A team that
// is not in the lobby's list is not added.
void TeamLobbyController::FollowListedTeam(const Party& party) {
  const std::string members = std::to_string(party.members.size());
  if (const auto known = _teamsInChat.find(party.teamId);
      known != _teamsInChat.end() && known->second) {
    known->second->tier = party.tier;
    known->second->membernum = members;
    known->second->blacklist = party.blacklist;
  }
  const auto listed = std::ranges::find(_teamsInLobby, party.teamId, &TeamInfo::teamId);
  if (listed == _teamsInLobby.end()) return;
  const auto leader = std::ranges::find(party.members, true, &TeamBattleParty::PartyMember::leader);
  // Without a leader in the push, the details of the former one remain.
  if (leader != party.members.end()) {
    listed->leaderName = leader->name;
    listed->leaderUid = leader->publicId;
    listed->countryFlagId = leader->countryFlagId;
  }
  listed->name = party.name;
  listed->mapId = party.mapId;
  listed->modeId = party.modeId;
  listed->tier = party.tier;
  listed->membernum = members;
  listed->blacklist = party.blacklist;
  RefreshAllTeamAction.Raise(_teamsInLobby);
}

// Does nothing while the lobby screen is active or when there is no screen manager.
void TeamLobbyController::TryLeaveTeamLobby() {
  const GameScreen::ScreenManager* screens = App::ScreenManager();
  if (screens && !screens->IsActiveScreen(Screens::TeamLobbyScreen)) LeaveTeamLobby();
}

void TeamLobbyController::TryCancelAutoMatch() {
  const Ref<AutoMatchPopup> countdown = ui::Find<AutoMatchPopup>();
  // The notice goes out only while the countdown of the match is on the screen.
  if (countdown && countdown->Active())
    Notify(TeamUtils::CreateAutoMatchMessage(TeamBattleParty::NoticeReadyType::LEAVECANCELMATCH));
}

void TeamLobbyController::SetOwnTeam(std::shared_ptr<Party> team) {
  const std::shared_ptr<Party> before = App::UserProfile().CurrentTeam();
  // Taken before the pointer is moved into the profile, as `team` is empty afterwards.
  const UniqueId teamId = team ? team->teamId : UniqueId();
  App::UserProfile().SetCurrentTeam(std::move(team));
  // Follows the change of the profile, because Unwatch asks Holds, which looks at the profile's
  // team.
  if (before && before->teamId != teamId) Unwatch(before->teamId);
  if (!teamId.IsEmpty()) Watch(teamId);
}

bool TeamLobbyController::IsOwnTeam(UniqueId teamId) const {
  const auto& team = App::UserProfile().CurrentTeam();
  return team && team->teamId == teamId;
}

// A team is held as the own team, as a row of the lobby while the player is in it, or as a living
// entry of the chat.
bool TeamLobbyController::Holds(UniqueId teamId) const {
  const auto known = _teamsInChat.find(teamId);
  return IsOwnTeam(teamId) ||
         (_inLobby && std::ranges::count(_teamsInLobby, teamId, &TeamInfo::teamId) > 0) ||
         (known != _teamsInChat.end() && known->second);
}

// Restarts the countdown that bears the team's id as its name. With a timeout of 60 seconds and
// news at 0 and 50, the team is dropped at 110. A timeout of 0 or less means that teams are kept
// without a limit.
void TeamLobbyController::Watch(UniqueId teamId) {
  CancelInvoke(teamId.ToString());
  if (App::TeamTimeout() > 0) {
    Invoke(teamId.ToString(), static_cast<float>(App::TeamTimeout()),
           [this, teamId] { OnTeamTimeout(teamId); });
  }
}

// Has to be called after the team has been removed from one place; the timer goes on as long as
// another still holds it.
void TeamLobbyController::Unwatch(UniqueId teamId) {
  if (!Holds(teamId)) CancelInvoke(teamId.ToString());
}

// Forgets a silent team everywhere. Unlike a dissolved one, it loses its chat entry altogether,
// and no departure from the lobby is planned.
void TeamLobbyController::OnTeamTimeout(UniqueId teamId) {
  Log::Info("OnTeamTimeout teamId:{}", teamId);
  _teamsInChat.erase(teamId);
  const bool wasListed = std::erase_if(_teamsInLobby, [teamId](const TeamInfo& team) {
                           return team.teamId == teamId;
                         }) > 0;
  if (IsOwnTeam(teamId)) SetOwnTeam(nullptr);
  if (wasListed) RefreshAllTeamAction.Raise(_teamsInLobby);
}
