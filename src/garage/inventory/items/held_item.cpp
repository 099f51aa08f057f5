/*
 * Turns the player's profile into the `HeldItem` values that the inventory's cards show.
 * `Held::On` picks a builder for the tab: power-up cards and ammunition start from the catalogue
 * and look up their amounts, tokens come from the inventory, currencies from plain numbers, and
 * timed items from stored entries that `Grouped` merges. `AsReward`, `Gear` and `Hours` then work
 * out what an item is from its type and its definition. The lists are snapshots, so they have to
 * be built anew after the profile changes. `MoveExpired` takes entries that have ended out of the
 * profile.
 */
#include "garage/inventory/items/held_item.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/requests/records/consumables.h"
#include "app/session.h"
#include "data/customs/timed_gear.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/tokens/token_kinds.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/commander_utils.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/expired_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace {

using HeldType = HandlerResponses::ConsumableType;

// The common fragment of commanders stands before those of single ones.
constexpr UniqueId kCommonFragment = "50bf5b67-c7c3-e184-9aad-6d3dc5af3f0b"_id;

// An experience card has no case of its own; the default branch knows it by its class. Whatever is
// left counts as a plain `Token`, so a new kind without a case here ends up in the last group of
// the Energies tab.
HeldType KindOfToken(const Def<TokenData>& token) {
  switch (Rewards::TypeOfToken(token)) {
    case ItemType::Lottery:
      return HeldType::RaffleTickets;
    case ItemType::IntegralToken:
      return HeldType::IntegralWar;
    case ItemType::CommanderFragment:
      return HeldType::CommanderFragment;
    case ItemType::CommanderMedal:
      return HeldType::CommanderMedal;
    case ItemType::PartUpgradeDiscountCard:
      return HeldType::PartUpgradeDiscountCard;
    case ItemType::PartFinishUpgradeCard:
      return HeldType::PartFinishUpgradeCard;
    case ItemType::PartReduceWaitTimeCard:
      return HeldType::PartReduceWaitTimeCard;
    default:
      return token.As<::ExperienceCard>() ? HeldType::ExperienceCard : HeldType::Token;
  }
}

// The entry's type is not consulted. Gear is tried first, then passes, and what the coupon lookup
// finds is the answer for the rest.
Def<IdentifiedDefinition> DefinitionOf(const HeldItem::Entry& entry) {
  if (const auto gear = User::ConsumableInventory::GetGear(entry)) return gear;
  if (const auto pass = App::UnlimitedEnergyPacks().Get(entry.itemId)) return pass;
  return App::IapDiscountCashCoupons().Get(entry.itemId);
}

std::vector<HeldItem> PowerUps() {
  const User::LocalProfile& profile = App::UserProfile();
  std::vector<Def<PowerUpCardData>> cards(Catalogue::Current().powerUpCards.begin(),
                                          Catalogue::Current().powerUpCards.end());
  // Lower tiers come first, so cards above the player's highest tank tier stand last; rarity
  // decides within a tier. With a highest tier of 3, cards of tiers 4, 2 and 3 are shown as 2, 3,
  // 4.
  std::ranges::stable_sort(cards, {}, [&](const Def<PowerUpCardData>& card) {
    return std::tuple(card->Tier() > profile.MaxTankTier(), card->Tier(), card->CardRarity());
  });
  std::vector<HeldItem> items;
  for (const Def<PowerUpCardData>& card : cards) {
    int amount = profile.Inventory().GetAmount(profile.Inventory().Find(IdOf(card)));
    // While the card is in the deck, up to this many of it belong to the deck's slot.
    if (std::ranges::count(profile.BattleDeck(), card) > 0)
      amount -= PowerUpCardData::MaxEquipCountLimit;
    // The subtraction can go below zero. If the limit were 3, a card in the deck with 5 copies
    // would show 2, and one with 2 copies would come to -1 and be left out.
    if (amount > 0) items.push_back({.data = card, .amount = amount});
  }
  return items;
}

// Unlike `PowerUps`, this keeps ammunition of which the player has none, with an amount of 0.
std::vector<HeldItem> Shells() {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  std::vector<HeldItem> items;
  for (const Def<AmmoData>& ammo : Catalogue::Current().ammo) {
    if (ammo->WeaponType() == AccessoryWeapon::Null && !ammo->Standard())
      items.push_back({.data = ammo, .amount = inventory.GetAmount(inventory.Find(IdOf(ammo)))});
  }
  return items;
}

// Groups first and filters afterwards, so a group is judged by its first entry. Activity items are
// dropped because they have their own tab.
std::vector<HeldItem> Entries(std::initializer_list<HeldType> types) {
  std::vector<HeldItem> items =
      Held::Grouped(App::UserProfile().ConsumableInventory().OrderItems());
  std::erase_if(items, [&](const HeldItem& item) {
    return item.IsActivityItem() || !std::ranges::count(types, item.type);
  });
  return items;
}

