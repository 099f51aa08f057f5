/*
 * Flattens game objects into the records that the analytics events carry, so that the events need
 * not know the catalogue or the store's classes. GoodsOf is the centre: it finds the concrete type
 * of a buyable, copies its id and title, and adds the real-money product if there is one. The
 * currency alert and the purchase reports build on it, while tier offers and chests look their ids
 * up in the current catalogue and still yield a record when an id is unknown. The ItemPurchased
 * overloads narrow down step by step to the one that takes Goods.
 */
#include "commerce/purchase_analytics.h"

#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/base/log.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/store/remote_offer.h"
#include "metagame/records/store/user_offers.h"

namespace Analytics {
namespace {

// Empty for a thing that is not sold for real money. The price is the expected one in dollars, not
// what the store has charged.
std::optional<Product> ProductOf(const BuyableInfo& price) {
  const Def<IapId>& product = price.IapId();
  if (!product) return std::nullopt;
  return Product{product->ToString(), product->ExpectedPriceDollars(),
                 product->Type() == IapId::IapType::Subscription};
}

// A pack with neither of the two analytics categories keeps the default of packCategory.
Goods GoodsOfPack(const PackItem& pack) {
  Goods goods{Goods::Kind::Pack, pack.UniqueId(), pack.OriginalTitleCn()};
  if (pack.AnalyticsCategory() == PackAnalyticsCategory::EnergyPack)
    goods.packCategory = Goods::PackCategory::EnergyPack;
  if (pack.AnalyticsCategory() == PackAnalyticsCategory::StarterPack)
    goods.packCategory = Goods::PackCategory::StarterPack;
  goods.isChestPack = pack.Category() == PackCategory::ChestPack;
  if (goods.isChestPack) {
    // Only chest packs carry prices here, and these are the base prices. Each currency is tested
    // first, so a cost that is not set leaves its field untouched; a pack with both costs reports
    // both.
    const BuyableInfo price = pack.BaseStoreInfo();
    if (price._softCurrencyCost) goods.softPrice = price.GetCost(Currency::Soft);
    if (price._hardCurrencyCost) goods.hardPrice = price.GetCost(Currency::Hard);
  }
  return goods;
}

// The casts are tried from top to bottom and the first match wins, so a class that fits two of
// them is reported as the earlier kind. A new kind of buyable lands in Other until it gets a line
// here.
Goods GoodsWithoutProduct(const IBuyable& buyable) {
  using Kind = Goods::Kind;
  if (const auto* tank = dynamic_cast<const TankItem*>(&buyable))
    return {Kind::Tank, tank->UniqueId(), tank->TitleCn()};
  if (const auto* ammo = dynamic_cast<const AmmoItem*>(&buyable))
    return {Kind::Ammo, ammo->UniqueId(), ammo->TitleCn()};
  if (const auto* card = dynamic_cast<const PowerUpCardItem*>(&buyable))
    return {Kind::PowerUpCard, card->UniqueId(), card->TitleCn()};
  if (const auto* pattern = dynamic_cast<const TankPatternItem*>(&buyable))
    return {Kind::Pattern, pattern->UniqueId(), pattern->TitleCn()};
  if (const auto* decal = dynamic_cast<const TankDecalItem*>(&buyable))
    return {Kind::Decal, decal->UniqueId(), decal->TitleCn()};
  if (const auto* tech = dynamic_cast<const BuyableTechTreeUpgrade*>(&buyable)) {
    const Def<TechTreeNodeTypeData>& type = tech->Node().Type();
    // An upgrade whose node has no type is still reported, with an empty title.
    return {Kind::TechUpgrade, tech->UniqueId(), type ? type->TitleCn() : ""};
  }
  if (const auto* part = dynamic_cast<const BuyablePartUpgrade*>(&buyable))
    return {Kind::PartUpgrade, part->UniqueId(), part->Part().TitleCn()};
  if (const auto* pack = dynamic_cast<const PackItem*>(&buyable)) return GoodsOfPack(*pack);
  // The last resort: an unknown buyable keeps its id if it has one, and an empty id otherwise. It
  // gets no title.
  const auto* identified = dynamic_cast<const IUniquelyIdentified*>(&buyable);
  return {Kind::Other, identified ? identified->UniqueId() : UniqueId()};
}

}  // namespace

Goods GoodsOf(const IBuyable& buyable) {
  Goods goods = GoodsWithoutProduct(buyable);
  // The product comes from StoreInfo, whereas the prices of chest packs and the product of a tier
  // offer come from BaseStoreInfo.
  goods.product = ProductOf(buyable.StoreInfo());
  return goods;
}

Goods GoodsOf(const StoreOrder& order) {
  // An order without a buyable gives a default record instead of a null access.
  return order.Buyable() ? GoodsOf(*order.Buyable()) : Goods();
}

TierOffer TierOfferOf(const HandlerResponses::UserOfferMetadata& offer) {
  TierOffer record{offer.startsAt, offer.OfferDurationInHours, offer.availableCount,
                   offer.popupShowCount};
  // If the catalogue does not know the pack, record.pack stays empty, but the times and counts of
  // the offer are still reported.
  if (const Def<PackItemData> pack = Catalogue::Current().packs.Get(offer.packId)) {
    record.pack = {pack->UniqueId(), pack->AssetName()};
    if (const auto product = ProductOf(pack->BaseStoreInfo())) record.pack->productId = product->id;
  }
  return record;
}

Chest ChestOf(const HandlerResponses::ChestRewards& rewards) {
  // The fields are filled by position, so reordering the members of Chest would silently mix up
  // the amounts.
  Chest chest{rewards.chestId, rewards.softCurrency, rewards.hardCurrency,
              rewards.unlimitedEnergyTime};
  for (const auto& [id, amount] : rewards.cards) {
    const Def<PowerUpCardData> card = Catalogue::Current().powerUpCards.Get(id);
    // A card missing from the catalogue keeps its id and amount and only loses its name, so the
    // totals stay right.
    chest.cards.push_back({id, amount, card ? card->AssetName() : ""});
  }
  for (const auto& ammo : rewards.specialPrizes.ammo) chest.ammo.push_back({ammo.id, ammo.amount});
  for (const auto& custom : rewards.specialPrizes.patternDecal)
    chest.patternDecal.push_back(custom.id);
  chest.unlimitedEnergy = rewards.specialPrizes.unlimitedEnergy;
  return chest;
}

StreakPrize StreakPrizeOf(const HandlerResponses::OfferStreakFinalPrize& prize) {
  StreakPrize record{prize.hard, prize.soft, prize.globalTech};
  // Each chest of the prize goes through ChestOf, so it has the same form as a chest opened
  // elsewhere.
  for (const auto& chest : prize.chests) record.chests.push_back(ChestOf(chest));
  return record;
}

PackAlert PackAlertOf(const std::vector<std::shared_ptr<IBuyable>>& items, Currency currency,
                      int desiredObjectCost, Text source) {
  PackAlert alert{{}, currency, desiredObjectCost, std::string(source)};
  // Null rows become empty entries instead of being dropped, so positions match those of the
  // alert: a tank, a null and a decal give three items, the second of them empty.
  for (const auto& item : items)
    alert.items.push_back(item ? std::optional(GoodsOf(*item)) : std::nullopt);
  return alert;
}

void ItemPurchased(const StoreOrder& order, bool successful, Text failedReason) {
  // An order without a buyable is not reported at all.
  if (order.Buyable()) ItemPurchased(*order.Buyable(), order.Currency(), successful, failedReason);
}

void ItemPurchased(const IBuyable& item, Currency currency, bool successful, Text failedReason) {
  const Goods goods = GoodsOf(item);
  if (!successful) Log::Debug("The purchase of {} has failed: {}", goods.id, failedReason);
  // This goes to the overload for Goods, so it does not call itself. The cost is the one in
  // StoreInfo for the currency passed in.
  ItemPurchased(goods, currency, item.StoreInfo().GetCost(currency), successful);
}

void ItemPurchased(const IBuyable& item, bool successful, Text failedReason) {
  // The currency is taken from the base price, but the amount reported is still read from
  // StoreInfo by the overload above.
  ItemPurchased(item, item.BaseStoreInfo().Currency(), successful, failedReason);
}

}  // namespace Analytics
