// How clans are found: by search, by suggestion and by rank.
#include "data/clans/clan_data.h"
#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "local_server/features/clans/mates.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"
#include "metagame/records/clans/clan_rankings.h"
#include "metagame/records/competition/rankings.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses::Clans;
using HandlerResponses::LegionInfoInRank;

// The search stops at this many hits.
constexpr int kMostFound = 30;

// The places of all clans, as last seen on this day and before it.
struct ClanPlaces {
  static constexpr char kKey[] = "clanPlaces";
  // No day has been ranked yet.
  int64_t day = -1;
  // `before` holds the places from the last earlier day on which a ranking was asked for, which
  // need not be yesterday.
  IdMap<int> today, before;
  FIELDS(day, today, before)
};

Json SearchClans(Call& call) {
  // Both the term and the names are put in upper case, so the case of the letters does not matter.
  const std::string term = ToUpper(Trim(call.body["term"].AsString()));
  SearchedClans found;
  for (const LocalServer::Clan* clan : AllClans(call)) {
    // An empty term is contained in every name, so without this check it would list clans at
    // random.
    if (term.empty() || ToUpper(clan->name).find(term) == std::string::npos) continue;
    found.clans.push_back({clan->name, MetadataOf(call, *clan),
                           static_cast<int>(clan->members.size()), clan->id, clan->clanType});
    // The hits come in the order of AllClans and are not ranked, so a better clan further back may
    // be left out.
    if (found.clans.size() == kMostFound) break;
  }
  return WriteJson(found);
}

// The one that has invited the player, then those that he can join, then the others; of these the
// best first.
std::vector<SuggestedClan> Suggest(Call& call) {
  const int score = call.Peek(call.PlayerId())["totalScore"].AsInt();
  // The order of these values is the order of the suggestions, as they are sorted by them.
  enum class Way { Invited, Open, Closed };
  std::vector<std::pair<Way, SuggestedClan>> clans;
  for (const LocalServer::Clan* clan : AllClans(call)) {
    // If the catalogue does not have the clan's minimum rank, no score is asked of the player.
    const auto rank = Catalogue::Current().ranks.Get(clan->minimumRank);
    const bool open = Catalogue::Current().clan->GetType(clan->clanType).allowApplication &&
                      !clan->IsFull() && (!rank || score >= rank->ScoreNeeded());
    const bool invites = std::ranges::count(clan->invited, call.PlayerId()) > 0;
    clans.push_back({invites ? Way::Invited
                     : open  ? Way::Open
                             : Way::Closed,
                     {clan->id, clan->name, static_cast<int>(clan->members.size()),
                      MetadataOf(call, *clan), clan->clanType}});
  }
  // The score is negated so that the highest comes first: an open clan with 500 stands before an
  // open one with 300, and both before a closed one with 900.
  std::ranges::stable_sort(clans, {}, [](const auto& entry) {
    return std::pair(entry.first, -entry.second.metadata.score);
  });
  return ConvertAll(clans, [](const auto& entry) { return entry.second; });
}

Json GetSuggestedClans(Call& call) {
  // Has to come before Suggest, which reads the clans' invitations as they stand at that moment.
  InviteNewcomer(call.PlayerLedger());
  std::vector<SuggestedClan> clans = Suggest(call);
  // The start is limited first, so that the room left for the size cannot be negative. Of 10
  // clans, a start of 8 and a size of 5 give the last 2; a start of 20 gives none.
  const int from = std::clamp<int>(call.body["from"].AsInt(), 0, std::ssize(clans));
  const int size = std::clamp<int>(call.body["size"].AsInt(), 0, std::ssize(clans) - from);
  return WriteJson(SuggestedClans{{clans.begin() + from, clans.begin() + from + size}});
}

// The one clan to which the garage invites a player without one.
Json GetRecruitClans(Call& call) {
  std::vector<SuggestedClan> clans = Suggest(call);
  const auto joinsAtOnce = [](const SuggestedClan& clan) {
    return Catalogue::Current().clan->GetType(clan.clanType).autoJoin;
  };
  // Takes the first match in the order of Suggest, so a clan that has invited the player is
  // preferred. If no clan lets players join at once, the answer is an empty list.
  const auto found = std::ranges::find_if(clans, joinsAtOnce);
  SuggestedClans answer;
  if (found != clans.end()) answer.clans.push_back(*found);
  return WriteJson(answer);
}

