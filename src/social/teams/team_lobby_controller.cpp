/*
 * Gives the operations of the team lobby bodies that pass one and the same label to Pending and
 * leave their arguments unread. The queries answer with a fixed value: false for the flags, an
 * empty list or no value for the rankings and texts. No event is raised here and no state is kept.
 */
#include "social/teams/team_lobby_controller.h"

#include "core/types/unique_id.h"
#include "engine/base/pending.h"

LIVES_WITH_GARAGE(TeamLobbyController);

// Static, so that an entry to the lobby can ask without having an instance of the controller.
bool TeamLobbyController::IsAvailable() {
  Pending("the team lobby");
  return false;
}

bool TeamLobbyController::Joining() const {
  Pending("the team lobby");
  return false;
}

bool TeamLobbyController::Leaving() const {
  Pending("the team lobby");
  return false;
}

// With false, LobbyBlackListCheck passes and TeamInfoCheckData goes on to its next check.
bool TeamLobbyController::InLobbyBlackList() const {
  Pending("the team lobby");
  return false;
}

void TeamLobbyController::JoinTeamLobbyAndGetTeams(int tier) { Pending("the team lobby"); }

void TeamLobbyController::JoinTeamLobby(std::function<void(bool)> callback) {
  Pending("the team lobby");
}

void TeamLobbyController::LeaveTeamLobby() { Pending("the team lobby"); }

void TeamLobbyController::GetTeams(int tier) { Pending("the team lobby"); }

void TeamLobbyController::GetTeamForTeamIds(std::vector<UniqueId> teamIds,
                                            std::function<void()> callback) {
  Pending("the team lobby");
}

// The callback is not called here, so a chat row that looks up its team this way keeps the
// placeholders it set beforehand.
void TeamLobbyController::GetLocalTeam(
    UniqueId teamId, std::function<void(const TeamBattleParty::TeamInfo*)> callback) {
  Pending("the team lobby");
}

void TeamLobbyController::AddLocalTeamInChat(const TeamBattleParty::Party& party) {
  Pending("the team lobby");
}

void TeamLobbyController::CreateTeam(UniqueId modeId, std::string name, int tier) {
  Pending("the team lobby");
}

void TeamLobbyController::JoinTeam(UniqueId teamId) { Pending("the team lobby"); }

void TeamLobbyController::JoinInviteTeam(UniqueId teamId,
                                         std::function<void(TeamBattleParty::StateEnum)> callback) {
  Pending("the team lobby");
}

void TeamLobbyController::FastJoinTeam() { Pending("the team lobby"); }

void TeamLobbyController::LeaveTeam() { Pending("the team lobby"); }

void TeamLobbyController::UpdateTeamNameTier(UniqueId teamId, UniqueId modeId, std::string name,
                                             int tier) {
  Pending("the team lobby");
}

void TeamLobbyController::UpdateStateTeam(UniqueId teamId, int ready) { Pending("the team lobby"); }

void TeamLobbyController::KickTeam(UniqueId teamId, UniqueId kickUserId) {
  Pending("the team lobby");
}

void TeamLobbyController::ShowPrepareTipMessage(std::string name) { Pending("the team lobby"); }

void TeamLobbyController::ShowNoHardTip(int amount, int tier) { Pending("the team lobby"); }

void TeamLobbyController::GetTeamWeekRanks() { Pending("the team lobby"); }

// An empty list lets a caller loop over the rows without a special case.
std::vector<TeamRankingRow> TeamLobbyController::RankingInfos() const {
  Pending("the team lobby");
  return {};
}

// The empty braces make an optional without a value, not a row of zeros, so a caller can tell that
// the player has no row.
std::optional<TeamRankingRow> TeamLobbyController::CurrentRankingInfo() const {
  Pending("the team lobby");
  return {};
}

std::vector<LocalizationKey> TeamLobbyController::TeamRecruitKeys() const {
  Pending("the team lobby");
  return {};
}
