/*
 * Runs the bounty war of a championship: players buy suits of shells, cards, drones and customs,
 * equip them, and fight with them in lent tanks. A player's state is the Loadout of his
 * contestant, and LoadoutOf brings it up to date before it is shown, changed by a route, or lent.
 * The routes find the player's Seat, change the loadout and answer with it. LendTo puts the
 * loadout and the round's tanks into a battle's Seating. The two hooks at the end find the seat
 * again through the entry in the stake, to reduce the stock and to pay medals. AddBountyWar
 * describes the war in the championship's record.
 */
#include "local_server/features/championships/bounty_war.h"

#include "data/catalogue.h"
#include "data/competitions/championship_rules.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/progress/rank_data.h"
#include "data/tokens/token_kinds.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

using HandlerResponses::BountyItemType;
using HandlerResponses::BountyPack;
using HandlerResponses::BountyPackItem;
using HandlerResponses::BountyStockItem;
using Loadout = HandlerResponses::ChampionshipExtendBattleInfo;

// The first limits the ids in one call of SetEquipItemIds; the second is where more double battles
// stop raising the price in LendTo.
constexpr int kSlots = 3, kMostDoubles = 9;

// The kinds of suit are tested one after another and not as alternatives, so a suit that matches
// several gives the items of each. Only shells carry a limit; the 0 of the others means none to
// Stock.
std::vector<BountyPackItem> ItemsOf(const Def<BountyWarSuitData>& suit) {
  std::vector<BountyPackItem> items;
  const auto add = [&](const auto& piece, const auto& entry, BountyItemType type, int limit = 0) {
    items.push_back({.id = IdOf(piece),
                     .durationHours = entry.DurationHours,
                     .num = entry.Amount,
                     .limit = limit,
                     .type = type});
  };
  if (const auto ammo = suit.As<BountyWarAmmoSuitData>())
    for (const auto& entry : ammo->Ammos())
      add(entry.Ammo, entry, BountyItemType::Ammo, entry.Limit);
  if (const auto cards = suit.As<BountyWarPowerUpCardSuitData>())
    for (const auto& entry : cards->PowerUpCards()) add(entry.Card, entry, BountyItemType::Card);
  if (const auto drones = suit.As<BountyWarDroneSuitData>())
    for (const auto& entry : drones->Drones()) add(entry.Drone, entry, BountyItemType::Drone);
  // A custom that is not a pattern is listed as a decal.
  if (const auto customs = suit.As<BountyWarDecorateSuitData>())
    for (const auto& entry : customs->Customs())
      add(entry.Custom, entry,
          entry.Custom.template As<TankPatternData>() ? BountyItemType::Pattern
                                                      : BountyItemType::Decal);
  return items;
}

BountyPack PackOf(const Def<BountyWarSuitData>& suit) {
  BountyPack pack{.items = ItemsOf(suit)};
  // A suit that is not a priced one keeps the record's defaults for price and rank.
  if (const auto priced = suit.As<BountyWarPricedSuitData>()) {
    pack.price = priced->Price();
    pack.rankUnlocked = IdOf(priced->UnlockedRank());
  }
  if (const auto cards = suit.As<BountyWarPowerUpCardSuitData>()) pack.viewType = cards->ViewType();
  return pack;
}

// A round without skills gives an empty list, and Fits then refuses every skill.
std::vector<UniqueId> SkillsOf(const BountyWarRound& round) {
  std::vector<UniqueId> types;
  if (round.skills)
    for (const auto& type : round.skills->Nodes()) types.push_back(IdOf(type));
  return types;
}

// Only for a seat in a series that has a bounty war. Rounds count from 0, and `at` throws for one
// that the content does not have.
const BountyWarRound& RoundContent(Transaction& transaction, const Seat& seat) {
  return seat.group->edition.Series().bountyWar->rounds.at(RoundOf(transaction, seat));
}

std::vector<UniqueId>& SlotsOf(Loadout& loadout, BountyItemType type) {
  switch (type) {
    case BountyItemType::Drone:
      return loadout.equipDrone;
    case BountyItemType::Pattern:
      return loadout.equipPattern;
    case BountyItemType::Decal:
      return loadout.equipDecal;
    case BountyItemType::Ammo:
      return loadout.equipAmmo;
    case BountyItemType::Card:
      return loadout.equipCard;
    // Skills take the return after the switch, so the function ends with a valid reference in any
    // case.
    case BountyItemType::Tech:
      break;
  }
  return loadout.equipTech;
}

