#pragma once

#include "engine/json/json.h"
#include "metagame/records/common/error.h"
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

// Reads the party from a "party.update" push. Throws a format error when the push has no "action",
// or a malformed one.
Party DeserializeParty(const Json& push);

}  // namespace FriendlyBattleParty

// Made by the client. There is no error when no answer came.
namespace HandlerResponses {

struct CreateFriendlyBattle {
  bool successful = false;
  std::optional<Error> error;
};

struct JoinFriendlyBattle {
  std::shared_ptr<FriendlyBattleParty::Party> party;
  std::optional<Error> error;
};

}  // namespace HandlerResponses
