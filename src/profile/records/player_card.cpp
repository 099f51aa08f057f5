/*
 * Fills a player's profile from his user record. `Deserialize` runs one reader after another, and
 * each copies its part of the record and turns ids into catalogue definitions. Where the position
 * counts, as with decks, shells and tanks, an unknown id leaves a null in its place; collections
 * and medals drop it, while the flag, rank, level and leagues fall back to the first definition.
 * Lists are replaced and not extended, so a profile can be filled again, but optional parts that
 * the record lacks keep their former value.
 */
#include "profile/records/player_card.h"

#include "core/server_clock.h"
#include "data/clans/player_clan_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/medal_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_data.h"
#include "engine/base/strings.h"
#include "profile/profile.h"
#include "profile/records/gear_kinds.h"

namespace HandlerResponses {
namespace {

constexpr size_t kDeckSize = 4;

// Gives the profile something to show even for an unknown id, which is still logged by `Known`.
// The result is null if the list is empty, so it must not be taken for granted.
template <class T>
Def<T> KnownOrFirst(const DefinitionList<T>& list, UniqueId id, std::string_view what) {
  if (Def<T> found = Known(list, id, what)) return found;
  return list.Count() > 0 ? list[0] : nullptr;
}

// Turns counts by id into counts by definition. A count is copied as it stands, so an entry with
// zero stays in the map; only unknown ids are dropped.
template <class T>
OrderedMap<Def<T>, int> Counts(const DefinitionList<T>& list, const IdMap<int>& counts,
                               std::string_view what) {
  OrderedMap<Def<T>, int> known;
  for (const auto& [id, count] : counts) {
    if (const Def<T> data = Known(list, id, what)) known[data] = count;
  }
  return known;
}

void ReadIdentity(const UserProfile& record, User::Profile& profile) {
  const Catalogue& all = Catalogue::Current();
  profile.SetCountryFlag(KnownOrFirst(all.flags, record.countryFlagId, "flag"));
  profile.SetNickname(record.name);
  profile.SetIsPrime(record.isPrime);
  // VIP needs an end date that still lies ahead on the server's clock. A missing date or one equal
  // to the present moment means no VIP.
  profile.SetIsVip(record.vipEndingDate && ServerClock::Now() < *record.vipEndingDate);
  const Def<VipLevelData> vipLevel = all.vipLevels.GetByVipPoints(record.vipPoints);
  // Level 1 stands in when the catalogue has no level for these points.
  profile.SetVipLevel(vipLevel ? vipLevel->VipLevel() : 1);
  profile.SetExtratag(record.extraTag);
  profile.SetTotalRechargeDollars(record.estimatedExpenseDollars);
  // A record that does not say counts as identified.
  profile.SetIsIdentifiedGifter(record.isIdentifiedGifter.value_or(true));
}

void ReadStanding(const UserProfile& record, User::Profile& profile) {
  const Catalogue& all = Catalogue::Current();
  profile.SetRank(KnownOrFirst(all.ranks, record.rankId, "rank"));
  profile.SetPlayerLevel(KnownOrFirst(all.playerLevels, record.levelId, "level"));
  profile.SetLeague(KnownOrFirst(all.leagues, record.leagueId, "league"));
  profile.SetPreviousLeague(KnownOrFirst(all.leagues, record.previousLeague, "league"));
  profile.SetSubLeague(record.subLeague);
  profile.SetPreviousSubLeague(record.previousSubLeague);
  // The score arrives as text; whatever does not parse as an int counts as 0.
  profile.SetLeagueScore(ParseNumber<int>(record.leagueScore).value_or(0));
  profile.SetGlobalRank(record.globalRank);
  profile.SetBattleInfo(record.battleInfo);
  if (record.championshipMedal) profile.SetChampionshipMedal(*record.championshipMedal);

  // Without this, filling the same profile a second time would list each medal twice.
  profile.Medals().clear();
  for (const UniqueId id : record.medals) {
    if (Def<MedalData> medal = Known(all.medals, id, "medal")) profile.Medals().push_back(medal);
  }
  profile.SetStats({.Battles = record.totalBattles,
                    .Wins = record.totalWins,
                    .Loses = record.totalLoses,
                    .Kills = record.totalKills,
                    .Deaths = record.totalDeaths,
                    .ShotsFired = record.shotsFired,
                    .ShotsHit = record.shotsOnTarget,
                    .DistanceDriven = record.distanceDriven,
                    .Score = record.totalScore});
}

// Keeps each card at its index: an empty place and an unknown card both become null, so {A,
// unknown, C} still has C at index 2.
User::Profile::Deck DeckOf(const std::vector<std::optional<UniqueId>>& ids) {
  User::Profile::Deck deck;
  for (const auto& id : ids)
    deck.push_back(id ? Known(Catalogue::Current().powerUpCards, *id, "card") : nullptr);
  if (deck.size() < kDeckSize) deck.push_back(nullptr);
  return deck;
}

void ReadSupplies(const UserProfile& record, User::Profile& profile) {
  const Catalogue& all = Catalogue::Current();
  profile.SetUserCommanders(record.userCommanders);
  if (record.battleDeck) profile.SetBattleDeck(DeckOf(*record.battleDeck));
  profile.SetAmmo(Counts(all.ammo, record.ammoCollection, "ammunition"));
  profile.SetCards(Counts(all.powerUpCards, record.cardCollection, "card"));
  profile.SetTankToken(Counts(all.tankTokenDatas, record.tokenCollection, "token"));

  // An unknown shell takes up its slot as null, so that those after it do not move forward.
  User::Profile::Slots<AmmoItem> shells;
  for (const UniqueId id : record.equippedAmmos) {
    const Def<AmmoData> ammo = Known(all.ammo, id, "ammunition");
    shells.push_back(ammo ? ammo->CreateItem() : nullptr);
  }
  profile.SetEquippedAmmos(std::move(shells));
}

// Finds what the tank in this slot wears. The list of equipped ids may be shorter than the list of
// tanks; a slot past its end is looked up with the empty id. The id must belong to an owned piece,
// and the result is also null if that piece has no known definition, which `CreateItem` does not
// log.
template <class Kind>
std::shared_ptr<typename Kind::Item> WornIn(size_t slot, const Kind& kind,
                                            const UserProfile& record) {
  const std::vector<UniqueId>& equipped = record.*kind.equipped;
  const auto& owned = record.*kind.owned;
  const auto piece = std::ranges::find(owned, slot < equipped.size() ? equipped[slot] : UniqueId(),
                                       &UserCustom::id);
  return piece == owned.end() ? nullptr : kind.CreateItem(*piece);
}

// Builds the tank of one slot together with its gear. `slot` must be below the size of
// `equippedTanks`, as the loop in `ReadTroop` ensures. A tank that is equipped but missing from
// the owned tanks is still created, only without progress.
std::shared_ptr<TankItem> TankIn(size_t slot, const UserProfile& record,
                                 const User::Profile& owner) {
  const Def<TankData> data = Known(Catalogue::Current().tanks, record.equippedTanks[slot], "tank");
  if (!data) return nullptr;
  const auto owned = std::ranges::find(record.tanks, data->UniqueId(), &UserTank::tankId);
  const auto tank = CreateTank(data, owned == record.tanks.end() ? nullptr : &*owned, owner);
  tank->SetEquippedDecal(WornIn(slot, kDecals, record));
  tank->SetEquippedPattern(WornIn(slot, kPatterns, record));
  tank->SetEquippedDrone(WornIn(slot, kDrones, record));
  tank->SetEquippedTrail(WornIn(slot, kTrails, record));
  return tank;
}

// The profile holds the gear twice, on each tank and in lists by slot; both refer to the same
// items, since the lists are filled from the tanks.
void ReadTroop(const UserProfile& record, User::Profile& profile) {
  const size_t slots = record.equippedTanks.size();
  profile.SetEquippedTankIndex(record.equippedTankIndex);
  // Sizes all the lists alike and clears what an earlier record left, so the loop can write by
  // index.
  profile.EquippedTanks().assign(slots, nullptr);
  profile.EquippedDecals().assign(slots, nullptr);
  profile.EquippedPatterns().assign(slots, nullptr);
  profile.EquippedDrones().assign(slots, nullptr);
  profile.EquippedTrails().assign(slots, nullptr);
  for (size_t slot = 0; slot < slots; ++slot) {
    const auto tank = profile.EquippedTanks()[slot] = TankIn(slot, record, profile);
    // Without a tank the gear of the slot stays null, even if the record names some.
    if (!tank) continue;
    profile.EquippedDecals()[slot] = tank->EquippedDecal();
    profile.EquippedPatterns()[slot] = tank->EquippedPattern();
    profile.EquippedDrones()[slot] = tank->EquippedDrone();
    profile.EquippedTrails()[slot] = tank->EquippedTrail();
  }
  // An index outside the slots leaves the equipped tank as it was. A negative one would become a
  // huge `size_t` and fail the same test.
  if (const size_t active = record.equippedTankIndex; active < slots)
    profile.SetEquippedTank(profile.EquippedTanks()[active]);
}

enum class Detail { NameOnly, Full };

// Even with `Full`, a clan without metadata gets only its id and name; the member count is left
// out too.
PlayerClanSummary SummaryOf(const Clans::UserClanInfo& info, Detail detail) {
  if (detail == Detail::NameOnly || !info.metadata)
    return {.publicId = info.clanId, .name = info.name};
  return {.publicId = info.clanId,
          .name = info.name,
          .minimumRank = info.metadata->minimumRank,
          .badgeInfo = info.metadata->badgeInfo,
          .score = info.metadata->score,
          .membershipCount = info.membershipCount};
}

// Keeps the first entry of each clan id and ignores repeats, so ids {5, 8, 5} give two summaries.
// The search is linear.
std::vector<PlayerClanSummary> SummariesOf(const std::vector<Clans::UserClanInfo>& infos,
                                           Detail detail) {
  std::vector<PlayerClanSummary> clans;
  for (const Clans::UserClanInfo& info : infos) {
    const bool listed =
        std::ranges::find(clans, info.clanId, &PlayerClanSummary::publicId) != clans.end();
    if (!listed) clans.push_back(SummaryOf(info, detail));
  }
  return clans;
}

// Sorts the clans by the player's standing with them and picks his own, `Clan`, from the approved
// ones.
std::shared_ptr<PlayerClanData> ClansOf(const Clans::UserClansList& lists) {
  auto clans = std::make_shared<PlayerClanData>(
      PlayerClanData{.Approved = SummariesOf(lists.approved, Detail::Full),
                     .Denied = SummariesOf(lists.denied, Detail::NameOnly),
                     .Banned = SummariesOf(lists.banned, Detail::NameOnly),
                     .PendingApplications = SummariesOf(lists.pendingApplications, Detail::Full),
                     .PendingInvites = SummariesOf(lists.pendingInvites, Detail::Full)});
  for (const PlayerClanSummary& approved : clans->Approved) {
    // The search succeeds each time, because each summary was made from an entry of this same
    // list, and it finds the very entry that `SummariesOf` kept.
    const auto info =
        std::ranges::find(lists.approved, approved.publicId, &Clans::UserClanInfo::clanId);
    // An approved clan without metadata cannot become `Clan`. Of several that have it, the last
    // one stays.
    if (!info->metadata) continue;
    // A copy, so `levelInClan` and `isSummary` are set on it and not on the entry in `Approved`.
    clans->Clan = std::make_shared<PlayerClan>(approved);
    clans->Clan->levelInClan = info->level;
    clans->Clan->isSummary = true;
  }
  return clans;
}

void ReadClan(const UserProfile& record, User::Profile& profile) {
  profile.SetClanId(record.clanId);
  profile.SetClanName(record.clanName);
  profile.SetClanLevel(record.clanLevel);
  if (record.clans) profile.SetPlayerClan(ClansOf(*record.clans));
}

}  // namespace

void LogUnknown(std::string_view what, UniqueId id) {
  if (!id.IsEmpty()) Log::Warning("Skipped in the user record: unknown {} {}", what, id.ToString());
}

// Without `owned` the tank comes as its definition makes it, apart from the owner's commander
// modifier.
std::shared_ptr<TankItem> CreateTank(const Def<TankData>& data, const UserTank* owned,
                                     const User::Profile& owner) {
  const std::shared_ptr<TankItem> tank = data->CreateItem();
  tank->SetCommanderModifier(owner.CommanderModifier());
  if (!owned) return tank;

  const UserPartsLevels& levels = owned->partsLevels;
  tank->PartsUpgrades().SetFromInfo({levels.muzzle, levels.turret, levels.chassis, levels.track,
                                     levels.engine, levels.accessoryWeapon});
  // Negative points count as none: -5 becomes 0.
  tank->SetTechPoints(std::max(owned->techTreePoints, 0));
  for (const UserTechUpgrade& node : owned->techUpgrades)
    tank->TechTreeState().InjectNodeUpgraded(node.upgradeId);
  if (owned->techSkill) tank->TechTreeState().InjectTechSkillNode(*owned->techSkill);
  return tank;
}

std::shared_ptr<User::Profile> Create(const UserProfile& record) {
  const auto card = std::make_shared<User::Profile>(record.publicId);
  Deserialize(record, *card);
  return card;
}

// The order matters. `ReadTroop` hands the profile to `CreateTank`, which reads the commander
// modifier from it, so `ReadSupplies` has to set the commanders first.
void Deserialize(const UserProfile& record, User::Profile& profile) {
  ReadIdentity(record, profile);
  ReadStanding(record, profile);
  ReadSupplies(record, profile);
  ReadTroop(record, profile);
  ReadClan(record, profile);
}

}  // namespace HandlerResponses