// Shells are equipped by the id of their definition, everything else by the id of the single
// piece. The cast only serves SlotsOf, and nothing is written through it.
bool IsIn(const Loadout& loadout, const BountyStockItem& item) {
  const auto& slots = SlotsOf(const_cast<Loadout&>(loadout), item.type);
  return std::ranges::count(slots, item.type == BountyItemType::Ammo ? item.id : item.uniqueId) > 0;
}

// The second round starts with other skills, and its double battles are cheap again.
Loadout& LoadoutOf(Transaction& transaction, const Seat& seat) {
  Loadout& loadout = seat.contestant->loadout;
  const std::string round = RoundOf(transaction, seat) == 0 ? "round1" : "round2";
  // The exchange stores the present round and yields the previous one, so the reset happens once:
  // the next call finds "round2" there already.
  if (std::exchange(loadout.round, round) == "round1" && round == "round2") {
    loadout.equipTech.clear();
    loadout.doubleNum = 0;
  }
  // Expired items must go before the slots are checked, or their slots would remain filled. An
  // item that ends exactly now is still kept, and so is one without an end.
  std::erase_if(loadout.stock, [&](const BountyStockItem& item) {
    return item.expireTime && *item.expireTime < transaction.now;
  });
  // Empties the slots whose piece is gone or used up; the id is cleared in place, so the other
  // slots keep their positions. Shells are left out because their slots hold definition ids, which
  // this search by piece would not find.
  for (const BountyItemType type : {BountyItemType::Drone, BountyItemType::Pattern,
                                    BountyItemType::Decal, BountyItemType::Card}) {
    for (UniqueId& id : SlotsOf(loadout, type)) {
      const auto piece = std::ranges::find(loadout.stock, id, &BountyStockItem::uniqueId);
      if (piece == loadout.stock.end() || piece->num <= 0) id = {};
    }
  }
  // This flag is derived from the slots, so it comes after they have been cleaned.
  for (BountyStockItem& item : loadout.stock) item.isEquip = IsIn(loadout, item);
  return loadout;
}

// The player's seat in the bounty war with this id.
Seat SeatIn(Ledger& ledger, const Json& body) {
  // The request names a championship, while seats are found by series. So each series with a
  // bounty war is tried until the player's group in it belongs to that championship.
  const UniqueId championship = IdIn(body["championshipId"]);
  for (const ChampionshipSeries& series : ContentOf<ChampionshipContent>().series) {
    const Seat seat =
        series.bountyWar ? SeatOf(ledger.transaction, ledger.user.id, series.name) : Seat();
    if (seat && seat.group->championship == championship) return seat;
  }
  throw Refusal{"not signed up for this bounty war"};
}

// Shells and cards are counted, and last as long as the newest of them. The rest comes in pieces.
void Stock(Loadout& loadout, const BountyPackItem& item, DateTime now) {
  const DateTime end = now + Hours(item.durationHours);
  const bool isCounted = item.type == BountyItemType::Ammo || item.type == BountyItemType::Card;
  const auto held = std::ranges::find(loadout.stock, item.id, &BountyStockItem::id);
  if (isCounted && held != loadout.stock.end()) {
    // With 8 held and a limit of 10, a pack of 3 would make 11 and is refused as a whole; a pack
    // of 2 fits.
    if (item.limit > 0 && held->num + item.num > item.limit) throw Refusal{"the stock is full"};
    held->num += item.num;
    held->expireTime = end;
    return;
  }
  // Three shells become one entry with the number 3, and three drones become three entries of 1,
  // each with its own id to equip it by. An amount of 0 still gives one piece of the uncounted
  // kinds.
  for (int piece = 0; piece < (isCounted ? 1 : std::max(item.num, 1)); ++piece) {
    loadout.stock.push_back({.uniqueId = UniqueId::Generate(),
                             .id = item.id,
                             .num = isCounted ? item.num : 1,
                             .limit = item.limit,
                             .type = item.type,
                             .expireTime = end,
                             .durationHours = item.durationHours});
  }
}