// The tokens of these kinds, in the order of the kinds.
std::vector<HeldItem> Tokens(std::initializer_list<HeldType> types) {
  std::vector<HeldItem> items;
  for (const auto& token : App::UserProfile().Inventory().Items<TokenItem>()) {
    HeldItem item = HeldItem::Of(token->Data());
    if (std::ranges::count(types, item.type) > 0 && item.amount > 0) items.push_back(item);
  }
  // The position in `types` is the first key, and `false` sorts before `true`. For fragments and
  // medals, the common fragment gets (0, false), another fragment (0, true) and a medal (1, true).
  // Equal items keep the inventory's order.
  std::ranges::stable_sort(items, {}, [&](const HeldItem& item) {
    return std::pair(std::ranges::find(types, item.type), IdOf(item.data) != kCommonFragment);
  });
  return items;
}

// All tokens of the points war are shown as one item, which disappears when they have run out.
std::vector<HeldItem> WarTokens() {
  const auto end = App::IntegralShopManager().TokenExpireDate();
  // Without an end date the tokens stay visible.
  if (end && *end < App::ServerTime()) return {};
  std::vector<HeldItem> items = Tokens({HeldType::IntegralWar});
  // Amounts of 5, 3 and 2 become one item with 10, which keeps the first token's definition. The
  // size check below matters: resizing an empty list to 1 would add a blank item.
  for (size_t i = 1; i < items.size(); ++i) items[0].amount += items[i].amount;
  if (items.size() > 1) items.resize(1);
  return items;
}

// A currency has no definition, only a type. `Token` without `data` therefore means tank shreds,
// here and in `AsReward` and `MarkNameOf`.
std::vector<HeldItem> CurrencyHeld(HeldType type, int amount) {
  if (amount <= 0) return {};
  return {{.type = type, .amount = amount}};
}

// The order of the calls is the order on the tab. `Token` occurs twice: first as the shred
// currency, and at the end for tokens with a definition.
std::vector<HeldItem> Energies() {
  const User::LocalProfile& profile = App::UserProfile();
  std::vector<HeldItem> items;
  const auto add = [&](std::vector<HeldItem> kind) {
    std::ranges::move(kind, std::back_inserter(items));
  };
  add(CurrencyHeld(HeldType::PointCurrency, profile.PointCurrency()));
  add(Tokens({HeldType::CommanderFragment, HeldType::CommanderMedal, HeldType::ExperienceCard}));
  add(Entries({HeldType::Drone}));
  add(CurrencyHeld(HeldType::Token, profile.TankShredCurrency()));
  add(Tokens({HeldType::PartUpgradeDiscountCard, HeldType::PartFinishUpgradeCard,
              HeldType::PartReduceWaitTimeCard}));
  add(Entries({HeldType::CashCoupon}));
  add(Tokens({HeldType::RaffleTickets}));
  add(WarTokens());
  add(Entries({HeldType::UnlimitedEnergy}));
  add(Tokens({HeldType::Token}));
  return items;
}

// The counterpart of `Entries`, with the opposite filter. It groups by date, so pieces that end on
// different days get separate cards.
std::vector<HeldItem> ActivityItems() {
  std::vector<HeldItem> items =
      Held::Grouped(App::UserProfile().ConsumableInventory().OrderItems(), true);
  std::erase_if(items, [](const HeldItem& item) { return !item.IsActivityItem(); });
  return items;
}

// The name from which a currency's or a token's mark is made; see `InventoryNotification`.
std::string MarkNameOf(const HeldItem& item) {
  // Ids are generated from these strings, so even an odd spelling has to stay: another spelling
  // gives another id, which no longer matches marks kept under the old one. An empty name means
  // that the item has no mark.
  switch (item.type) {
    case HeldType::PointCurrency:
      return "CurrencyPoint";
    case HeldType::Token:
      return item.data ? "" : "TankShredCurrency";
    case HeldType::IntegralWar:
      return "IntegralStoreCurrency";
    case HeldType::CommanderMedal:
      return "CommanderMedal";
    case HeldType::CommanderFragment:
      return std::string(EnumName(Utils::GetCommanderFragmentType(IdOf(item.data))));
    case HeldType::PartUpgradeDiscountCard:
      return "PartUpgradeDiscountInventoryCard";
    case HeldType::PartFinishUpgradeCard:
      return "PartFinishUpgradeInventoryCard";
    case HeldType::PartReduceWaitTimeCard:
      return Format("PartReduceWaitTimehInventoryCard_{0}", IdOf(item.data));
    default:
      return "";
  }
}

}  // namespace

HeldItem HeldItem::Of(const Entry& entry, int amount) {
  return {.type = entry.type, .entry = entry, .data = DefinitionOf(entry), .amount = amount};
}

HeldItem HeldItem::Of(const Def<TokenData>& token) {
  return {.type = KindOfToken(token),
          .data = token,
          .amount = App::UserProfile().GetTokenDataAmount(IdOf(token))};
}

