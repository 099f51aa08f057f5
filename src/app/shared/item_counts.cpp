/*
 * Counts what the player holds on the inventory tabs and looks up the equipped tanks, all from the
 * current profile. GetItemAmount picks the way of counting for each tab, and
 * SetItemInventorySettings stores those results in the settings.
 */
#include "app/shared/item_counts.h"

#include <algorithm>

#include "app/session.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace App {
namespace {

using HandlerResponses::ConsumableType;

// Subtracts from each card's amount the number of times it stands in the deck. With 5 copies held
// and 2 in the deck, the card adds 3.
int SpareCards(const User::LocalProfile& profile) {
  int spare = 0;
  for (const auto& card : profile.Inventory().Items<PowerUpCardItem>()) {
    spare += profile.Inventory().GetAmount(*card) -
             static_cast<int>(std::ranges::count(profile.BattleDeck(), card->Data()));
  }
  return spare;
}

// Adds up amounts, not kinds: 10 shells of one special type and 5 of another give 15.
int SpecialShells(const User::Inventory& inventory) {
  int shells = 0;
  for (const auto& ammo : inventory.Items<AmmoItem>())
    if (!ammo->Data()->Standard()) shells += inventory.GetAmount(*ammo);
  return shells;
}

// A type without a counted tab gives an empty optional, which equals no tab, so the comparison in
// GetFullOrCustomsItemCount leaves it out.
std::optional<InventoryTab> CountedTabOf(ConsumableType type) {
  if (type == ConsumableType::UnlimitedEnergy) return InventoryTab::Energies;
  if (type == ConsumableType::Pattern || type == ConsumableType::Decal)
    return InventoryTab::Customizations;
  return std::nullopt;
}

}  // namespace

int GetItemAmount(InventoryTab type) {
  switch (type) {
    case InventoryTab::PowerUps:
      return SpareCards(UserProfile());
    case InventoryTab::Customizations:
      return GetFullOrCustomsItemCount(type, {ConsumableType::Pattern, ConsumableType::Decal});
    case InventoryTab::Energies:
      return GetFullOrCustomsItemCount(type, {ConsumableType::UnlimitedEnergy});
    case InventoryTab::Ammo:
      return SpecialShells(UserProfile().Inventory());
    default:
      return 0;
  }
}

// Counts entries, whatever amount each stands for, and an entry must meet both conditions. Two
// patterns and a decal give 3 on Customizations, but asking for patterns on Energies gives 0.
int GetFullOrCustomsItemCount(InventoryTab type,
                              const std::vector<ConsumableType>& consumableTypes) {
  int count = 0;
  for (const auto& [id, item] : UserProfile().ConsumableInventory().All())
    count += CountedTabOf(item.type) == type && std::ranges::count(consumableTypes, item.type) > 0;
  return count;
}

// With isAll set, the given type has no influence. Without it, a tab outside these four stores
// nothing.
void SetItemInventorySettings(InventoryTab type, bool isAll) {
  for (const InventoryTab tab : {InventoryTab::PowerUps, InventoryTab::Customizations,
                                 InventoryTab::Ammo, InventoryTab::Energies}) {
    if (isAll || tab == type) Service<Settings>().SetInt(EnumName(tab), GetItemAmount(tab));
  }
}

// Slots may be empty, so each is checked before its id is compared.
bool HasTankEquipped(const TankData& tank) {
  return std::ranges::any_of(UserProfile().EquippedTanks(), [&](const auto& equipped) {
    return equipped && equipped->UniqueId() == tank.UniqueId();
  });
}

// Empty slots are skipped, so a title's index need not be the number of its slot.
std::vector<std::string> GetEquippedTankTitle() {
  std::vector<std::string> titles;
  for (const auto& tank : UserProfile().EquippedTanks())
    if (tank) titles.push_back(tank->Data()->TitleCn());
  return titles;
}

}  // namespace App
