/*
 * Hands over a pack that has been paid for and settles what follows from the sale: which coupon is
 * spent, whose contents are granted, and what a promotion adds. Coupon definitions lead from an
 * original pack to a cheaper one, so the lookups here run backwards, from the cheaper pack that
 * was sold to its original. HasCouponFor answers before a sale and DeliverSoldPack acts after it,
 * both on one player's Ledger and at its `now`. The refusals made here come before the contents
 * are granted, and the OnPackSold hooks run last.
 */
#include "local_server/economy/pack_sale.h"

#include "core/types/time_records.h"
#include "data/catalogue.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/promotion_bonus.h"
#include "engine/base/enum_names.h"
#include "local_server/game_data/game_data.h"
#include "metagame/records/game_data/document.h"

namespace LocalServer {
namespace {

using HandlerResponses::UserInventoryItem;
using HandlerResponses::Metagame::DoubleActivity;

// The pack that this coupon turns into `cheaper`, if there is one.
Def<PackItemData> OriginalUnder(const Def<PackCouponData>& coupon, UniqueId cheaper) {
  if (!coupon) return nullptr;
  const auto& map = coupon->CouponerizingMap();
  // The map has the original as its key and the cheaper pack as its value, so this searches the
  // values, and the first match wins.
  const auto entry = std::ranges::find(map, cheaper, &PackCouponData::UUID::value);
  return entry == map.end() ? nullptr : Catalogue::Current().packs.Get(entry->key);
}

// The pack that any coupon at all turns into `cheaper`.
Def<PackItemData> OriginalOf(UniqueId cheaper) {
  const Catalogue& all = Catalogue::Current();
  // Needs no coupon in the player's hands: it only tells whether the pack is a coupon's pack at
  // all, which decides if UseCouponFor has anything to do.
  for (const auto* coupons : {&all.iapDiscountCoupons, &all.iapDiscountCashCoupons}) {
    for (const Def<PackCouponData>& coupon : *coupons)
      if (const auto original = OriginalUnder(coupon, cheaper)) return original;
  }
  return nullptr;
}

// A coupon that expires exactly at `now` is over already. Held items that are no cash coupons have
// no definition in that catalogue, so they never match.
bool IsSoldBy(const UserInventoryItem& held, UniqueId pack, DateTime now) {
  return held.expiresAt > now &&
         OriginalUnder(Catalogue::Current().iapDiscountCashCoupons.Get(held.itemId), pack);
}

// The player's active coupon for VIPs, if it sells this pack.
Def<PackItemData> OriginalUnderActive(Ledger& ledger, UniqueId pack) {
  // The coupons are advanced before the active id is read, so that the answer fits the ledger's
  // present time.
  ledger.AdvanceCoupons();
  const auto& coupons = Catalogue::Current().iapDiscountCoupons;
  return OriginalUnder(coupons.Get(ledger.user.activeCouponId), pack);
}

// Returns the original pack; none for a pack that no coupon sells.
Def<PackItemData> UseCouponFor(Ledger& ledger, UniqueId pack, const CouponTerms& terms) {
  const Def<PackItemData> original = OriginalOf(pack);
  if (!original) return nullptr;

  std::vector<UserInventoryItem>& held = ledger.user.inventoryItems;
  auto used = held.end();
  // The coupon named in the terms wins wherever it stands in the list; otherwise the one that
  // expires first is spent. Of three that end in 5, 2 and 3 days, the second replaces the first
  // and the third changes nothing.
  for (auto item = held.begin(); item != held.end(); ++item) {
    if (!IsSoldBy(*item, pack, ledger.now)) continue;
    if (used == held.end() || item->id == terms.cashCoupon ||
        (used->id != terms.cashCoupon && item->expiresAt < used->expiresAt))
      used = item;
  }
  if (used != held.end()) {
    // A cash coupon is spent before the active one is looked at, which therefore stays usable.
    held.erase(used);
    return original;
  }

  const bool isActive = OriginalUnderActive(ledger, pack) != nullptr;
  // The active coupon serves only a VIP. Terms that were agreed when the payment began override
  // both conditions, so such a sale goes through even if the coupon or the VIP time has ended
  // since.
  if (!terms.agreed && !(isActive && ledger.Vip()))
    throw Refusal{"coupon mismatch: none for this pack"};
  if (isActive) {
    // Ending the coupon now uses it up, and AdvanceCoupons takes it from there. If an agreed
    // coupon is no longer active, there is nothing to use up.
    ledger.user.activeCouponExpiringDate = ledger.now;
    ledger.AdvanceCoupons();
  }
  return original;
}

// Opens one chest for each chest factory of the pack; other contents and factories without chest
// data are skipped.
void OpenChestsOf(Ledger& ledger, const PackItemData& pack) {
  for (const auto& factory : pack.ClaimablesFactories()) {
    if (const auto chests = factory.As<ChestFactoryData>(); chests && chests->ChestData())
      ledger.Open(*chests->ChestData());
  }
}

// What the promotion of that time adds. False if there was none for this pack.
bool GrantPromotion(Ledger& ledger, const Def<PackItemData>& pack, DateTime time) {
  // Looks up the game data of `time` and not of the present, so that a promotion that ended during
  // a payment can still be found.
  const auto& activity = GameDataAt(time).activity;
  if (!pack->IsDoubleActivity() || !activity || !activity->doubleActivity) return false;
  const DoubleActivity& event = *activity->doubleActivity;
  // Both ends of the period count as inside it. The level is the player's present one, even when
  // `time` lies in the past.
  const auto runs = [&](PackCategory category, DateTime start, DateTime end, int level) {
    return pack->Category() == category && start <= time && time <= end &&
           ledger.PlayerLevel() >= level;
  };
  const PackItem item(pack);
  using enum PackCategory;
  if (runs(ChestPack, event.chestStartDate, event.chestEndDate, event.chestLevel)) {
    OpenChestsOf(ledger, *pack);
  } else if (runs(Ammo, event.ammoStartDate, event.ammoEndDate, event.ammoLevel)) {
    // The bonus is the pack's first shell item once more; further ones are not doubled.
    if (const auto shells = item.FirstClaimable<ItemPack>()) ledger.Grant(*shells);
  } else if (runs(SoftCurrency, event.softStartDate, event.softEndDate, event.softLevel) ||
             runs(HardCurrency, event.hardStartDate, event.hardEndDate, event.hardLevel)) {
    // One change carries both currencies, each at its own rate, whichever of the two categories
    // has matched.
    ledger.Apply(CurrencyChange(PromotionBonus(item.SoftCurrencyReward(), event.softDiscount),
                                PromotionBonus(item.HardCurrencyReward(), event.hardDiscount)));
  } else {
    return false;
  }
  return true;
}

// The dates are text. If either cannot be parsed, the shop counts as closed.
bool ShredShopRuns(DateTime now) {
  const auto& activity = GameDataAt(now).activity;
  if (!activity || !activity->tankShred) return false;
  const auto start = Utils::ParseOfferDate(activity->tankShred->startDate);
  const auto end = Utils::ParseOfferDate(activity->tankShred->endDate);
  return start && end && *start <= now && now <= *end;
}

bool IsSubscriptionPack(const PackItemData& pack) {
  using enum PackCategory;
  return pack.Category() == Subscription || pack.Category() == SubscriptionFreeTrial ||
         pack.Category() == SubscriptionOffer;
}

// The client offers each of these packs until it finds this record.
void RecordNewcomerPack(Ledger& ledger, const PackItemData& pack) {
  using enum PackCategory;
  const PackCategory category = pack.Category();
  if (category != NoviceWelfareHardPack && category != NoviceWelfareSoftPack &&
      category != NoviceWelfareHardPackFree && category != NoviceWelfareSoftPackFree)
    return;
  // The record also guards against a second sale: a pack id that is already in it is refused
  // before a new entry is added.
  auto& bought = ledger.user.extendRecord.offerPacks;
  if (std::ranges::count(bought, pack.UniqueId(), &HandlerResponses::UserConjoinedOffer::itemId))
    throw Refusal{"item mismatch: this pack is sold only once"};
  bought.push_back({pack.UniqueId(), EnumName(category)});
}

}  // namespace

// This may change the ledger, although it only asks: for a VIP without a fitting cash coupon,
// OriginalUnderActive advances the coupons.
bool HasCouponFor(Ledger& ledger, UniqueId pack) {
  const auto sells = [&](const UserInventoryItem& held) {
    return IsSoldBy(held, pack, ledger.now);
  };
  return std::ranges::any_of(ledger.user.inventoryItems, sells) ||
         (ledger.Vip() && OriginalUnderActive(ledger, pack));
}

void DeliverSoldPack(Ledger& ledger, const Def<PackItemData>& pack, const CouponTerms& terms) {
  ledger.BecomeBuyer();
  RecordNewcomerPack(ledger, *pack);
  const Def<PackItemData> original = UseCouponFor(ledger, IdOf(pack), terms);
  // From here on `contents` is what the player receives, while `pack` remains what he paid for.
  const Def<PackItemData>& contents = original ? original : pack;
  // Kept from before the grants, so that shreds from the pack can be taken back below.
  const int shreds = ledger.user.tankShredCurrency;

  // With a VIP ending date on record this is not the first subscription, so only the claimables
  // that change the VIP time are granted.
  if (IsSubscriptionPack(*pack) && ledger.user.vipEndingDate) {
    for (const auto& claimable : contents->NewClaimables()) {
      if (dynamic_cast<const IVipChange*>(claimable.get())) ledger.Grant(*claimable);
    }
  } else if (original) {
    for (const auto& claimable : pack->CreateDiscountItem(original->CreatePackItem())->Claimables())
      ledger.Grant(*claimable);
    // This branch does not go through GrantPack, so it opens the original's chests itself.
    OpenChestsOf(ledger, *original);
  } else {
    ledger.GrantPack(*pack);
  }

  // What has ended while the player was paying counts.
  const bool timedShreds = pack->TankShredHasActiveTime() ||
                           (pack->OriginalPack() && pack->OriginalPack()->TankShredHasActiveTime());
  // Puts the balance back if the shop was closed both now and when the payment began: with 40
  // shreds before and 10 in the pack, 50 becomes 40 again. The promotion comes later, so what it
  // grants is not undone.
  if (timedShreds && !ShredShopRuns(ledger.now) &&
      !(terms.announced && ShredShopRuns(*terms.announced)))
    ledger.user.tankShredCurrency = shreds;
  // The earlier time is tried only if the present one has granted nothing, so a promotion that
  // covers both pays once.
  if (!GrantPromotion(ledger, contents, ledger.now) && terms.announced)
    GrantPromotion(ledger, contents, *terms.announced);
  OnPackSold::Run(ledger, *pack);
}

}  // namespace LocalServer
