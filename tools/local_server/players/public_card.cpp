/*
 * Copies the members that others may see from a player's record into a new object. The record
 * itself is not changed.
 */
#include "local_server/players/public_card.h"

namespace LocalServer {
namespace {

// Each member is copied whole, with all that is nested in it, so nothing private may be stored
// inside one of these. `clans` must stay off the list, because `PublicCard` passes on only one
// part of it.
constexpr std::string_view kPublicMembers[] = {
    // Who he is.
    "publicId", "name", "countryFlagId", "isPrime", "vipEndingDate", "vipPoints", "extraTag",
    "isIdentifiedGifter", "clanId", "clanName", "clanLevel",
    // What he has reached.
    "rankId", "levelId", "leagueId", "previousLeague", "subLeague", "previousSubLeague",
    "leagueScore", "globalRank", "medals", "championshipMedal", "battleInfo", "totalBattles",
    "totalWins", "totalLoses", "totalKills", "totalDeaths", "totalScore", "shotsFired",
    "shotsOnTarget", "distanceDriven",
    // What he fights with.
    "tanks", "decals", "patterns", "drones", "trails", "equippedTanks", "equippedTankIndex",
    "equippedDecals", "equippedPatterns", "equippedDrones", "equippedTrails", "equippedAmmos",
    "battleDeck", "userCommanders"};

}  // namespace

Json PublicCard(const Json& record) {
  Json card = Json::Object{};
  for (const std::string_view key : kPublicMembers) {
    // A member that the record lacks is left out of the card, not set to null, so readers must
    // expect missing keys.
    if (const Json* value = record.Find(key)) card.Set(key, *value);
  }
  // The player's applications, invitations and bans stay private.
  if (const Json* clan = record["clans"].Find("approved"))
    card.Member("clans").Set("approved", *clan);
  return card;
}

}  // namespace LocalServer