std::vector<LegionInfoInRank> RankedClans(Call& call) {
  std::vector<LegionInfoInRank> ranked;
  for (const LocalServer::Clan* clan : AllClans(call)) {
    const Metadata metadata = MetadataOf(call, *clan);
    ranked.push_back({.clanId = clan->id,
                      .score = metadata.score,
                      .name = clan->name,
                      .membershipCount = static_cast<int>(clan->members.size()),
                      .metadata = metadata});
  }
  std::ranges::stable_sort(ranked, std::greater(), &LegionInfoInRank::score);
  ClanPlaces& places = call.Shared<ClanPlaces>();
  // On the first ranking of a new day, the places last seen become the earlier ones. A clan that
  // was third then and is first now shows 3 as its previous rank for the whole day, however often
  // the ranking is asked for.
  if (const int64_t day = kDaily.Latest(call.now).number; day != places.day)
    places = {.day = day, .before = places.today};
  // Cleared on each call, so that clans which no longer exist do not stay in the map.
  places.today = {};
  for (int place = 0; LegionInfoInRank & clan : ranked) {
    clan.rank = clan.currentRank = places.today[clan.clanId] = ++place;
    // A clan without an earlier place gets its present one, and so seems not to have moved.
    clan.previousRank = places.before.ValueOr(clan.clanId, place);
  }
  return ranked;
}

Json GetTopClans(Call& call) {
  std::vector<LegionInfoInRank> clans = RankedClans(call);
  // A negative size has to become 0 before it turns into an unsigned number, where it would be
  // huge.
  const size_t count = std::max(call.body["pageSize"].AsInt(), 0);
  if (clans.size() > count) clans.resize(count);
  return WriteJson(HandlerResponses::LegionInfos{.clans = std::move(clans), .success = true});
}

Json GetClanPosition(Call& call) {
  // A place depends on the scores of all clans, so the whole ranking is built even for one.
  const std::vector<LegionInfoInRank> clans = RankedClans(call);
  const auto found = std::ranges::find(clans, IdIn(call.body["clanId"]), &LegionInfoInRank::clanId);
  return found == clans.end() ? Refusal{"no such clan"} : WriteJson(*found);
}

Json ListClans(Call& call) {
  HandlerResponses::LegionsExtraInfos answer{.success = true};
  const Json::Array& asked = call.body["clanIds"].Items();
  // Going through the clans and not the ids means that an unknown id is passed over without a
  // refusal, and that an id given twice yields one entry. The answer follows the order of
  // AllClans, not that of the request.
  for (const LocalServer::Clan* clan : AllClans(call)) {
    if (std::ranges::count(asked, clan->id, IdIn) == 0) continue;
    const auto type = Catalogue::Current().clan->GetType(clan->clanType);
    answer.clans.push_back({.publicID = clan->id,
                            .name = clan->name,
                            .metadata = MetadataOf(call, *clan),
                            .membershipCount = static_cast<int>(clan->members.size()),
                            .allowApplication = type.allowApplication,
                            .autoJoin = type.autoJoin});
  }
  return WriteJson(answer);
}

Json GetContributionRank(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  // Refuses a player without a clan. His own figures head the answer, and he also appears in the
  // list below.
  const ClanMember& own = OwnMembership(ledger);
  ClanContributionList list{{own.contribution, own.chestScore, own.claimedChests}};
  for (const ClanMember& member : OwnClan(ledger).members) {
    // The card supplies the public id; the private one is used only to mark the asker's own entry.
    const Player card = CardOf(call, member.player);
    list.clanContributions.push_back({.contribution = member.contribution,
                                      .user = {card.publicId, card.metadata.countryFlagId,
                                               card.name, card.vipInfo, card.metadata.rankId},
                                      .isPlayer = member.player == ledger.user.id,
                                      .levelInClan = member.level});
  }
  std::ranges::stable_sort(list.clanContributions, std::greater(),
                           &MemberContribution::contribution);
  // Places are given after sorting. Members with equal contributions get different places, in the
  // order of the member list.
  for (int place = 0; MemberContribution & entry : list.clanContributions) entry.position = ++place;
  return WriteJson(list);
}

// The strings are the names that requests use, and some differ from the functions:
// getTopClansByTrophies leads to GetTopClans, which ranks by the members' league scores.
const Routes kDirectoryRoutes("metagame.clanHandler",
                              {{"searchClans", SearchClans},
                               {"getSuggestedClans", GetSuggestedClans},
                               {"getRecruitClans", GetRecruitClans},
                               {"getTopClansByTrophies", GetTopClans},
                               {"getClanPositionInClansRanking", GetClanPosition},
                               {"listClansSummaries", ListClans},
                               {"getContributionRank", GetContributionRank}});

}  // namespace
}  // namespace LocalServer
