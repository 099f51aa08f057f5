// Gifts that members cause for their clan, and the shared chest that fills with the gifts' keys.
#include "core/types/convert_all.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/packs/pack_item_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/pack_sale.h"
#include "local_server/features/clans/clans.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/timers.h"
#include "metagame/records/clans/clan_gifts.h"

namespace LocalServer {
namespace {

using HandlerResponses::ClaimedClanChest;
using HandlerResponses::ClaimedClanGift;
using HandlerResponses::ClanGift;
using HandlerResponses::ClanGiftResponse;
using HandlerResponses::SharedClanChest;

// One sort of gift: the chest that whoever claims it may open, and the keys that each claim adds
// to the clan's shared chest.
struct GiftKind {
  std::string id;
  Def<ChestData> chest;
  int keys = 0;
  FIELDS(id, chest, keys)
};

// The rules come from the content file, and the code leans on them: gifts must list at least one
// kind, and betweenGifts and keysOfChest must be above zero, or the loops in GiftsOf and AddKeys
// could not come to an end.
struct GiftsContent {
  static constexpr char kFile[] = "clan_gifts.json";
  Schedule schedule;
  // The first kind comes with a purchase. The others are for destroyed tanks, the last one for
  // killsForGift.
  std::vector<GiftKind> gifts;
  int killsForGift = 0;
  TimeSpan lasts, betweenGifts;
  int keysOfChest = 0;
  Def<ChestData> sharedChest;
  FIELDS(schedule, gifts, killsForGift, lasts, betweenGifts, keysOfChest, sharedChest)
};

// Players are named by their private ids.
struct StoredGift {
  UniqueId giver;
  // Kept without what depends on the viewer: Told fills in claimed and the giver's name for each
  // member who is shown the gift.
  ClanGift record;
  std::vector<UniqueId> claimed;
  FIELDS(giver, record, claimed)
};

// A chest that has all its keys. It is kept until it expires, so that each member can open it
// once.
struct FullChest {
  SharedClanChest record;
  std::vector<UniqueId> claimed;
  FIELDS(record, claimed)
};

// The state of one clan. It is reached through GiftsOf, which first brings it up to date, since
// the stored lists may still hold what has expired in the meantime.
struct ClanGifts {
  static constexpr char kKey[] = "clanGifts";
  // The number of the period to which keys and nextGift belong. It starts at -1, so that the first
  // look counts as a new period.
  int64_t edition = -1;
  std::vector<StoredGift> gifts;
  std::vector<FullChest> chests;
  // Keys towards the next chest. AddKeys leaves them below keysOfChest.
  int keys = 0;
  // When a made-up member gives next. It can lie in the past until GiftsOf catches up.
  DateTime nextGift;
  FIELDS(edition, gifts, chests, keys, nextGift)
};

// Kills that have not earned a gift yet. They are kept with the player, not with the clan.
struct GiftedKills {
  static constexpr char kKey[] = "clanGiftKills";
  int kills = 0;
  FIELDS(kills)
};

const GiftsContent& GiftRules() { return ContentOf<GiftsContent>(); }

// Falls back to the first kind when the id is not in the content, so a stored gift whose kind was
// taken out can still be claimed.
const GiftKind& GiftKindOf(const ClanGift& gift) {
  const auto found = std::ranges::find(GiftRules().gifts, gift.giftTypeId, &GiftKind::id);
  return found == GiftRules().gifts.end() ? GiftRules().gifts.front() : *found;
}

// Describes the chest that is still being filled, which is not stored: only its keys are. Its id
// is built from the period and the clan instead of being generated for each answer. Latest is used
// and not Running, so this does not depend on a period being under way.
SharedClanChest Filling(const Clan& clan, const ClanGifts& gifts, DateTime now) {
  return {.id = GiftRules().schedule.Latest(now).Id("shared chest of " + clan.id.ToString()),
          .clanId = clan.id,
          .currentClanKeys = gifts.keys,
          .maxClanKeys = GiftRules().keysOfChest,
          .chestTypeId = "common",
          .updatedAt = now,
          .expiresAt = GiftRules().schedule.Latest(now).end,
          .createdAt = now};
}

// A player who does not want to be named stays unknown.
ClanGift Told(Ledger& ledger, const StoredGift& gift) {
  // A copy, since claimed differs from member to member and must not get into the stored gift.
  ClanGift record = gift.record;
  record.claimed = std::ranges::count(gift.claimed, ledger.user.id) > 0;
  if (ledger.transaction.Peek(gift.giver)["isIdentifiedGifter"].AsBool(true)) {
    record.gifterPublicId = ledger.transaction.PublicIdOf(gift.giver);
    record.gifterName = NameOf(ledger.transaction, gift.giver);
  }
  return record;
}

// Turns keys into full chests, as many as they are enough for. With 100 keys to a chest, 90 there
// and 120 added, the 210 make two chests and leave 10.
void AddKeys(Transaction& transaction, const Clan& clan, ClanGifts& gifts, int keys) {
  gifts.keys += keys;
  while (gifts.keys >= GiftRules().keysOfChest) {
    gifts.keys -= GiftRules().keysOfChest;
    SharedClanChest full = Filling(clan, gifts, transaction.now);
    // Several chests may fill up in one period, and members claim them by id, so each needs its
    // own in place of the one from Filling. For the same reason it gets its own time to expire,
    // counted from now and not tied to the end of the period.
    full.id = UniqueId::Generate();
    full.currentClanKeys = full.maxClanKeys;
    full.expiresAt = transaction.now + GiftRules().lasts;
    gifts.chests.push_back({full});
    PushToClan(transaction, clan, "clan.clanChestReceived",
               Json::Object{{"data", WriteJson(full)}});
  }
}

// The members see how far the next chest is.
void TellKeys(Transaction& transaction, const Clan& clan, const ClanGifts& gifts) {
  PushToClan(transaction, clan, "clan.clanChestReceived",
             Json::Object{{"data", WriteJson(Filling(clan, gifts, transaction.now))}});
}

// Stores the gift and shows it to the members who are online. It adds no keys: these come with
// each claim. The time may be in the past when GiftsOf makes up for missed gifts, and the gift
// then expires that much sooner.
void Give(Transaction& transaction, const Clan& clan, ClanGifts& gifts, UniqueId giver,
          const GiftKind& kind, DateTime time) {
  gifts.gifts.push_back({.giver = giver,
                         .record = {.id = UniqueId::Generate(),
                                    .giftTypeId = kind.id,
                                    .createdAt = time,
                                    .expiresAt = time + GiftRules().lasts,
                                    .clanKeys = kind.keys}});
  // One push to the whole clan would not do, since Told needs the ledger of the member who will
  // see the gift.
  for (const ClanMember& member : clan.members) {
    if (IsMadeUp(member.player) || !transaction.host.isOnline(member.player)) continue;
    transaction.Push(member.player, "clan.clanGiftReceived",
                     Json::Object{{"data", WriteJson(Told(transaction.LedgerOf(member.player),
                                                          gifts.gifts.back()))}});
  }
}

// Declared early, since the timer below calls GiftsOf and GiftsOf sets the timer.
ClanGifts& GiftsOf(Transaction& transaction, const Clan& clan);

// This timer sets itself again only while a real member is online.
const Timer kMatesGive("clans.give", [](Transaction& transaction, const Json& set) {
  // The work and the next setting of the timer are both done in GiftsOf. When nobody is online the
  // chain stops, and the next call of GiftsOf makes up for the gifts in between.
  const Clan& clan = ClanWith(transaction, IdIn(set["clan"]));
  const auto isOnline = [&](const ClanMember& member) {
    return transaction.host.isOnline(member.player);
  };
  if (std::ranges::any_of(clan.members, isOnline)) GiftsOf(transaction, clan);
});

// Brings the clan's gifts up to date and returns them: starts a new period if there is one, drops
// what has expired, and lets made-up members give whatever was due since the last look. Each
// handler goes through here before it reads or changes anything.
ClanGifts& GiftsOf(Transaction& transaction, const Clan& clan) {
  ClanGifts& gifts = transaction.State<ClanGifts>(clan.id);
  const Period period = GiftRules().schedule.Latest(transaction.now);
  // What the last days of a period have brought can be claimed for as long as it says.
  if (std::exchange(gifts.edition, period.number) != period.number) {
    // The chest starts a quarter full, and keys left from the last period are lost. Gifts are made
    // up only as far back as they would still last: if they last 24 hours and the period began
    // three days ago, the first one is dated 23.5 hours ago.
    gifts.keys = GiftRules().keysOfChest / 4;
    gifts.nextGift = std::max(period.start, transaction.now - GiftRules().lasts) + Minutes(30);
  }
  std::erase_if(gifts.gifts,
                [&](const auto& gift) { return gift.record.expiresAt <= transaction.now; });
  std::erase_if(gifts.chests,
                [&](const auto& chest) { return chest.record.expiresAt <= transaction.now; });

  std::vector<UniqueId> mates;
  for (const ClanMember& member : clan.members)
    if (IsMadeUp(member.player)) mates.push_back(member.player);
  // Without a gift that is due there is nothing to tell.
  if (gifts.nextGift > transaction.now) return gifts;
  for (; gifts.nextGift <= transaction.now; gifts.nextGift += GiftRules().betweenGifts) {
    // Kind and giver follow from the time alone. With 3 kinds and 10 mates, turns 1, 2 and 3 take
    // kinds 1, 2 and 0 and mates 7, 4 and 1, so neighbours in the list do not give one after the
    // other.
    const int64_t turn = gifts.nextGift.Ticks() / GiftRules().betweenGifts.Ticks();
    // Skips gifts that would have expired by now, and clans without made-up members. The loop
    // still moves nextGift on, past the present.
    if (mates.empty() || gifts.nextGift + GiftRules().lasts <= transaction.now) continue;
    const GiftKind& kind = GiftRules().gifts[turn % std::ssize(GiftRules().gifts)];
    Give(transaction, clan, gifts, mates[turn * 7 % std::ssize(mates)], kind, gifts.nextGift);
    // The mates claim theirs as well.
    AddKeys(transaction, clan, gifts, kind.keys);
  }
  TellKeys(transaction, clan, gifts);
  kMatesGive.Set(transaction, gifts.nextGift, Json::Object{{"clan", clan.id}});
  return gifts;
}

// Outside a running period the client gets only a code. A claimed gift stays in the list, marked
// as such, while a shared chest that the player has opened is left out.
Json GetClanGiftsData(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  const auto period = GiftRules().schedule.Running(call.now);
  constexpr int kNoGifts = 204;
  if (ledger.user.clanId.IsEmpty() || !period) return Json::Object{{"code", kNoGifts}};
  const Clan& clan = OwnClan(ledger);
  const ClanGifts& gifts = GiftsOf(call, clan);
  ClanGiftResponse answer{
      .clanGiftData = ConvertAll(gifts.gifts, [&](const auto& gift) { return Told(ledger, gift); }),
      .chestToBeOpened = Filling(clan, gifts, call.now),
      .endDate = period->end};
  for (const FullChest& chest : gifts.chests)
    if (std::ranges::count(chest.claimed, ledger.user.id) == 0)
      answer.clanChestData.push_back(chest.record);
  return Json::Object{{"data", WriteJson(answer)}};
}

// Every member may claim the same gift once, and each claim adds the keys again: a gift of 5 keys
// claimed by 4 members brings 20. An expired gift is refused as unknown, since GiftsOf has removed
// it.
Json ClaimClanGift(Ledger& ledger, const Json& body) {
  const Clan& clan = OwnClan(ledger);
  ClanGifts& gifts = GiftsOf(ledger.transaction, clan);
  const UniqueId id = IdIn(body["clanGiftId"]);
  const auto gift =
      std::ranges::find(gifts.gifts, id, [](const auto& one) { return one.record.id; });
  if (gift == gifts.gifts.end()) throw Refusal{"no such gift"};
  if (std::ranges::count(gift->claimed, ledger.user.id) > 0) throw Refusal{"claimed already"};
  gift->claimed.push_back(ledger.user.id);
  const GiftKind& kind = GiftKindOf(gift->record);
  ClaimedClanGift answer{
      .createdAt = ledger.now, .userId = ledger.user.id, .clanGiftId = id, .clanKeys = kind.keys};
  answer.deliveredRewards.chestRewards = ledger.Open(*kind.chest);
  // In this order the full chests are pushed first and the one being filled last. Both go out
  // under the same name.
  AddKeys(ledger.transaction, clan, gifts, kind.keys);
  TellKeys(ledger.transaction, clan, gifts);
  return Json::Object{{"data", WriteJson(answer)}};
}

// Only the player's id is noted; the chest stays for the others. No keys change, so the clan is
// told nothing.
Json ClaimSharedClanChest(Ledger& ledger, const Json& body) {
  ClanGifts& gifts = GiftsOf(ledger.transaction, OwnClan(ledger));
  const UniqueId id = IdIn(body["sharedClanChestId"]);
  const auto chest =
      std::ranges::find(gifts.chests, id, [](const auto& one) { return one.record.id; });
  if (chest == gifts.chests.end()) throw Refusal{"no such chest"};
  if (std::ranges::count(chest->claimed, ledger.user.id) > 0) throw Refusal{"claimed already"};
  chest->claimed.push_back(ledger.user.id);
  ClaimedClanChest answer{.createdAt = ledger.now, .userId = ledger.user.id, .clanChestId = id};
  answer.deliveredRewards.chestRewards = ledger.Open(*GiftRules().sharedChest);
  return Json::Object{{"data", WriteJson(answer)}};
}

// Whatever is bought for real money makes the clan a gift.
void GiveForPurchase(Ledger& ledger, const PackItemData& sold) {
  if (ledger.user.clanId.IsEmpty() || !sold.BaseStoreInfo().IapId()) return;
  const Clan& clan = OwnClan(ledger);
  Give(ledger.transaction, clan, GiftsOf(ledger.transaction, clan), ledger.user.id,
       GiftRules().gifts.front(), ledger.now);
}

// At most one gift comes from a battle, and kills beyond it are kept: if a gift takes 10, then 8
// and 5 more make one gift and leave 3. Kills made without a clan are not counted.
void GiveForKills(Ledger& ledger, const BattleEnd& battle) {
  // With a single kind, back() would be the one meant for purchases.
  if (ledger.user.clanId.IsEmpty() || GiftRules().gifts.size() < 2) return;
  int& kills = ledger.State<GiftedKills>().kills;
  kills += battle.Count("kills");
  if (kills < GiftRules().killsForGift) return;
  kills -= GiftRules().killsForGift;
  const Clan& clan = OwnClan(ledger);
  Give(ledger.transaction, clan, GiftsOf(ledger.transaction, clan), ledger.user.id,
       GiftRules().gifts.back(), ledger.now);
}

// For trying out the gifts.
Json CreateClanGift(Ledger& ledger, const Json& body) {
  const Clan& clan = OwnClan(ledger);
  Give(ledger.transaction, clan, GiftsOf(ledger.transaction, clan), ledger.user.id,
       GiftKindOf({.giftTypeId = body["typeId"].AsString()}), ledger.now);
  return {};
}

// Adds the keys of exactly one chest, so one fills up and the count towards the next stays as it
// was.
Json CreateClanChest(Ledger& ledger, const Json&) {
  const Clan& clan = OwnClan(ledger);
  ClanGifts& gifts = GiftsOf(ledger.transaction, clan);
  AddKeys(ledger.transaction, clan, gifts, GiftRules().keysOfChest);
  TellKeys(ledger.transaction, clan, gifts);
  return {};
}

const Routes kGiftRoutes("metagame.clanHandler",
                         {{"getClanGiftsData", GetClanGiftsData},
                          {"claimClanGift", Booked(ClaimClanGift)},
                          {"claimSharedClanChest", Booked(ClaimSharedClanChest)},
                          {"createClanGiftPlease", Booked(CreateClanGift)},
                          {"createClanChestPlease", Booked(CreateClanChest)}});
const Routes kGifterRoutes("metagame.userHandler",
                           {{"setIdentifiedGifter",
                             Keep({{"isIdentifiedGifter", "isIdentifiedGifter"}})}});
const OnPackSold kGiveForPurchase(GiveForPurchase);
const OnBattleEnd kGiveForKills(GiveForKills);

}  // namespace
}  // namespace LocalServer
