// Which rows the store has, and in which order.
#pragma once

#include <span>

#include "commerce/store/offers/store_offers.h"
#include "data/packs/pack_item_data.h"

// In the order of the list and of the tabs.
enum class StoreSection { Offers, Hard, Soft, Ammo, Subscriptions, Chests };

// None for a category that the store does not list.
std::optional<StoreSection> SectionOf(PackCategory category);

struct StoreRow {
  using Packs = std::vector<std::shared_ptr<PackItem>>;
  enum class Kind {
    Offer,
    LastExpired,
    Bundles,
    PowerupShop,
    PlanOnOffers,
    Currency,
    Ammo,
    VipClub,
    Subscription,
    BattlePack,
    FreeItem,
    AdsFreeItem,
    Chest
  };

  Kind kind;
  StoreSection section;
  Packs packs;
  LocalizationKey headerKey;
  std::optional<StoreOffer> offer;
};

// The packs that the store shows of these categories, in their order.
StoreRow::Packs GetStorePacks(std::span<const PackCategory> categories);
// The rows for the current player.
std::vector<StoreRow> BuildStoreRows();