Json BuyPack(Ledger& ledger, const Json& body) {
  const Seat seat = SeatIn(ledger, body);
  const auto& suits = RoundContent(ledger.transaction, seat).suits;
  const auto suit =
      std::ranges::find(suits, IdIn(body["packId"]), [](const auto& each) { return IdOf(each); });
  if (suit == suits.end()) throw Refusal{"this round does not sell that"};
  const BountyPack pack = PackOf(*suit);
  const auto& ranks = Catalogue::Current().ranks;
  // Ranks are compared by their position in the catalogue. A pack whose rank is not found there is
  // open to everybody.
  if (const auto rank = ranks.Get(pack.rankUnlocked);
      rank && ranks.IndexOf(ranks.Get(ledger.user.rankId)) < ranks.IndexOf(rank))
    throw Refusal{"the rank is too low"};
  // Updating first removes expired shells and cards, which would otherwise count towards the limit
  // and gain a new end along with the purchase.
  Loadout& loadout = LoadoutOf(ledger.transaction, seat);
  for (const BountyPackItem& item : pack.items) Stock(loadout, item, ledger.now);
  Ledger::Take(ledger.user.hardCurrency, pack.price);
  // Updated once more, since the new entries do not know yet whether they are equipped: shells can
  // be in a slot by their id before they are bought again.
  return WriteJson(LoadoutOf(ledger.transaction, seat));
}

bool Fits(const Loadout& loadout, const std::vector<UniqueId>& skills, BountyItemType type,
          UniqueId id) {
  // An empty id stands for an empty slot, and fits any type.
  if (id.IsEmpty()) return true;
  // Skills are not bought, so they are checked against the round and not against the stock.
  if (type == BountyItemType::Tech) return std::ranges::count(skills, id) > 0;
  return std::ranges::any_of(loadout.stock, [&](const BountyStockItem& item) {
    return item.type == type && (type == BountyItemType::Ammo ? item.id : item.uniqueId) == id;
  });
}

Json SetEquipItemIds(Ledger& ledger, const Json& body) {
  const Seat seat = SeatIn(ledger, body);
  Loadout& loadout = LoadoutOf(ledger.transaction, seat);
  const auto type = FromJson<BountyItemType>(body["type"]);
  auto ids = FromJson<std::vector<UniqueId>>(body["itemIds"]);
  // An unreadable type or list is refused, and so are four ids or more; a shorter list is
  // accepted.
  if (!type || !ids || std::ssize(*ids) > kSlots) throw Refusal{"no such loadout"};
  const std::vector<UniqueId> skills = SkillsOf(RoundContent(ledger.transaction, seat));
  // All ids are checked before the slots are replaced, so a refusal leaves the old selection in
  // place.
  for (size_t i = 0; i < ids->size(); ++i) {
    const UniqueId id = (*ids)[i];
    if (!Fits(loadout, skills, *type, id)) throw Refusal{"the player does not have that"};
    // Empty slots may repeat, and so may skills. Two slots with the same card, drone, custom or
    // shell are refused.
    if (!id.IsEmpty() && *type != BountyItemType::Tech && std::ranges::count(*ids, id) > 1)
      throw Refusal{"one piece cannot be in two places"};
  }
  SlotsOf(loadout, *type) = std::move(*ids);
  return WriteJson(LoadoutOf(ledger.transaction, seat));
}

Json SetIsDouble(Ledger& ledger, const Json& body) {
  const Seat seat = SeatIn(ledger, body);
  LoadoutOf(ledger.transaction, seat).isDouble = body["isDouble"].AsBool();
  // Nothing that LoadoutOf derives depends on this flag, so the answer needs no second update.
  return WriteJson(seat.contestant->loadout);
}

const Routes kBountyWarRoutes("metagame.championshipHandler",
                              {{"buyPack", Booked(BuyPack)},
                               {"setEquipItemIds", Booked(SetEquipItemIds)},
                               {"setIsDouble", Booked(SetIsDouble)}});

