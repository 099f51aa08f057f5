// The clan's store: gift packs that share a box with the clan, cards that a tank wears, and a few
// shells for each member. It opens anew each week, and what it has sold that week makes it cheaper.
#include "core/types/convert_all.h"
#include "data/catalogue.h"
#include "data/clans/clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/clans/social_goods.h"
#include "data/packs/pack_item_data.h"
#include "data/store/discount.h"
#include "engine/fields/mapping.h"
#include "engine/math/random.h"
#include "local_server/economy/pack_sale.h"
#include "local_server/features/clans/clans.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/game_data/sections.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "local_server/world/timers.h"
#include "metagame/records/clans/clan_gifts.h"
#include "metagame/records/game_data/clan_store.h"

namespace LocalServer {
namespace {

using HandlerResponses::ClanItemType;
using HandlerResponses::Clans::ClanPackBox;
using HandlerResponses::Clans::ClanStore;
using HandlerResponses::Clans::ClanUserCard;
using HandlerResponses::Clans::PackBoxRewards;
using HandlerResponses::Clans::StoreCardInfo;
using HandlerResponses::Clans::StoreItemInfo;
using HandlerResponses::Clans::StoreMemberScore;
using HandlerResponses::Clans::StorePackInfo;

// Keeps one record of store sales for each clan and answers the clients' requests about it.
// SalesOf is the way in: before it hands out the record it closes a week that is over, drops old
// boxes and cards, and lets made-up members make the purchases that have fallen due. Real and
// made-up purchases then go through the same SellPack and SellCard, which raise the score, open
// boxes and write notices. The score picks the discount, but each player pays by the score last
// told to him, so GetClanStore must come before a purchase in each new week. Private ids are
// stored, and the Told functions swap them for public ones on the way to a client.
constexpr Schedule kStoreWeeks = kWeekly;
// How often made-up members buy something. A new member sees what was sold in the last days.
constexpr double kHoursBetweenSales = 7;
// The first limits how far back a newly opened record is filled with made-up sales. The second
// keeps a box in the list for some days after it was made, even when it can no longer be claimed.
constexpr int kDaysOfHistory = 2, kDaysBoxesAreKept = 4;
// Result codes for ClaimPackBox. They go to the client as the first field of PackBoxRewards, while
// other failures are thrown as Refusal.
constexpr int kGoodClaim = 0, kExpiredClaim = 1, kNoneLeft = 2;

// Players are named by their private ids here, except in `record.playerInfos`.
struct ClanSales {
  static constexpr char kKey[] = "clanStore";

