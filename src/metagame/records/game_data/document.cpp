/*
 * Reads the game data into a Document and writes it back, for parsed Json as well as for a
 * JsonView. A read first maps the whole object and gathers the problems, then notes which required
 * members were absent, then removes the events of unknown types. Problems inside those events are
 * forgiven, and the first other one makes the read fail. Absent members don't fail it: they are
 * left in `lacking` for the caller to look at.
 */
#include "metagame/records/game_data/document.h"

#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "engine/json/json_view.h"
#include "metagame/records/mapping.h"

// The one explicit instantiation behind the extern template in the header. Units that include the
// header link against it instead of building the large mapping again, so removing either half
// breaks that arrangement.
template const Type& engine::TypeOf<HandlerResponses::Metagame::Document>();

namespace HandlerResponses {
namespace {

// The paths of the events that were left out. The server may know kinds that are newer than we are.
std::vector<std::string> DropUnknownEvents(Metagame::Document& document, const Json& events) {
  // Each path ends in a dot so that it matches whole ids: "events.7." covers "events.7.type" but
  // not "events.71.type".
  std::vector<std::string> paths;
  for (const auto& [id, event] : events.Members()) {
    const Json& type = event["type"];
    // An event whose type is absent or not a text is kept, so its problems still count. Just a
    // text that names no OfferEventType marks an event as newer than this client.
    if (!type.IsString() || ParseEnum<Metagame::OfferEventType>(type.AsString())) continue;
    Log::Warning("Skipped the event {} of the unknown type \"{}\"", id, type.AsString());
    document.events.erase(UniqueId::ParseOrEmpty(id));
    paths.push_back(fmt::format("events.{}.", id));
  }
  return paths;
}

// Where an object is there, it must have these members. Empty ones in their place would wipe out
// the definitions' values.
constexpr std::pair<std::string_view, std::string_view> kRequired[] = {
    {"", "game initialUser activity chests battle store events clanMissions dailyMissions"},
    {"game",
     "maxEnergy vipInfo offers ammosUnlockLevel tournamentRewards tournaments "
     "championshipMedals teamRewards medals skipDeliveryCostTable LeagueStepRewards"},
    {"game.vipInfo", "vipLevels"},
    {"game.offers", "battlesForSecondAndThird battlesForOthers"},
    {"initialUser", "chestsRewards"},
    {"initialUser.chestsRewards", "powerUpCards"},
    {"chests", "order tankTierDeliverTime cycle rigged"},
    {"checkInRewards", "buyPacks"},
    {"commander", "roles"},
    {"battle", "ranks playerLevels leagues gameModes gameMaps skills ammo teamTiers"},
    {"store",
     "iapCoupon cashCoupon hcVipReward token decal pattern drone trail tank ammo chest pack"},
    {"store.piggyBank", "periodsBanks"},
    {"clanMissions", "missions"},
    {"clanMissions.metadata", "rewardEquationCoefficients"},
    {"dailyMissions", "missions"},
    {"newMissions", "missions"},
    {"clan", "types"},
    {"clanWars", "medals chestRewards"},
    {"powerupShop", "info"},
    {"powerUpCards", "cards"},
};

// Walks the path one member at a time: "game.vipInfo" looks up "game", then "vipInfo", then tests
// what it has reached with an empty path. Without a dot, substr(0, npos) takes the whole rest. An
// explicit null counts as absent, while 0, an empty text or an empty list counts as present. A key
// that itself contains a dot can't be reached.
template <class Node>
bool Has(const Node& json, std::string_view path) {
  if (path.empty()) return !json.IsNull();
  const size_t dot = path.find('.');
  return Has(json[path.substr(0, dot)], dot == path.npos ? "" : path.substr(dot + 1));
}

// Needs the document already read, as the last rule looks at its missions. The list is cleared
// first, so a second read into the same document doesn't keep old entries.
template <class Node>
void NoteLacking(Metagame::Document& document, const Node& json) {
  document.lacking.clear();
  const auto require = [&](std::string path) {
    if (!Has(json, path)) document.lacking.push_back(std::move(path));
  };
  for (const auto& [object, members] : kRequired) {
    // An absent object is skipped with its members. Without "game" the list gets "game" from the
    // root row, but not "game.offers" too. An optional section such as "clan" is not noted at all
    // when absent, yet "clan.types" is when "clan" is there without it.
    if (!Has(json, object)) continue;
    for (const auto& member : Split(members, ' '))
      require(fmt::format("{}{}{}", object, object.empty() ? "" : ".", member));
  }
  // The metadata matters just when there are missions to apply it to, which a fixed row of the
  // table can't express.
  if (!document.clanMissions.missions.empty()) require("clanMissions.metadata");
}

// On failure the document has already been changed, so the caller must not go on using it as if it
// were whole. `lacking` is filled in either case, except when the root is not an object: then
// nothing is touched.
template <class Node>
Expected<> Read(Metagame::Document& document, const Node& json) {
  if (!json.IsObject()) return Failure("The game data is not an object");
  Reading reading;
  reading.Read(TypeOf<Metagame::Document>(), &document, json);

  NoteLacking(document, json);
  // Has to follow the mapping, since it erases from the events that were read, and precede the
  // loop, which needs the dropped paths to know what to forgive.
  const std::vector<std::string> dropped = DropUnknownEvents(document, json["events"]);
  for (const Problem& problem : reading.Problems()) {
    const auto holdsProblem = [&](const std::string& event) {
      return problem.path.starts_with(event);
    };
    if (std::ranges::none_of(dropped, holdsProblem))
      return Failure("{}: {}", problem.path, problem.message);
  }
  return {};
}

}  // namespace

// Both overloads go through the same template, so a rule added to Read holds for either kind of
// input.
Expected<> ReadGameData(Metagame::Document& document, const Json& json) {
  return Read(document, json);
}

Expected<> ReadGameData(Metagame::Document& document, const JsonView& json) {
  return Read(document, json);
}

// Works from FIELDS, so `lacking` is not part of the output.
Json WriteGameData(const Metagame::Document& document) { return WriteJson(document); }

}  // namespace HandlerResponses