const OnLentUsed kUseStock([](Ledger& ledger, const Seating& seating, UniqueId definition,
                              int used) {
  const Seat seat =
      SeatWithEntry(ledger.transaction, ledger.user.id, IdIn(seating.stake[kEntryStake]));
  // Without a seat for this entry, there is no stock here to reduce.
  if (!seat) return;
  auto& stock = seat.contestant->loadout.stock;
  const auto item = std::ranges::find(stock, definition, &BountyStockItem::id);
  // The number stops at 0: with 2 left and 3 used, 0 remain. The entry itself stays until it
  // expires, and LoadoutOf empties the slot of a card that has reached 0.
  if (item != stock.end()) item->num = std::max(item->num - used, 0);
});

const OnBattleEnd kPayMedals([](Ledger& ledger, const BattleEnd& battle) {
  // Medals are paid only for battles with a lent troop, such as LendTo sets up.
  if (!battle.seating.lent) return;
  const Seat seat =
      SeatWithEntry(ledger.transaction, ledger.user.id, IdIn(battle.seating.stake[kEntryStake]));
  if (!seat) return;
  const auto& medals = seat.group->edition.Series().bountyWar->medalsByPlace;
  const int place = battle.Place();
  const Def<TokenData> medal = Catalogue::Current().Find<CommanderMedalData>("CommanderMedal");
  // Places start at 1 and the list at 0. With three entries, place 3 takes the last one, and place
  // 4 gets nothing.
  if (place >= 1 && place <= std::ssize(medals))
    Ledger::Add(ledger.user.tokenCollection[IdOf(medal)], medals[place - 1]);
});

}  // namespace

// The edition must belong to a series with a bounty war, as its content is used without a check.
void AddBountyWar(Transaction& transaction, UniqueId player, const Edition& edition,
                  HandlerResponses::Championship& record) {
  const BountyWarContent& war = *edition.Series().bountyWar;
  record.modeDouble = true;
  for (size_t i = 0; i < war.rounds.size(); ++i) {
    // These keys must match the round names that LoadoutOf writes, "round1" and "round2".
    HandlerResponses::ChampionshipExtend& round = record.extend[fmt::format("round{}", i + 1)];
    for (const Def<TankData>& tank : war.rounds[i].tanks) round.tanks.push_back(IdOf(tank));
    round.techTrees = SkillsOf(war.rounds[i]);
    for (const auto& suit : war.rounds[i].suits) round.packs[IdOf(suit)] = PackOf(suit);
  }
  const Def<TokenData> medal = Catalogue::Current().Find<CommanderMedalData>("CommanderMedal");
  // The position in the list is the place: for {5, 3, 1} the second entry says that place 2 earns
  // 3 medals.
  for (int place = 1; const int medals : war.medalsByPlace)
    record.battle.push_back({place++, {{.id = IdOf(medal), .amount = medals}}});
  const Seat seat = SeatOf(transaction, player, edition.series);
  // A player without a seat, or whose seat is in another edition of the series, sees a fresh
  // loadout in the first round.
  record.battleInfo = seat && seat.group->edition.id == edition.id ? LoadoutOf(transaction, seat)
                                                                   : Loadout{.round = "round1"};
  // The pool is read from the record itself, so the caller must have filled it in before.
  record.historyRank = {LastRanking(transaction, edition), record.costPool};
}

void LendTo(Transaction& transaction, const Seat& seat, Seating& seating) {
  // Brought up to date first, so that expired or used-up pieces do not go into the battle in a
  // slot.
  const Loadout& loadout = LoadoutOf(transaction, seat);
  const ChampionshipSeries& series = seat.group->edition.Series();
  LentTroop& lent = seating.lent.emplace();
  for (const Def<TankData>& tank : RoundContent(transaction, seat).tanks)
    lent.tanks.push_back(IdOf(tank));
  lent.loadout = loadout;
  seating.stake.Set("double", loadout.isDouble);
  // A double battle costs extra, on top of what the seating already charges. The price follows the
  // number of doubles so far, up to the cap: 12 are counted as 9.
  if (loadout.isDouble)
    seating.hardCurrency += ChampionshipRules::BurnCost(series.burnCost, series.burnBaseMultiplier,
                                                        series.burnCostMultiplier,
                                                        std::min(loadout.doubleNum, kMostDoubles));
}

}  // namespace LocalServer
