// Fills the inventories and the chest slots from a user record.
#include <unordered_set>

#include "app/requests/records/builder_steps.h"
#include "data/chests/user_chest_slots.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_data.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/expired_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "profile/records/gear_kinds.h"

namespace HandlerResponses {
namespace {

using User::LocalProfile;

// The calls of Inventory::Add in this file pass this flag, as they restore what the player already
// has. The Add for a newly granted piece in gear_additions.cpp leaves it out.
constexpr bool kInitialLoad = true;

// The card has already turned the ids into definitions.
void RestoreSupplies(LocalProfile& profile) {
  // Reads the counts from the profile and not from the record, so the card must be filled before.
  // Entries with a count of zero or less put nothing into the inventory.
  User::Inventory& inventory = profile.Inventory();
  for (const auto& [card, count] : profile.Cards()) {
    if (count > 0) inventory.Add(card->CreateItem(), count, false, kInitialLoad);
  }
  for (const auto& [ammo, count] : profile.Ammo()) {
    if (count > 0) inventory.Set(ammo->CreateItem(), count);
  }
  for (const auto& [token, count] : profile.TankToken()) {
    if (count > 0) inventory.Set(token->CreateItem(), count);
  }
}

// A chest whose rarity is no type of chest takes that of its definition.
std::optional<UserChestSlot> Usable(std::optional<UserChestSlot> slot) {
  // An empty slot passes through unchanged, as does a chest whose rarity already names a type.
  if (!slot || ParseEnum<ChestType>(slot->rarity)) return slot;
  const Def<ChestData> chest = Known(Catalogue::Current().chests, slot->itemId, "chest");
  // A chest that the catalogue lacks becomes an empty slot. The slot itself stays, so the chests
  // after it keep their positions.
  if (!chest) return std::nullopt;
  slot->rarity = EnumName(chest->ChestType());
  return slot;
}

void RestoreChests(const UserProfile& record, LocalProfile& profile) {
  // Works on a copy, as the record is const. The transform writes each result back to its own
  // place, so slot numbers hold.
  auto slots = record.chestSlots;
  std::ranges::transform(slots, slots.begin(), Usable);
  profile.ChestSlots().InitializeChestSlots(slots);
  profile.SetChestsReceived(record.numberReceivedChests);
}

// The inventory holds the troop's very items.
std::shared_ptr<TankItem> ItemOf(const UserTank& owned, const LocalProfile& profile) {
  // The troop is searched first so that it and the inventory share one object. With a second
  // object for the same tank, a change to one would not show in the other.
  for (const auto& tank : profile.EquippedTanks()) {
    if (tank && tank->UniqueId() == owned.tankId) return tank;
  }
  const Def<TankData> data = Known(Catalogue::Current().tanks, owned.tankId, "tank");
  return data ? CreateTank(data, &owned, profile) : nullptr;
}

// Adds each owned piece of one kind to the inventory, taking the very object from the worn slots
// where the piece is worn and creating one otherwise. The members of `kind` tell where the record
// keeps the pieces and their definition ids.
template <class Kind>
void RestoreGear(const Kind& kind, const User::Profile::Slots<typename Kind::Item>& worn,
                 const UserProfile& record, LocalProfile& profile) {
  std::unordered_set<UniqueId> seen;
  for (const auto& piece : record.*kind.owned) {
    // The first piece with an id wins. Ids 5, 7, 5 give two items, and the last entry is passed
    // over.
    if (!seen.insert(piece.id).second) continue;
    const auto slot = std::ranges::find_if(
        worn, [&](const auto& item) { return item && item->Id() == piece.id; });
    // A worn slot may be null, which the search above skips, so only a created item can be null
    // here. That piece is logged by its definition's id and the loop goes on.
    if (const auto item = slot == worn.end() ? kind.CreateItem(piece) : *slot) {
      profile.Inventory().Add(item, kInitialLoad);
    } else {
      LogUnknown(kind.name, piece.*kind.definitionId);
    }
  }
}

// Notes only those expired pieces that the record still names as equipped. Expired pieces in no
// slot, or without a known definition, are passed over.
void NoteExpiredGear(const auto& kind, const UserProfile& record, LocalProfile& profile) {
  const std::vector<UniqueId>& equipped = record.*kind.equipped;
  for (const auto& piece : record.*kind.expired) {
    const auto data = kind.DataOf(piece);
    if (data && std::ranges::find(equipped, piece.id) != equipped.end())
      profile.Expiredinventory().AddEquippedItem(piece.id, data);
  }
}

void RestoreConsumables(const UserProfile& record, LocalProfile& profile) {
  // Cleared first, so that building from a second record does not add to the entries of the first.
  profile.ConsumableInventory().Clear();
  for (const UserInventoryItem& entry : record.inventoryItems) {
    if (entry.valid) {
      profile.ConsumableInventory().Add(entry);
      continue;
    }
    // An entry that is no longer valid is looked up by its itemId among the gear kinds and then
    // the energy packs, but noted under its own id. If no list knows the definition, the entry
    // leaves no trace.
    ForEachGearKind([&](const auto& kind) {
      if (const auto data = kind.Definitions().Get(entry.itemId))
        profile.Expiredinventory().AddInventoryItem(entry.id, data);
    });
    if (const auto energy = Catalogue::Current().unlimitedEnergyPacks.Get(entry.itemId))
      profile.Expiredinventory().AddInventoryItem(entry.id, energy);
  }
}

}  // namespace

void RestoreBelongings(const UserProfile& record, LocalProfile& profile) {
  // The equipped items must be in the profile by now: the tanks and the gear below are matched
  // against them.
  RestoreSupplies(profile);
  RestoreChests(record, profile);
  for (const UserTank& owned : record.tanks) {
    if (const auto tank = ItemOf(owned, profile)) profile.Inventory().Add(tank, kInitialLoad);
  }

  RestoreGear(kDecals, profile.EquippedDecals(), record, profile);
  RestoreGear(kPatterns, profile.EquippedPatterns(), record, profile);
  RestoreGear(kDrones, profile.EquippedDrones(), record, profile);
  RestoreGear(kTrails, profile.EquippedTrails(), record, profile);

  // Must come before the calls below, since both NoteExpiredGear and RestoreConsumables add to
  // this inventory; clearing later would lose their entries.
  profile.Expiredinventory().Clear();
  NoteExpiredGear(kPatterns, record, profile);
  NoteExpiredGear(kDecals, record, profile);
  NoteExpiredGear(kDrones, record, profile);
  NoteExpiredGear(kTrails, record, profile);
  RestoreConsumables(record, profile);
}

}  // namespace HandlerResponses
