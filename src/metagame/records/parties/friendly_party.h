#pragma once

#include "metagame/records/record.h"

// Members of a clan who meet for a friendly battle.
namespace FriendlyBattleParty {

struct PartyMember {
  UniqueId publicId;
  std::string name;
  UniqueId countryFlagId, rankId, levelId;
  bool ready = false, leader = false, isAllMapsUnlocked = false;
  std::vector<std::optional<UniqueId>> equippedTanks;
  FIELDS(publicId, name, countryFlagId, rankId, levelId, ready, leader, isAllMapsUnlocked,
         equippedTanks)
};

struct Party {
  using Member = PartyMember;

  UniqueId party, modeId;
  std::optional<UniqueId> mapId;  // None for any map.
  std::vector<Member> members;
  FIELDS(party, modeId, mapId, members)
};

struct Parties {
  std::vector<Party> parties;
  FIELDS(parties)
};

}  // namespace FriendlyBattleParty
