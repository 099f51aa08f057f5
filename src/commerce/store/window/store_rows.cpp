/*
 * Decides what the store lists and in which order. Small filters pick packs from the catalogue by
 * category and by the way they are paid, and sort them; GetStorePacks joins their results and
 * turns definitions into items. BuildStoreRows then adds the rows section by section, from offers
 * to chests, and leaves out what is empty or not yet open to the player. The rows show the state
 * at the moment of the call, so a later change needs a new call.
 */
#include "commerce/store/window/store_rows.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/session.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/offers/offers_stats.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/powerup_shop_manager.h"
#include "commerce/store/window/exchange.h"
#include "commerce/subscription/subscription_cards.h"
#include "data/gear/ammo_data.h"
#include "data/packs/item_factories.h"
#include "data/store/iap_id.h"
#include "data/tokens/token_kinds.h"
#include "events/gashapon/gashapon_manager.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "tutorial/tutorial_type.h"

namespace {

using PackDefs = std::vector<Def<PackItemData>>;

int HardPriceOf(const Def<PackItemData>& pack) {
  return pack->BaseStoreInfo().HardCurrency().Value();
}

// The packs that are sold for the game's currencies, without those that are only sold during a
// battle.
PackDefs PacksForGameCurrency(PackCategory category) {
  PackDefs packs;
  for (const Def<PackItemData>& pack : App::Packs()) {
    if (pack->Category() == category && !pack->BaseStoreInfo().IapId() && !pack->InGamePurchase())
      packs.push_back(pack);
  }
  return packs;
}

PackDefs ChestPacksOnSale() {
  PackDefs packs = PacksForGameCurrency(PackCategory::ChestPack);
  // Dearest first, by the gem price if there is one and otherwise by the coin price. The bare
  // numbers are compared without conversion, so 500 coins come before 300 gems.
  std::ranges::stable_sort(packs, std::greater(), [](const Def<PackItemData>& pack) {
    const BuyableInfo& price = pack->BaseStoreInfo();
    return (price.HardCurrency().HasValue() ? price.HardCurrency() : price.SoftCurrency()).Value();
  });
  return packs;
}

// One pack for each ammunition: the dearest. The main gun's come first, the newest of them ahead.
PackDefs AmmoPacksOnSale() {
  // Null for a pack whose contents include no ammunition factory. The loop drops such packs, which
  // is why the sort below may use the result without a test.
  const auto ammoOf = [](const Def<PackItemData>& pack) {
    const auto factory = pack->FirstFactory<AmmoFactoryData>();
    return factory ? factory->Ammo() : nullptr;
  };
  PackDefs packs;
  for (const Def<PackItemData>& pack : PacksForGameCurrency(PackCategory::Ammo)) {
    // A card shows one ammunition, so a mixed pack is not listed.
    if (!ammoOf(pack) || pack->ClaimablesFactories().size() > 1) continue;
    // The dearer pack takes over its rival's place. On equal prices the earlier one stays: of 10,
    // 30 and 30 gems, the first 30 remains.
    const auto rival = std::ranges::find(packs, ammoOf(pack), ammoOf);
    if (rival == packs.end())
      packs.push_back(pack);
    else if (HardPriceOf(pack) > HardPriceOf(*rival))
      *rival = pack;
  }
  std::ranges::stable_sort(packs, std::greater(), [&](const Def<PackItemData>& pack) {
    const bool forMainGun = ammoOf(pack)->WeaponType() == AccessoryWeapon::Null;
    // Other weapons all get version 0, so only the price orders them. Main gun packs of version 3
    // at 50 gems and version 2 at 90 come in that order, and both precede another weapon's pack at
    // 200.
    const int version = forMainGun ? pack->FirstFactory<AmmoFactoryData>()->GetVersionValue() : 0;
    return std::tuple(forMainGun, version, HardPriceOf(pack));
  });
  return packs;
}

// For the lucky wheel, once it is open.
StoreRow::Packs TicketPacks() {
  StoreRow::Packs items;
  if (!App::GashaponManager().IsEnable()) return items;
  for (const Def<PackItemData>& pack : PacksForGameCurrency(PackCategory::Packages)) {
    const auto tokens = pack->FirstFactory<TokenFactoryData>();
    // Only the first token factory of a pack is looked at, so tickets behind another token do not
    // count.
    if (tokens && tokens->TokenData().As<RaffleTicketsData>())
      items.push_back(pack->CreatePackItem());
  }
  return items;
}

PackDefs PacksForMoney(std::span<const PackCategory> categories) {
  PackDefs packs;
  for (const Def<PackItemData>& pack : App::Packs()) {
    const BuyableInfo& price = pack->BaseStoreInfo();
    // The test for a product id also protects the sort below, which reads the price tier through
    // it.
    if (std::ranges::count(categories, pack->Category()) > 0 && price.IapId() &&
        !price.IsPrimeExclusive())
      packs.push_back(pack);
  }
  std::ranges::stable_sort(packs, {}, [](const Def<PackItemData>& pack) {
    const BuyableInfo& price = pack->BaseStoreInfo();
    // Within a category the highest price tier leads, and the larger quantity breaks a tie. Tier
    // 5, tier 10 with one and tier 10 with three sort as 10 with three, 10 with one, 5. A missing
    // quantity counts as one.
    return std::tuple(pack->Category(), -price.IapId()->ExpectedPriceTier(),
                      -price.Quantity().value_or(1));
  });
  return packs;
}

// The section is hidden until the tutorial has shown the chests to the player.
bool HasChestSection() { return App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4); }

}  // namespace

