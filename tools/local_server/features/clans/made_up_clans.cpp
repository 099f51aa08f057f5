/*
 * Builds clans of made-up players from a content file. The list of made-up players is cut up by
 * position: first those without a clan, then one block of equal size for each clan, in the order
 * of the file. MadeUpClan goes from a clan to its members, and EnterHomeClan from a player's
 * position to his clan; both must use the same arithmetic, or a player's record and his clan would
 * disagree. Ids come from the clans' names, so they need not be stored.
 */
#include "local_server/features/clans/made_up_clans.h"

#include "data/catalogue.h"
#include "data/clans/clan_badge_data.h"
#include "data/clans/clan_data.h"
#include "data/progress/rank_data.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "metagame/records/clans/clan_lists.h"
#include "platform/localization/localization_key.h"

namespace LocalServer {
namespace {

// Shape, overlay and symbol are asset names that IdNamed looks up. Three colors are needed, since
// BadgeFrom reads them with at(), which throws if there are fewer.
struct MadeUpBadge {
  std::string shape, overlay, symbol;
  std::vector<std::string> colors;  // In this order.
  FIELDS(shape, overlay, symbol, colors)
};

// Definitions are named by texts, since a world without a catalogue reads this, too.
struct MadeUpClanContent {
  std::string name, description;  // The description is the key of a text.
  MadeUpBadge badge;
  int clanType = 0;
  std::string minimumRank;
  int64_t totalScore = 0;
  FIELDS(name, description, badge, clanType, minimumRank, totalScore)
};

// The order and number of the clans decide who belongs where, so adding one or changing
// freePlayers moves players to other clans.
struct ClansContent {
  static constexpr char kFile[] = "clans.json";
  int freePlayers = 0;
  std::vector<MadeUpClanContent> clans;
  FIELDS(freePlayers, clans)
};

// The same name gives the same id each time. A renamed clan is therefore a new one, and names must
// not occur twice.
UniqueId IdOfMadeUp(const MadeUpClanContent& clan) {
  return UniqueId::GenerateName(UniqueId::NamespaceX500, "clan " + clan.name);
}

// Gives an empty id if no definition has the name.
UniqueId IdNamed(const auto& definitions, const std::string& name) {
  for (const auto& definition : definitions) {
    if (definition->AssetName() == name) return IdOf(definition);
  }
  return {};
}

ClanBadgeInfo BadgeFrom(const MadeUpBadge& badge) {
  const Catalogue& all = Catalogue::Current();
  return {.Shape = IdNamed(all.clanBadgeShapes, badge.shape),
          .Overlay = IdNamed(all.clanBadgeOverlays, badge.overlay),
          .Symbol = IdNamed(all.clanBadgeSymbols, badge.symbol),
          .ShapeColor = badge.colors.at(0),
          .OverlayColor = badge.colors.at(1),
          .SymbolColor = badge.colors.at(2)};
}

// Rounds down: 1005 players, 100 of them free, and 20 clans make 45 for each, and the last 5
// players stay without a clan. The content must have at least one clan.
int MembersOfEach() {
  const ClansContent& content = ContentOf<ClansContent>();
  const int players = static_cast<int>(MadeUpPlayers().size()) - content.freePlayers;
  return players / static_cast<int>(content.clans.size());
}

// The strongest member is the leader.
int HomeRole(int placeInClan) {
  const int better = MembersOfEach() - 1 - placeInClan;
  return better == 0   ? kLeader
         : better == 1 ? kDeputy
         : better <= 3 ? kOfficer
         : better <= 7 ? kMember
                       : kRecruit;
}

}  // namespace

std::vector<UniqueId> MadeUpClanIds() {
  return ConvertAll(ContentOf<ClansContent>().clans, IdOfMadeUp);
}

// Gives an empty Clan for an id that is not one of the made-up clans.
Clan MadeUpClan(Transaction& transaction, UniqueId id) {
  const ClansContent& content = ContentOf<ClansContent>();
  const auto found = std::ranges::find(content.clans, id, IdOfMadeUp);
  if (found == content.clans.end()) return {};
  Clan clan{.id = id,
            .name = found->name,
            .description = found->description,
            .clanType = found->clanType,
            .minimumRank = IdNamed(Catalogue::Current().ranks, found->minimumRank),
            .badge = BadgeFrom(found->badge),
            .totalScore = found->totalScore};
  const int count = MembersOfEach();
  const int first = content.freePlayers + static_cast<int>(found - content.clans.begin()) * count;
  for (int place = 0; place < count; ++place) {
    // Shares rise evenly with the place and add up to the total, except for what rounding takes
    // off: a score of 1000 among 4 members gives 100, 200, 300 and 400.
    const int64_t share = found->totalScore * (place + 1) * 2 / (count * (count + 1));
    clan.members.push_back({.player = MadeUpPlayers()[first + place].id,
                            .level = HomeRole(place),
                            .contribution = share,
                            .chestScore = share});
  }
  // What has happened lately, so that a new member finds a log. Whoever joined did so before the
  // first gift that the clan's store remembers, since it may come from them.
  const auto name = [&](int place) { return NameOf(transaction, clan.members[place].player); };
  const DateTime now = transaction.now;
  const std::string leader = name(count - 1);
  // The one promoted stands four below the leader, which is the highest place with the role
  // kMember in HomeRole. A clan needs at least five members for this.
  clan.notices = {
      {"promote", leader, name(count - 5), std::to_string(int{kMember}), now - Hours(31)},
      {"constructionLevelUp", "", "", std::to_string(clan.Level()), now - Days(3)},
      {"jionClan", name(0), "", "", now - Days(4)},
      {"jionClan", name(1), "", "", now - Days(5)}};
  return clan;
}

// Only texts with this prefix are keys to translate; any other description is returned as it was
// written.
std::string DescriptionIn(std::string_view language, const Clan& clan) {
  return clan.description.starts_with("madeUpClan.")
             ? LocalizationKey(clan.description).GetLocalizedWithLanguage(language)
             : clan.description;
}

void EnterHomeClan(Json& record, int index) {
  const ClansContent& content = ContentOf<ClansContent>();
  // With 100 free players and 45 to a clan, index 195 is place 95, so clan 2 and place 5 in it. A
  // negative place needs its own test, since -1 / 45 is 0 and would pass for the first clan.
  const int place = index - content.freePlayers, number = place / MembersOfEach();
  if (place < 0 || number >= std::ssize(content.clans)) return;
  const MadeUpClanContent& clan = content.clans[number];
  record.Set("clanId", IdOfMadeUp(clan));
  record.Set("clanName", clan.name);
  // Goes through a Clan, so that the level is reckoned from the score just as for the clan itself.
  record.Set("clanLevel", Clan{.totalScore = clan.totalScore}.Level());
  HandlerResponses::Clans::UserClansList lists;
  lists.approved.push_back(
      {.clanId = IdOfMadeUp(clan),
       .name = clan.name,
       .metadata = HandlerResponses::Clans::Metadata{.badgeInfo = BadgeFrom(clan.badge)},
       .membershipCount = MembersOfEach(),
       .level = HomeRole(place % MembersOfEach())});
  record.Set("clans", WriteJson(lists));
}

}  // namespace LocalServer
