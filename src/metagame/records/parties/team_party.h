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

}  // namespace TeamBattleParty