// Categories without a section of their own give no value. BuildStoreRows does not ask here; it
// names the section of each row itself.
std::optional<StoreSection> SectionOf(PackCategory category) {
  switch (category) {
    case PackCategory::Offers:
      return StoreSection::Offers;
    case PackCategory::HardCurrency:
      return StoreSection::Hard;
    case PackCategory::SoftCurrency:
      return StoreSection::Soft;
    case PackCategory::Ammo:
      return StoreSection::Ammo;
    case PackCategory::Subscription:
    case PackCategory::SubscriptionFreeTrial:
      return StoreSection::Subscriptions;
    case PackCategory::ChestPack:
      return StoreSection::Chests;
    default:
      return std::nullopt;
  }
}

StoreRow::Packs GetStorePacks(std::span<const PackCategory> categories) {
  StoreRow::Packs items;
  const auto add = [&](const PackDefs& packs) {
    for (const Def<PackItemData>& pack : packs) items.push_back(pack->CreatePackItem());
  };
  // Chests and ammunition can be sold for game currency and for real money, so their packs come
  // from two sources; the other categories get only the real-money ones.
  if (std::ranges::count(categories, PackCategory::ChestPack) > 0) add(ChestPacksOnSale());
  if (std::ranges::count(categories, PackCategory::Ammo) > 0) add(AmmoPacksOnSale());
  add(PacksForMoney(categories));

  // Plans are ordered by their VIP days, the fewest first. Otherwise the sort only brings
  // categories together. Both sorts are stable, so the price order made by the filters survives
  // among equals.
  if (!items.empty() && items.front()->Category() == PackCategory::Subscription)
    std::ranges::stable_sort(items, {}, &PackItem::VipDays);
  else
    std::ranges::stable_sort(items, {}, &PackItem::Category);
  return items;
}

std::vector<StoreRow> BuildStoreRows() {
  using Kind = StoreRow::Kind;
  using enum StoreSection;
  std::vector<StoreRow> rows;
  // All packs of the category share one row. Without packs there is no row, and so no lone
  // heading.
  const auto addGroup = [&](Kind kind, StoreSection section, PackCategory category,
                            LocalizationKey header) {
    if (auto packs = GetStorePacks({&category, 1}); !packs.empty())
      rows.push_back({kind, section, std::move(packs), std::move(header)});
  };
  // Gives each pack its own row and puts the heading on the row with index headed. With headed at
  // 1, three packs have it on the second, and a single pack has none.
  const auto addEach = [&](Kind kind, StoreSection section, const StoreRow::Packs& packs,
                           size_t headed, const LocalizationKey& header) {
    for (size_t i = 0; i < packs.size(); ++i)
      rows.push_back({kind, section, {packs[i]}, i == headed ? header : LocalizationKey()});
  };

  for (StoreOffer& offer : CollectStoreOffers())
    rows.push_back({.kind = Kind::Offer, .section = Offers, .offer = std::move(offer)});
  // This must stay directly after the offers, since it logs the number of all rows so far as the
  // offer count.
  Log::Debug("<color=#00ff00>-----------------_offerCount:{}--------------------</color>",
             rows.size());
  if (const auto pack = OffersStatsController::GetLastExpiredPack())
    rows.push_back({Kind::LastExpired, Offers, {pack->CreatePackItem()}});
  if (auto packs = TicketPacks(); !packs.empty())
    rows.push_back({Kind::Currency, Offers, std::move(packs), "store.header.tickets"});
  addGroup(Kind::Bundles, Offers, PackCategory::Bundle, {});
  // Asks for items, not just for a loaded shop, so a selection whose cards are all unknown to the
  // catalogue adds no empty row.
  if (!App::PowerupShopManager().Items().empty()) rows.push_back({Kind::PowerupShop, Offers});
  if (SubscriptionOnOffers::IsOffered()) rows.push_back({Kind::PlanOnOffers, Offers});

  if (auto deal = CollectDailyDeal())
    rows.push_back({.kind = Kind::Offer, .section = Hard, .offer = std::move(deal)});
  addGroup(Kind::Currency, Hard, PackCategory::HardCurrency, "store.header.gems");
  addGroup(Kind::Currency, Soft, PackCategory::SoftCurrency, "store.header.coins");
  if (auto packs = ExchangePacks(); !packs.empty())
    rows.push_back({Kind::Currency, Soft, std::move(packs), "store.header.exchange"});
  if (App::UserProfile().UnlockedAmmo())
    addEach(Kind::Ammo, Ammo, GetStorePacks(std::array{PackCategory::Ammo}), 1,
            "store.header.ammo");

  if (!App::Shield()) {
    rows.push_back({Kind::VipClub, Subscriptions});
    // The heading stands over the middle one of the three plans.
    addEach(
        Kind::Subscription, Subscriptions,
        GetStorePacks(std::array{PackCategory::Subscription, PackCategory::SubscriptionFreeTrial}),
        1, "store.header.plans");
  }

  if (HasChestSection()) {
    if (App::Get<BattlePackManager>().HasLoaded()) rows.push_back({Kind::BattlePack, Chests});
    if (App::FreeItemManager().FreeItem()) rows.push_back({Kind::FreeItem, Chests});
    if (AdsManager::IsAvailable()) rows.push_back({Kind::AdsFreeItem, Chests});
    addEach(Kind::Chest, Chests, GetStorePacks(std::array{PackCategory::ChestPack}), 0,
            "store.header.chests");
  }
  return rows;
}