  // The number of the store week that the record belongs to. At -1 no week has been opened yet, so
  // SalesOf has none to settle.
  int64_t edition = -1;
  ClanStore record;
  // Boxes are not tied to the week: SalesOf clears the cards and replaces the record when a new
  // week opens, but a box stays until its own time is up.
  std::vector<ClanPackBox> boxes;
  std::vector<ClanUserCard> cards;
  // When the next made-up purchase is due. It is stored, so purchases missed while nobody asked
  // for the store are made up for later, each with its own time.
  DateTime nextSale;
  FIELDS(edition, record, boxes, cards, nextSale)
};

// The store's score as a player's client knows it.
struct ToldScore {
  static constexpr char kKey[] = "clanStoreTold";
  // A score counts only for the week in which it was told. A player who has not yet loaded the
  // store still has -1 here, and Cheaper refuses him.
  int64_t edition = -1;
  int score = 0;
  FIELDS(edition, score)
};

const ClanStoreData& Wares() { return Catalogue::Current().clan->Store(); }

// A client must not learn the private ids of others.
UniqueId SeenBy(Ledger& ledger, UniqueId player) {
  return player == ledger.user.id ? player : ledger.transaction.PublicIdOf(player);
}

void HideIds(Ledger& ledger, std::vector<UniqueId>& players) {
  for (UniqueId& player : players) player = SeenBy(ledger, player);
}

// Takes the record by value on purpose: the ids are replaced in a copy, as the stored record must
// keep private ids for the lookups by buyer. `playerInfos` needs no change because it holds public
// ids already.
ClanStore Told(Ledger& ledger, ClanStore record) {
  for (StoreCardInfo& card : record.cardInfos) HideIds(ledger, card.uids);
  for (StoreItemInfo& item : record.itemInfos) item.uid = SeenBy(ledger, item.uid);
  for (StorePackInfo& pack : record.packInfos) pack.uid = SeenBy(ledger, pack.uid);
  return record;
}

ClanPackBox Told(Ledger& ledger, ClanPackBox box) {
  box.buyerId = SeenBy(ledger, box.buyerId);
  HideIds(ledger, box.claimUids);
  return box;
}

ClanUserCard Told(Ledger& ledger, ClanUserCard card) {
  card.buyerId = SeenBy(ledger, card.buyerId);
  return card;
}

// The element type picks the overload of Told, so a new kind of record needs its own overload
// before it can be sent this way.
template <class T>
auto ToldAll(Ledger& ledger, const std::vector<T>& records) {
  return ConvertAll(records, [&](const T& record) { return Told(ledger, record); });
}

// Finds the member's entry, or adds one with no claims. The reference points into a vector, so
// another call that adds an entry can leave it dangling: finish with one member before asking for
// the next.
StoreMemberScore& ScoreOfMember(Transaction& transaction, ClanSales& sales, UniqueId player) {
  const UniqueId publicId = transaction.PublicIdOf(player);
  auto& scores = sales.record.playerInfos;
  const auto known = std::ranges::find(scores, publicId, &StoreMemberScore::publicId);
  return known == scores.end() ? scores.emplace_back(StoreMemberScore{.publicId = publicId})
                               : *known;
}

// Sells a gift pack, whose contents the buyer has got already. Each time that the clan has bought
// as many packs as an assistance pack asks for, it gets that pack's box from the game.
void SellPack(Transaction& transaction, Clan& clan, ClanSales& sales, UniqueId buyer,
              const SocialPackItemData& pack, DateTime time) {
  // Opens the box that belongs to a pack and tells the clan. A pack without a member pack opens
  // nothing. A box from an assistance pack has no buyer, so its buyer id and name stay empty.
  const auto open = [&](const SocialPackItemData& from) {
    const Def<SocialMemberItemData>& box = from.MemberPack();
    if (!box) return;
    const bool isPresent = from.ClanPackType() == ClanPackType::ASSISTANCE;
    sales.boxes.push_back({.id = UniqueId::Generate(),
                           .clanId = clan.id,
                           .buyerId = isPresent ? UniqueId() : buyer,
                           .packBoxId = box->UniqueId(),
                           .buyerName = isPresent ? "" : NameOf(transaction, buyer),
                           .expire = time + box->Duration(),
                           .createdAt = time,
                           .claimLimit = box->ClaimLimit()});
    WriteNotice(transaction, clan,
                {.type = "buyClanPack",
                 .triggerName = sales.boxes.back().buyerName,
                 .targetValue = from.BuyPack() ? IdOf(from.BuyPack()).ToString() : "",
                 .createTime = time});
  };
  // The same points count twice: in the clan's total, which decides the discount and the tiers,
  // and in the member's own entry.
  sales.record.score += pack.Score();
  ScoreOfMember(transaction, sales, buyer).score += pack.Score();
  auto& sold = sales.record.packInfos;
  auto entry = std::ranges::find_if(sold, [&](const StorePackInfo& info) {
    return info.uid == buyer && info.packId == pack.UniqueId();
  });
  if (entry == sold.end()) entry = sold.insert(sold.end(), {buyer, pack.UniqueId()});
  ++entry->buyNum;

  // Only a common pack opens its own box at once. Assistance packs open theirs through the count
  // below.
  if (pack.ClanPackType() == ClanPackType::COMMOM) open(pack);
  // The count runs over all buyers and all packs of this week and already includes the present
  // sale. With a ResetNum of 10, the 10th, 20th and 30th pack each open the box once. The test for
  // a positive ResetNum must stay in front, since a remainder by zero is undefined.
  int packs = 0;
  for (const StorePackInfo& info : sold) packs += info.buyNum;
  for (const Def<SocialPackItemData>& other : Wares().packs) {
    if (other->ClanPackType() == ClanPackType::ASSISTANCE && other->ResetNum() > 0 &&
        packs % other->ResetNum() == 0)
      open(*other);
  }
}

// A card ends with the store's week at the latest.
ClanUserCard SellCard(Transaction& transaction, Clan& clan, ClanSales& sales, UniqueId buyer,
                      const SocialCardItemData& card, DateTime time) {
  auto& infos = sales.record.cardInfos;
  auto info = std::ranges::find(infos, card.UniqueId(), &StoreCardInfo::id);
  if (info == infos.end()) info = infos.insert(infos.end(), {.id = card.UniqueId()});
  // Each buyer is listed once per card, however often he buys it again after it has ended. The
  // size of this list, the number of different buyers, is what the notice reports.
  if (std::ranges::count(info->uids, buyer) == 0) info->uids.push_back(buyer);
  const ClanUserCard sold{.id = UniqueId::Generate(),
                          .buyerId = buyer,
                          .clanId = clan.id,
                          .cardId = card.UniqueId(),
                          .buyerName = NameOf(transaction, buyer),
                          .expire = std::min(time + card.Duration(), sales.record.expire),
                          .cardType = card.Type() == ClanItemType::Flag ? "flag" : "decorate"};
  sales.cards.push_back(sold);
  WriteNotice(transaction, clan,
              {.type = "buyClanCard",
               .triggerName = sold.buyerName,
               .targetName = card.UniqueId().ToString(),
               .targetValue = std::to_string(info->uids.size()),
               .createTime = time});
  return sold;
}

// In turn a pack and a card. Some of the others then take their share of the boxes.
void LetMatesBuy(Transaction& transaction, Clan& clan, ClanSales& sales, DateTime until) {
  std::vector<UniqueId> mates;
  for (const ClanMember& member : clan.members)
    if (IsMadeUp(member.player)) mates.push_back(member.player);
  for (; sales.nextSale <= until; sales.nextSale += Hours(kHoursBetweenSales)) {
    // Sales lie one interval apart, so the turn grows by one with each. With 7 mates, 3 packs and
    // 3 cards, turn 10 lets mate 50 % 7 = 1 buy pack 5 % 3 = 2, and turn 11 lets mate 55 % 7 = 6
    // buy card 5 % 3 = 2.
    const int64_t turn = sales.nextSale.Ticks() / Hours(kHoursBetweenSales).Ticks();
    // The time still moves on without made-up members, as the loop header advances it. Otherwise
    // the loop would not end, and a mate who joined later would buy for the time before.
    if (mates.empty()) continue;
    const UniqueId buyer = mates[turn * 5 % std::ssize(mates)];
    const auto& packs = Wares().packs;
    const auto& cards = Wares().cards;
    // If there are no packs, an even turn sells a card instead. If there are no cards, an odd turn
    // sells nothing.
    if (turn % 2 == 0 && !packs.empty())
      SellPack(transaction, clan, sales, buyer, *packs[turn / 2 % std::ssize(packs)],
               sales.nextSale);
    else if (!cards.empty())
      SellCard(transaction, clan, sales, buyer, *cards[turn / 2 % std::ssize(cards)],
               sales.nextSale);
  }
  for (ClanPackBox& box : sales.boxes) {
    // Earlier versions could store dates that now lie ahead.
    const double hours = std::max((transaction.now - box.createdAt).TotalHours(), 0.0);
    // One mate more for every two full hours of the box's age, up to two thirds of the mates: with
    // 6 mates, a box 5 hours old has 2 takers, and one 20 hours old has 4. The age is held at zero
    // or above because a negative number must not be cast to size_t.
    const auto takers = std::min<size_t>(mates.size() * 2 / 3, static_cast<size_t>(hours / 2));
    for (size_t i = 0; i < takers && std::ssize(box.claimUids) < box.claimLimit; ++i)
      if (std::ranges::count(box.claimUids, mates[i]) == 0) box.claimUids.push_back(mates[i]);
  }
}

// Declared early because the timer below calls SalesOf, and SalesOf sets the timer.
ClanSales& SalesOf(Transaction& transaction, Clan& clan);

// This timer sets itself again only while a real member is online.
const Timer kMatesBuy("clans.buy", [](Transaction& transaction, const Json& set) {
  Clan& clan = ClanWith(transaction, IdIn(set["clan"]));
  const auto isOnline = [&](const ClanMember& member) {
    return transaction.host.isOnline(member.player);
  };
  // The call is made for its side effects: SalesOf makes the due purchases and sets the timer
  // anew. With nobody online the chain ends here, and the next call of SalesOf from elsewhere
  // takes it up again.
  if (std::ranges::any_of(clan.members, isOnline)) SalesOf(transaction, clan);
});

// The chests that a member could have claimed in a week that is over come by mail.
void SendChestsLeft(Transaction& transaction, const Clan& clan, ClanSales& sales) {
  const auto tiers = Wares().DiscountsByAscending();
  for (const ClanMember& member : clan.members) {
    if (IsMadeUp(member.player) || member.contribution < Wares().contributionLimit) continue;
    const std::vector<int>& claimed = ScoreOfMember(transaction, sales, member.player).chestIndexs;
    std::vector<LocalAnnex> left;
    for (int i = 0; i < std::ssize(tiers); ++i) {
      if (sales.record.score < tiers[i].score || std::ranges::count(claimed, i) > 0) continue;
      for (const UniqueId chest : tiers[i].rewards.chests)
        if (const auto data = Catalogue::Current().chests.Get(chest))
          left.emplace_back().chests.push_back(data);
    }
    SendGiftsLeft(transaction.LedgerOf(member.player), left, "clanStoreLeft", "clanWeek");
  }
}

// Returns the clan's record brought up to date. It can add and remove boxes and cards, so
// iterators into them must be taken after this call, not before.
ClanSales& SalesOf(Transaction& transaction, Clan& clan) {
  ClanSales& sales = transaction.State<ClanSales>(clan.id);
  const Period week = kStoreWeeks.Latest(transaction.now);
  if (sales.edition != week.number) {
    if (sales.edition >= 0) {
      // The order matters. The last purchases of the old week may still lift the score over a
      // tier, so they come before the chests are counted, and both need the old score and end
      // date, which the lines below overwrite.
      LetMatesBuy(transaction, clan, sales, sales.record.expire);
      SendChestsLeft(transaction, clan, sales);
    }
    sales.edition = week.number;
    sales.record = {.id = week.Id("clan store"), .clanId = clan.id, .expire = week.end};
    sales.cards.clear();
    // For a clan first seen 100 hours into the week, sales start at hour 100 - 48 + 1 = 53 and
    // then follow at 60, 67 and so on up to 95. Ten hours into the week they start at hour 1, as
    // none may lie before the week.
    sales.nextSale = std::max(week.start, transaction.now.AddDays(-kDaysOfHistory)) + Hours(1);
  }
  // A box that ran for one day stays listed for four days after it was made, and one that runs for
  // six days stays for all six. ClaimPackBox must therefore check the end itself.
  std::erase_if(sales.boxes, [&](const ClanPackBox& box) {
    return std::max(box.expire, box.createdAt.AddDays(kDaysBoxesAreKept)) < transaction.now;
  });
  std::erase_if(sales.cards, [&](const auto& card) { return card.expire <= transaction.now; });
  // The timer is set only after a catch-up, when `nextSale` lies ahead again, so that reading the
  // store in between does not set it each time.
  if (sales.nextSale <= transaction.now) {
    LetMatesBuy(transaction, clan, sales, transaction.now);
    kMatesBuy.Set(transaction, sales.nextSale, Json::Object{{"clan", clan.id}});
  }
  return sales;
}

// Routes. All act for the asker's own clan.
Json GetClanStoreMetadata(Call& call) {
  const ClanStoreData& store = Wares();
  const auto packOf = [](const SocialPackItemData& pack) {
    return Metagame::ClanPack{pack.UniqueId(), IdOf(pack.BuyPack()), IdOf(pack.MemberPack()),
                              pack.Score(), pack.ResetNum()};
  };
  const auto cardOf = [](const SocialCardItemData& card) {
    // `base` fills the plain increases and `step` the ones whose names begin with `add`.
    const TankAttributesChange &base = card.BaseAttributesChange(), &step = card.AttributesChange();
    return Metagame::ClanCardPack{.id = card.UniqueId(),
                                  .armorIncrease = base.TotalEnergy().Scale(),
                                  .attackIncrease = base.BaseDamage().Scale(),
                                  .movementIncrease = base.Force().Scale(),
                                  .fireSpeedIncrease = base.RoundsPerMinute().Scale(),
                                  .addArmorIncrease = step.TotalEnergy().Scale(),
                                  .addAttackIncrease = step.BaseDamage().Scale(),
                                  .addMovementIncrease = step.Force().Scale(),
                                  .addFireSpeedIncrease = step.RoundsPerMinute().Scale(),
                                  .durationHours = static_cast<int>(card.Duration().TotalHours()),
                                  .buyerLimit = card.BuyerLimit(),
                                  .price = card.Price(),
                                  .type = card.Type() == ClanItemType::Flag ? "flag" : "decorate"};
  };
  const auto boxOf = [](const SocialMemberItemData& box) {
    return Metagame::ClanMemberChest{box.UniqueId(), static_cast<int>(box.Duration().TotalHours()),
                                     box.ClaimLimit(), box.ContributionLimit(),
                                     AnnexOf(box.Reward())};
  };
  const auto itemOf = [](const SocialLimitItemData& item) {
    return Metagame::ClanLimitItem{item.Price(), item.UniqueId(), AnnexOf(item.Reward()),
                                   item.BuyLimit(), item.TankTierPriceMultiplier()};
  };
  const Period week = kStoreWeeks.Latest(call.now);
  return WriteJson(
      Metagame::ClanStore{.startDate = week.start.ToString(),
                          .durationHours = static_cast<int>((week.end - week.start).TotalHours()),
                          .contributionLimit = store.contributionLimit,
                          .packs = ListOf(store.packs, packOf),
                          .cards = ListOf(store.cards, cardOf),
                          .packBoxs = ListOf(store.packBoxs, boxOf),
                          .discounts = store.discounts,
                          .items = ListOf(store.items, itemOf)});
}

Json GetClanStore(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  const ClanSales& sales = SalesOf(call, OwnClan(ledger));
  // Remembers the score that goes out with this answer. Cheaper works from it, so it must be
  // written whenever the client is shown a new score.
  ledger.State<ToldScore>() = {sales.edition, sales.record.score};
  return Json::Object{{"clanStore", WriteJson(Told(ledger, sales.record))}};
}

Json GetPackBoxes(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  return Json::Object{
      {"clanPackBoxs", WriteJson(ToldAll(ledger, SalesOf(call, OwnClan(ledger)).boxes))}};
}

Json GetClanCards(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  return Json::Object{
      {"clanCards", WriteJson(ToldAll(ledger, SalesOf(call, OwnClan(ledger)).cards))}};
}

std::vector<ClanUserCard> CardsOf(const ClanSales& sales, UniqueId player) {
  std::vector<ClanUserCard> cards = sales.cards;
  std::erase_if(cards, [player](const ClanUserCard& card) { return card.buyerId != player; });
  return cards;
}

// No ids need hiding here, since CardsOf leaves only cards whose buyer is the asker.
Json GetClanUserCards(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  return Json::Object{
      {"clanCards", WriteJson(CardsOf(SalesOf(call, OwnClan(ledger)), ledger.user.id))}};
}

// All checks come before the first change. An unknown id counts as expired, because SalesOf may
// have removed the box since the client saw it.
Json ClaimPackBox(Ledger& ledger, const Json& body) {
  Clan& clan = OwnClan(ledger);
  ClanSales& sales = SalesOf(ledger.transaction, clan);
  const auto box = std::ranges::find(sales.boxes, IdIn(body["id"]), &ClanPackBox::id);
  if (box == sales.boxes.end()) return WriteJson(PackBoxRewards{kExpiredClaim});
  if (std::ranges::count(box->claimUids, ledger.user.id) > 0) throw Refusal{"claimed already"};
  if (box->expire < ledger.now) return WriteJson(PackBoxRewards{kExpiredClaim});
  if (std::ssize(box->claimUids) >= box->claimLimit) return WriteJson(PackBoxRewards{kNoneLeft});
  const auto data = Catalogue::Current().socialMemberItemDatas.Get(box->packBoxId);
  if (!data || OwnMembership(ledger).contribution < data->ContributionLimit())
    throw Refusal{"not enough contribution"};
  // The claim is recorded under the private id, which is what the check above and the made-up
  // takers compare with.
  box->claimUids.push_back(ledger.user.id);
  // Others see how many are left.
  PushToClan(ledger.transaction, clan, "clan.update", Json::Object{}, ledger.user.id);
  ledger.Grant(data->Reward());
  return WriteJson(PackBoxRewards{kGoodClaim, ledger.receipt.chestRewards});
}

// A price after the discount for the store's score. The player pays the price that he was shown,
// even if others have raised the score since.
int Cheaper(Ledger& ledger, int price) {
  const ToldScore& told = ledger.State<ToldScore>();
  if (told.edition != kStoreWeeks.Latest(ledger.now).number)
    throw Refusal{"the store has new goods"};
  return SocialItemDiscount(Wares().GetDiscount(told.score)).Apply(price);
}

Json BuyClanCard(Ledger& ledger, const Json& body) {
  Clan& clan = OwnClan(ledger);
  ClanSales& sales = SalesOf(ledger.transaction, clan);
  for (const Def<SocialCardItemData>& card : Wares().cards) {
    if (IdOf(card) != IdIn(body["cardId"])) continue;
    const auto isOwn = [&](const ClanUserCard& held) {
      return held.buyerId == ledger.user.id && held.cardId == IdOf(card);
    };
    // SalesOf has already removed cards that have ended, so the same card can be bought again
    // after that.
    if (std::ranges::any_of(sales.cards, isOwn)) throw Refusal{"the player has this card"};
    Ledger::Take(ledger.user.hardCurrency, Cheaper(ledger, card->Price()));
    return Json::Object{{"clanCard", WriteJson(SellCard(ledger.transaction, clan, sales,
                                                        ledger.user.id, *card, ledger.now))}};
  }
  throw Refusal{"no such card"};
}

Json BuyClanItem(Ledger& ledger, const Json& body) {
  ClanSales& sales = SalesOf(ledger.transaction, OwnClan(ledger));
  const UniqueId id = IdIn(body["itemId"]);
  const auto item = std::ranges::find(Wares().items, id, [](const auto& one) { return IdOf(one); });
  if (item == Wares().items.end()) throw Refusal{"no such item"};
  const int count = body["buyNum"].AsInt(1);
  auto& bought = sales.record.itemInfos;
  auto entry = std::ranges::find_if(bought, [&](const StoreItemInfo& info) {
    return info.uid == ledger.user.id && info.itemId == id;
  });
  // The entry is per player and item, and it goes with the record when the week changes, so the
  // limit holds for one week.
  if (entry == bought.end()) entry = bought.insert(bought.end(), {ledger.user.id, id});
  // With a limit of 5 and 3 bought, 2 more pass and 3 are refused. Comparing with what is left,
  // rather than adding `count` first, keeps a huge number from overflowing.
  if (count < 1 || count > (*item)->BuyLimit() - entry->buyNum) throw Refusal{"sold out"};
  entry->buyNum += count;

  ledger.BecomeBuyer();
  const std::optional<int> price = BuyableInfo::ApplyTankTierPriceMultiplier(
      (*item)->Price(), static_cast<float>((*item)->TankTierPriceMultiplier()));
  // The tier multiplier comes first, then the discount, and the count last, so that any rounding
  // is done for a single piece.
  Ledger::Take(ledger.user.hardCurrency, Cheaper(ledger, price.value_or(0)) * count);
  for (int i = 0; i < count; ++i) ledger.Grant((*item)->Reward());
  return {};
}

// A tank wears one card of each kind, and a card is worn by one tank.
Json SetActiveCard(Ledger& ledger, const Json& body) {
  ClanSales& sales = SalesOf(ledger.transaction, OwnClan(ledger));
  std::vector<ClanUserCard> changed;
  for (const Json& equip : body["equips"].Items()) {
    const int slot = equip["slot"].AsInt(-1);
    for (ClanUserCard& card : sales.cards) {
      // The request names the card by its catalogue id, not by the id of the sold copy.
      if (card.buyerId != ledger.user.id || card.cardId != IdIn(equip["id"])) continue;
      for (ClanUserCard& other : sales.cards) {
        if (slot >= 0 && other.buyerId == ledger.user.id && other.cardType == card.cardType &&
            other.slot == slot && other.id != card.id) {
          other.slot = -1;
          changed.push_back(other);
        }
      }
      card.slot = slot;
      // The card may be in the list already, because an earlier entry of the same request pushed
      // it out. Take A in slot 1 and B in slot 2, to be swapped: A's move sets B to -1, then B
      // gets slot 1, and only that last state of B may be sent.
      std::erase_if(changed, [&](const ClanUserCard& one) { return one.id == card.id; });
      changed.push_back(card);
    }
  }
  return Json::Object{{"clanCards", WriteJson(changed)}};
}

// The tiers are counted from the lowest score.
Json ClaimDiscountRewards(Ledger& ledger, const Json& body) {
  ClanSales& sales = SalesOf(ledger.transaction, OwnClan(ledger));
  const auto tiers = Wares().DiscountsByAscending();
  // The index counts in ascending order of score, as in SendChestsLeft. Both must use the same
  // order, since the stored indexes decide which chests are still sent by mail.
  const int index = body["chestIndex"].AsInt(-1);
  if (index < 0 || index >= std::ssize(tiers) || tiers[index].rewards.chests.empty())
    throw Refusal{"no such reward"};
  if (sales.record.score < tiers[index].score) throw Refusal{"not reached yet"};
  if (OwnMembership(ledger).contribution < Wares().contributionLimit)
    throw Refusal{"not enough contribution"};
  StoreMemberScore& own = ScoreOfMember(ledger.transaction, sales, ledger.user.id);
  if (std::ranges::count(own.chestIndexs, index) > 0) throw Refusal{"claimed already"};
  own.chestIndexs.push_back(index);
  for (const UniqueId chest : tiers[index].rewards.chests)
    if (const auto data = Catalogue::Current().chests.Get(chest)) ledger.Open(*data);
  return WriteJson(HandlerResponses::ChestRewardsContent{ledger.receipt.chestRewards});
}

// Runs when a pack has been sold and does the clan's part only. It compares the sold pack with the
// BuyPack of each store pack and goes on after a match, so several store packs may share one sold
// pack.
void ShareSoldPack(Ledger& ledger, const PackItemData& sold) {
  if (ledger.user.clanId.IsEmpty()) return;
  for (const Def<SocialPackItemData>& pack : Wares().packs) {
    if (!pack->BuyPack() || IdOf(pack->BuyPack()) != sold.UniqueId()) continue;
    Clan& clan = OwnClan(ledger);
    SellPack(ledger.transaction, clan, SalesOf(ledger.transaction, clan), ledger.user.id, *pack,
             ledger.now);
  }
}

const Routes kStoreRoutes("metagame.clanHandler",
                          {{"getClanStoreMetadata", GetClanStoreMetadata},
                           {"getClanStore", GetClanStore},
                           {"getPackBoxs", GetPackBoxes},
                           {"getClanCards", GetClanCards},
                           {"getClanUserCards", GetClanUserCards},
                           {"claimPackBox", Booked(ClaimPackBox)},
                           {"buyClanCard", Booked(BuyClanCard)},
                           {"buyClanItem", Booked(BuyClanItem)},
                           {"setActiveCard", Booked(SetActiveCard)},
                           {"claimDiscountRewards", Booked(ClaimDiscountRewards)}});
const OnPackSold kShareSoldPack(ShareSoldPack);
// Settle it at the sign-in, so that the player finds the letter with his chests when he reads his
// mail.
const OnSignIn kSettleSales([](Ledger& ledger) {
  if (!ledger.user.clanId.IsEmpty()) SalesOf(ledger.transaction, OwnClan(ledger));
});
// Going through SalesOf first means that only cards which have not ended are written into the
// battle's record.
const OnSeated kTakeCardsToBattle([](Ledger& ledger, Json& record) {
  if (ledger.user.clanId.IsEmpty()) return;
  const ClanSales& sales = SalesOf(ledger.transaction, OwnClan(ledger));
  record.Set("clanCard", WriteJson(CardsOf(sales, ledger.user.id)));
  record.Set("clanStore", WriteJson(sales.record));
});

}  // namespace
}  // namespace LocalServer
