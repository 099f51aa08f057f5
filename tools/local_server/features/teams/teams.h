// The teams of team battles.
#pragma once

#include "local_server/features/groups/group.h"
#include "local_server/world/content_file.h"
#include "metagame/records/parties/team_metadata.h"

namespace LocalServer {

struct TeamsContent {
  static constexpr char kFile[] = "teams.json";
  TeamMetadata hours;
  int openTeams = 0;               // So many teams of made-up players wait in the lobby.
  std::vector<std::string> names;  // The names of these teams.
  FIELDS(hours, openTeams, names)
};

struct Team {
  UniqueId id, modeId;
  int tier = 0;
  std::string name;
  Mates mates;
  std::vector<UniqueId> blacklist;  // Players who were sent away, by their private ids.
  DateTime changedAt;
  // Until then, made-up players leave a place free for friends (see `PlacesKept`).
  DateTime waitsUntil;
  // Who has fought the team's last battle, and may want to fight the next one; and its room.
  std::vector<UniqueId> comrades;
  UniqueId room;
  // When a made-up leader starts the battle; unset while he does not count down.
  DateTime startsAt;
  // Counts the plans for what made-up players do next. Only the last one holds.
  int plan = 0;
  FIELDS(id, modeId, tier, name, mates, blacklist, changedAt, waitsUntil, comrades, room, startsAt,
         plan)
};

struct Teams {
  static constexpr char kKey[] = "teams";
  std::vector<Team> all;
  std::vector<UniqueId> visitors;  // Players in the lobby, who are told of all teams.
  // Teams that have gone into a battle. Whoever was in one can bring it together again.
  std::vector<Team> fought;
  FIELDS(all, visitors, fought)
};

inline const TeamsContent& TeamRules() { return ContentOf<TeamsContent>(); }
bool AreTeamsOpen(DateTime now);
Def<ModeData> TeamModeOfTier(int tier);
// Whether the player has a tank of this tier, in his troop or at all.
bool CanFightInTier(Transaction& transaction, UniqueId player, int tier);
bool OwnsTankOfTier(Transaction& transaction, UniqueId player, int tier);

// Null when there is none.
Team* FindTeam(Transaction& transaction, UniqueId id);
Team* TeamOfPlayer(Transaction& transaction, UniqueId player);

TeamBattleParty::Party RecordOf(Transaction& transaction, const Team& team);
// Tells everybody concerned, and lets made-up players plan anew.
void TellOfTeam(Transaction& transaction, Team& team, UniqueId formerMate = {});
// A notice to the mates, as one of them would send it.
void SendNotice(Transaction& transaction, const Team& team, const Json& content);
void LeaveTeam(Transaction& transaction, UniqueId player);
void DissolveTeam(Transaction& transaction, UniqueId id);
// Sends the team into its battle, and ends it. If somebody cannot pay, he is no longer ready, and
// nothing else happens.
bool StartTeamBattle(Transaction& transaction, Team& team);

// What made-up players do (made_up_mates.cpp). The next thing comes after `pause` at the soonest.
void PlanMadeUpMates(Transaction& transaction, Team& team, double pause = 0);
// Has them leave a place free for a while, because a real player has come and may have friends.
void WaitForFriends(Transaction& transaction, Team& team);
// Keeps some teams of made-up players open, so that the lobby is never empty.
void FillLobby(Transaction& transaction);
}  // namespace LocalServer
