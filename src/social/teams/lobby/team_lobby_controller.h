#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/managers.h"
#include "engine/time/date_time.h"
#include "metagame/records/competition/rankings.h"
#include "metagame/records/parties/team_party.h"
#include "platform/localization/localization_key.h"
#include "profile/fwd.h"

// One row of the weekly ranking of team battles.
struct TeamRankingRow {
  int position = 0;  // Counts from 1.
  int score = 0;
  UniqueId publicId, countryFlagId, rankId;
  std::string nickname, clanName;
  bool isPlayer = false;
  HandlerResponses::VipInfo vipInfo;
};

// Lists, creates, joins and leaves the teams of team battles. It lives with the garage. Every
// operation returns at once; a change of the own team arrives as the profile's
// `CurrentTeamChanged`.
class TeamLobbyController final : public Component {
 public:
  // Seconds between the dissolution of the own team and leaving the lobby.
  static constexpr float LeaveLobbyDelayTime = 5;

  // The server has refused to create or to change the team.
  Event<> TeamRefused;
  // The lobby's list has changed.
  Event<const std::vector<TeamBattleParty::TeamInfo>&> RefreshAllTeamAction;
  // A request for the weekly ranking has ended; the second is raised only when it brought one.
  Event<> RefreshTeamWeekRanksAction, RefreshModeWindow;
  Event<const TeamBattleParty::AutoMatch&> RefreshAutoMatchAction;
  Event<const TeamBattleParty::PrepareTipMessage&> PrepareTipMessageAciton;

  // False after a connect, until the server has told whether the player is in a team.
  bool KnowsOwnTeam() const { return _initialized; }
  // True while such a request is running. Creating a team counts as joining.
  bool Joining() const { return _joining; }
  bool Leaving() const { return _leaving; }
  // The player has just said that he is not ready, and the server has not answered yet.
  bool StandingDown() const { return _standingDown && !_standingDown->IsFinished(); }
  // Whether the player is banned from the lobby, and since when.
  bool InLobbyBlackList() const;
  std::optional<DateTime> LobbyBlackList() const { return _lobbyBlackList; }

  // The lobby. A `tier` of 0 asks for the teams of all tiers.
  void JoinTeamLobbyAndGetTeams(int tier);
  void JoinTeamLobby(std::function<void(bool)> callback = {});
  void LeaveTeamLobby();
  void GetTeams(int tier);
  void GetTeamForTeamIds(std::vector<UniqueId> teamIds, std::function<void()> callback);
  // The callback gets null when the team no longer exists.
  void GetLocalTeam(UniqueId teamId,
                    std::function<void(const TeamBattleParty::TeamInfo*)> callback);
  // Like `GetLocalTeam`, but always asks the server. This is necessary outside the lobby, where the
  // client receives no updates about teams.
  void GetTeamAsItIsNow(UniqueId teamId,
                        std::function<void(const TeamBattleParty::TeamInfo*)> callback);
  // The teams that the chat shows are asked for anew.
  void ForgetTeamsInChat() { _teamsInChat.clear(); }
  // Remembers the own team for the chat message that advertises it.
  void AddLocalTeamInChat(const TeamBattleParty::Party& party);

  // The player's own team.
  void CreateTeam(UniqueId modeId, std::string name, int tier);
  void JoinTeam(UniqueId teamId);
  void JoinInviteTeam(UniqueId teamId, std::function<void(TeamBattleParty::StateEnum)> callback);
  void FastJoinTeam();
  void LeaveTeam();
  void UpdateTeamNameTier(UniqueId teamId, UniqueId modeId, std::string name, int tier);
  // `ready` is 1 or 0.
  void UpdateStateTeam(UniqueId teamId, int ready);
  void KickTeam(UniqueId teamId, UniqueId kickUserId);
  // Asks the team to get ready.
  void ShowPrepareTipMessage(std::string name);
  // Tells that the player lacks hard currency. An `amount` of 0 is looked up by the tier.
  static void ShowNoHardTip(int amount, int tier);

  void GetTeamWeekRanks();
  // The rows of the weekly ranking as it was last fetched, and the player's own.
  const std::vector<TeamRankingRow>& RankingInfos() const { return _rankingInfos; }
  // False until the ranking has been answered for the first time.
  bool KnowsRanking() const {
    return !_rankingInfos.empty() || _nextRefreshRankingsTime > DateTime();
  }
  const std::optional<TeamRankingRow>& CurrentRankingInfo() const { return _currentRankingInfo; }
  // The texts from which a leader chooses one to advertise the team.
  static std::vector<LocalizationKey> TeamRecruitKeys();

  // Sends a notice to the other members, whose `RefreshAutoMatchAction` it raises.
  void Notify(Json content);

 private:
  using Party = TeamBattleParty::Party;
  using TeamInfo = TeamBattleParty::TeamInfo;

  void OnCreated() override;
  void OnStart() override;
  void OnServerSyncDone();
  void InitCurrentTeam();

  // Requests (team_lobby_controller.cpp).
  Routine GetTeamTask();
  Routine JoinTeamLobbyTask(std::function<void(bool)> callback);
  Routine GetTeamsTask(int tier);
  Routine GetTeamForTeamIdsTask(std::vector<UniqueId> teamIds, std::function<void()> callback);
  Routine CreateTeamTask(UniqueId modeId, std::string name, int tier);
  Routine UpdateTeamTask(UniqueId teamId, UniqueId modeId, std::string name, int tier);
  Routine JoinTeamTask(UniqueId teamId);
  Routine JoinInviteTeamTask(UniqueId teamId,
                             std::function<void(TeamBattleParty::StateEnum)> callback);
  Routine FastJoinTeamTask();
  Routine LeaveTeamTask();

  // What the server tells of teams, and how they are forgotten (team_updates.cpp).
  void TeamUpdated(const Json& push);
  void ForgetDissolved(UniqueId teamId);
  void FollowOwnTeam(const Party& party);
  void FollowListedTeam(const Party& party);
  void TellOfJoining(const Party& party);
  void TryLeaveTeamLobby();
  void TryCancelAutoMatch();
  void SetOwnTeam(std::shared_ptr<Party> team);
  bool IsOwnTeam(UniqueId teamId) const;
  bool Holds(UniqueId teamId) const;
  // Restarts the time limit of a team. If there is no update until then, the team is deleted here.
  void Watch(UniqueId teamId);
  // Stops the time limit of a team that is not stored here any more.
  void Unwatch(UniqueId teamId);
  void OnTeamTimeout(UniqueId teamId);

  // The weekly ranking (team_week_ranks.cpp).
  Routine GetTeamWeekRanksTask();
  void TellLastPlace(const User::LocalProfile& profile);
  Routine GetUserPositionAndScoreInTeamRankingTask();

  // Teams from chat messages. Empty for a team that has been dissolved.
  std::map<UniqueId, std::optional<TeamInfo>> _teamsInChat;
  std::vector<TeamInfo> _teamsInLobby;
  std::vector<TeamRankingRow> _rankingInfos;
  std::optional<TeamRankingRow> _currentRankingInfo;
  std::optional<DateTime> _lobbyBlackList;
  DateTime _nextRefreshRankingsTime;
  bool _joining = false, _leaving = false, _inLobby = false, _ranking = false;
  bool _initialized = false;
  TaskPtr<bool> _standingDown;
  bool _invited = false;  // The player has joined a team from the chat.
  // No answer has come to such a request. The next connect tells whether he is in the team.
  bool _awaitsJoin = false;
};