// For a stored entry, the gear item is created from the entry and its definition is returned. If
// no gear item comes of it, the result is empty.
Def<TimedGearData> HeldItem::Gear() const {
  if (!IsEntry()) return data.As<TimedGearData>();
  const auto piece = HandlerResponses::CreateGearItem(entry);
  return piece ? piece->Data() : nullptr;
}

RewardItemData HeldItem::AsReward() const {
  const auto kind = [&] {
    switch (type) {
      case HeldType::UnlimitedEnergy:
        return ItemType::Fuel_Infinite;
      case HeldType::Pattern:
      case HeldType::Decal:
        return ItemType::Painting;
      case HeldType::Drone:
        return ItemType::Drone;
      case HeldType::TankTrail:
        return ItemType::Trail;
      case HeldType::CashCoupon:
        return ItemType::CashCoupon;
      case HeldType::PointCurrency:
        return ItemType::PointCurrency;
      case HeldType::None:
        // `None` stands for two kinds, which only the class of the definition tells apart.
        return data.As<AmmoData>() ? ItemType::Ammo : ItemType::Props;
      default:
        // Any other type with a definition is taken for a token, so a new type with different data
        // needs its own case above.
        return data ? Rewards::TypeOfToken(data.As<TokenData>()) : ItemType::TankShredCurrency;
    }
  };
  return {data, kind(), amount};
}

std::string HeldItem::Title() const { return Rewards::TitleOf(AsReward()); }

double HeldItem::Hours() const {
  if (const auto gear = Gear()) return Rewards::WholeHoursOf(*gear);
  if (const auto loan = data.As<::ExperienceCard>()) return loan->DurationHours();
  if (const auto skip = data.As<::PartReduceWaitTimeCard>()) return skip->ReduceHours();
  const auto pass = data.As<UnlimitedEnergyData>();
  if (!pass) return 0;
  // The entry's own duration wins over that of the pass. An entry with 2 hours gives 2 even if its
  // pass lasts 24; an entry with 0 gives 24.
  return entry.durationHours > 0 ? entry.durationHours : pass->Duration().TotalHours();
}

namespace Held {

// Three entries of one item with 24, 24 and 48 hours give two groups, with amounts 2 and 1. A
// group keeps the id and end of its first entry, so the order of `entries` decides which piece the
// card stands for.
std::vector<HeldItem> Grouped(const std::vector<HeldItem::Entry>& entries, bool byDate) {
  std::vector<HeldItem> groups;
  for (const HeldItem::Entry& entry : entries) {
    const auto same = std::ranges::find_if(groups, [&](const HeldItem& group) {
      return group.entry.itemId == entry.itemId &&
             group.entry.durationHours == entry.durationHours &&
             (!byDate || group.entry.expiresAt.Date() == entry.expiresAt.Date());
    });
    if (same == groups.end())
      groups.push_back(HeldItem::Of(entry));
    else
      ++same->amount;
  }
  return groups;
}

std::vector<HeldItem> On(InventoryTab tab) {
  switch (tab) {
    case InventoryTab::ActivityItems:
      return ActivityItems();
    case InventoryTab::PowerUps:
      return PowerUps();
    case InventoryTab::Energies:
      return Energies();
    case InventoryTab::Ammo:
      return Shells();
    case InventoryTab::Pattern:
      return Entries({HeldType::Pattern});
    case InventoryTab::Decal:
      return Entries({HeldType::Decal});
    default:
      return {};
  }
}

void MoveExpired() {
  User::LocalProfile& profile = App::UserProfile();
  // The ended entries are copied first and removed in a second loop, so that the removal does not
  // disturb the walk over `All()`.
  std::vector<HeldItem::Entry> ended;
  for (const auto& [id, entry] : profile.ConsumableInventory().All())
    if (entry.expiresAt <= App::ServerTime()) ended.push_back(entry);
  for (const HeldItem::Entry& entry : ended) {
    // Only gear is remembered as expired. Other entries, such as passes and coupons, are just
    // removed.
    if (const auto gear = User::ConsumableInventory::GetGear(entry))
      profile.Expiredinventory().AddInventoryItem(entry.id, gear);
    profile.ConsumableInventory().Remove(entry);
  }
}

// Entries, cards and ammunition are marked one by one, while the rest is marked by name: all
// commander medals, for example, share one mark.
std::optional<InventoryMark> MarkOf(const HeldItem& item) {
  if (item.IsEntry()) return InventoryNotification::MarkOf(item.entry);
  if (item.data.As<PowerUpCardData>()) return {{InventoryTab::PowerUps, IdOf(item.data)}};
  if (item.data.As<AmmoData>()) return {{InventoryTab::Ammo, IdOf(item.data)}};
  const std::string name = MarkNameOf(item);
  if (name.empty()) return std::nullopt;
  return {{InventoryTab::Energies, UniqueId::GenerateName({}, name)}};
}

}  // namespace Held
