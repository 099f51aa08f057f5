#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "app/managers.h"
#include "metagame/records/competition/rankings.h"
#include "platform/localization/localization_key.h"
#include "profile/fwd.h"

namespace TeamBattleParty {
enum class StateEnum;
struct AutoMatch;
struct PrepareTipMessage;
struct TeamInfo;
}  // namespace TeamBattleParty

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

  // Whether the lobby can be opened. Every entry to it stays hidden while this is false.
  static bool IsAvailable();

  // The lobby's list has changed.
  Event<const std::vector<TeamBattleParty::TeamInfo>&> RefreshAllTeamAction;
  // A request for the weekly ranking has ended; the second is raised only when it brought one.
  Event<> RefreshTeamWeekRanksAction, RefreshModeWindow;
  Event<const TeamBattleParty::AutoMatch&> RefreshAutoMatchAction;
  Event<const TeamBattleParty::PrepareTipMessage&> PrepareTipMessageAciton;

  // True while such a request is running. Creating a team counts as joining.
  bool Joining() const;
  bool Leaving() const;
  // True while the server keeps the player out of the lobby.
  bool InLobbyBlackList() const;

  // The lobby. A `tier` of 0 asks for the teams of all tiers.
  void JoinTeamLobbyAndGetTeams(int tier);
  void JoinTeamLobby(std::function<void(bool)> callback = {});
  void LeaveTeamLobby();
  void GetTeams(int tier);
  void GetTeamForTeamIds(std::vector<UniqueId> teamIds, std::function<void()> callback);
  // The callback gets null when the team no longer exists.
  void GetLocalTeam(UniqueId teamId,
                    std::function<void(const TeamBattleParty::TeamInfo*)> callback);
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
  void ShowNoHardTip(int amount, int tier);

  void GetTeamWeekRanks();
  // The rows of the weekly ranking as it was last fetched, and the player's own.
  std::vector<TeamRankingRow> RankingInfos() const;
  std::optional<TeamRankingRow> CurrentRankingInfo() const;
  // The texts from which a leader chooses one to advertise the team.
  std::vector<LocalizationKey> TeamRecruitKeys() const;
};
