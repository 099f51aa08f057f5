#pragma once

#include "metagame/records/parties/friendly_party.h"

// Players who go into a team battle together.
namespace TeamBattleParty {

enum class NoticeReadyType { STARTMATCH = 1, LEAVECANCELMATCH, CANCELMATCH, CLOSE };
enum class PrepareType { SHOW, CLOSE };

struct AutoMatch {
  UniqueId cancelPId;  // Who sent the notice.
  DateTime startBattleTime;
  NoticeReadyType state{};
  FIELDS(cancelPId, startBattleTime, state)
};

struct PrepareTipMessage {
  UniqueId preparePId;
  std::string name;
  PrepareType state = PrepareType::SHOW;
  FIELDS(preparePId, name, state)
};

struct PartyParts {
  int track = 0, engine = 0, muzzle = 0, turret = 0, chassis = 0;
  FIELDS(track, engine, muzzle, turret, chassis)
};

struct PartyTankParts {
  UniqueId tankId;
  PartyParts partsLevels;
  FIELDS(tankId, partsLevels)
};

struct PartyMember : FriendlyBattleParty::PartyMember {
  UniqueId uid;
  std::vector<std::optional<UniqueId>> equippedDecals, equippedPatterns;
  std::vector<PartyTankParts> equippedTanksInfo;
  FIELDS_AND(FriendlyBattleParty::PartyMember, uid, equippedDecals, equippedPatterns,
             equippedTanksInfo)
};

struct Party {
  using Member = PartyMember;
  using Parts = PartyParts;
  using TankParts = PartyTankParts;

  UniqueId teamId, modeId;
  std::optional<UniqueId> mapId;  // None for any map.
  std::string tier, name;
  std::vector<Member> members;
  std::vector<UniqueId> blacklist;
  std::optional<AutoMatch> automatch;
  std::optional<PrepareTipMessage> preparetipmessage;
  FIELDS(teamId, modeId, mapId, tier, name, members, blacklist, automatch, preparetipmessage)
};

struct Teams {
  std::vector<Party> teams;
  FIELDS(teams)
};

// One team as the lobby lists it.
struct TeamInfo {
  UniqueId teamId, leaderUid, modeId;
  std::optional<UniqueId> mapId;
  UniqueId countryFlagId;  // The leader's flag.
  std::string name, leaderName, tier, membernum;
  std::vector<UniqueId> blacklist;
  FIELDS(teamId, leaderUid, modeId, mapId, countryFlagId, name, leaderName, tier, membernum,
         blacklist)
};

struct TeamLobby {
  std::vector<TeamInfo> teams;
  // The player is barred from the lobby until this date.
  std::optional<DateTime> lobbyBlackList;
  FIELDS(teams, lobbyBlackList)
};

// The outcome of joining a team.
enum class StateEnum {
  ERROR = -1,
  SUCCESS,
  NOROOM,
  MEMBERFULL,
  ISBLACKLIST,
  ALREADYJOINED,
  ISLOBBYBLACKLIST,
  NOTOWNEDTIERTANK,
  NOTENOUGHGOLDHARD,
  LACKENERGY = 20,
  NOTEAM,
  CLOSE,
  LEVELLOCKED,
  TANKTIERLIMIT
};

struct StateData {
  int state = 0;

  StateEnum State() const { return StateEnum{state}; }
  FIELDS(state)
};

// Reads the team from a "team.update" push. Throws a format error when the push has no "action", or
// a malformed one.
Party DeserializeParty(const Json& push);

}  // namespace TeamBattleParty
