#include "engine/fields/mapping.h"
#include "metagame/records/parties/team_party.h"

namespace {

template <class Party>
Party PartyOfPush(const Json& push) {
  if (!push.Contains("action")) throw FormatError("The push about a party has no \"action\"");
  Expected<Party> party = FromJson<Party>(push["action"]);
  if (!party) throw FormatError("Cannot read the party of a push: " + party.error());
  return std::move(*party);
}

}  // namespace

FriendlyBattleParty::Party FriendlyBattleParty::DeserializeParty(const Json& push) {
  return PartyOfPush<Party>(push);
}

TeamBattleParty::Party TeamBattleParty::DeserializeParty(const Json& push) {
  return PartyOfPush<Party>(push);
}
