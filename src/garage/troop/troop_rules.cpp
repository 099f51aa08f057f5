/*
 * Changes which tank holds which slot and keeps the lists of patterns, decals, drones and trails
 * in step with the list of tanks, all by slot index. Equip(), Exchange() and Remove() check
 * everything first, so a false result leaves the profile untouched. The work then runs through
 * Rearrange(), for Equip() and Remove() by way of Replace(), which first strips the leaving tank.
 */
#include "garage/troop/troop_rules.h"

#include "data/tanks/tank_item.h"
#include "engine/world/component_class.h"
#include "garage/troop/tank_troop_index.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(TankTroopIndex);

namespace Troop {
namespace {

bool IsSlot(const User::LocalProfile& profile, int slot) {
  return slot >= 0 && slot < std::ssize(profile.EquippedTanks());
}

// Runs `edit` on each list of worn things and on the list of tanks, equips the tank in the slot
// `equipped`, and then announces whatever has changed.
void Rearrange(User::LocalProfile& profile, int equipped, const auto& edit) {
  // Events are collected and raised at the end. Raised at once, they would let a listener see
  // patterns already moved while the tanks are not.
  std::vector<Event<>*> changed;
  const auto editWorn = [&](auto& slots, Event<>& event) {
    // Makes each tank index valid in the worn list before `edit` uses it. The copy is taken
    // afterwards, so a change of length alone raises no event.
    slots.resize(profile.EquippedTanks().size());
    const auto before = slots;
    edit(slots);
    if (slots != before) changed.push_back(&event);
  };
  editWorn(profile.EquippedPatterns(), profile.PatternChanged);
  editWorn(profile.EquippedDecals(), profile.DecalChanged);
  editWorn(profile.EquippedDrones(), profile.DroneChanged);
  editWorn(profile.EquippedTrails(), profile.TrailChanged);
  edit(profile.EquippedTanks());

  // The base class's setter raises no event while the lists are still being brought in line.
  profile.Profile::SetCustomEquippedTank(profile.EquippedTanks()[equipped]);
  profile.UpdateTanksEquippedItems();
  profile.UpdateEquippedTanks();
  for (Event<>* event : changed) event->Raise();
}

// Empties the slot, or gives it to `successor`.
void Replace(User::LocalProfile& profile, int slot, std::shared_ptr<TankItem> successor,
             int equipped) {
  // The tank must be stripped while the slot still names it. Clan cards have no list in
  // Rearrange(), so this is the only place that takes them off.
  if (const std::shared_ptr<TankItem> leaving = profile.EquippedTanks()[slot]) {
    leaving->SetEquippedDrone(nullptr);
    leaving->SetEquippedPattern(nullptr);
    leaving->SetEquippedDecal(nullptr);
    leaving->SetEquippedTrail(nullptr);
    leaving->SetEquippedClanCard(nullptr);
    leaving->SetEquippedClanCardFlag(nullptr);
  }
  // Only the list of tanks receives the successor. The worn lists get null, so the newcomer does
  // not inherit the gear of the tank before it.
  Rearrange(profile, equipped, [&]<class Item>(std::vector<std::shared_ptr<Item>>& slots) {
    if constexpr (std::same_as<Item, TankItem>)
      slots[slot] = successor;
    else
      slots[slot] = nullptr;
  });
}

}  // namespace

bool Equip(User::LocalProfile& profile, int slot, const std::shared_ptr<TankItem>& tank) {
  // The inventory's own object goes into the troop, not the one passed in. The test for duplicates
  // compares pointers and needs that same object.
  const auto owned = tank ? profile.Inventory().Find<TankItem>(tank->UniqueId()) : nullptr;
  if (!owned || !IsSlot(profile, slot) || std::ranges::count(profile.EquippedTanks(), owned))
    return false;
  Replace(profile, slot, owned, slot);
  return true;
}

bool Exchange(User::LocalProfile& profile, int source, int target) {
  // The source must hold a tank because it ends up in `target`, which becomes the equipped slot.
  // With slot 2 empty, moving 0 to 2 takes the gear along and leaves slot 0 empty.
  if (source == target || !IsSlot(profile, source) || !IsSlot(profile, target) ||
      !profile.EquippedTanks()[source]) {
    return false;
  }
  Rearrange(profile, target, [&](auto& slots) { std::swap(slots[source], slots[target]); });
  return true;
}

bool Remove(User::LocalProfile& profile, int slot) {
  if (!IsSlot(profile, slot) || !profile.EquippedTanks()[slot]) return false;
  // The next equipped slot is found before anything changes. With tanks in 0 and 2, removing 0
  // equips 2; with a tank in 0 alone, the loop finds none and the tank stays.
  for (int other = 0; IsSlot(profile, other); ++other) {
    if (other == slot || !profile.EquippedTanks()[other]) continue;
    Replace(profile, slot, nullptr, other);
    return true;
  }
  return false;
}

bool HasChoice(const User::LocalProfile& profile) {
  const int inTroop = profile.EquippedTankCount();
  return inTroop > 1 && std::ssize(profile.Inventory().Items<TankItem>()) > inTroop;
}

int FirstIntoBattle(const User::LocalProfile& profile) {
  const auto& tanks = profile.EquippedTanks();
  // The first of equals wins, so tiers 3, 5, 5 give slot 1. An empty slot counts as tier 0.
  const auto highest = std::ranges::max_element(
      tanks, {}, [](const std::shared_ptr<TankItem>& tank) { return tank ? tank->Tier() : 0; });
  return highest == tanks.end() ? 0 : static_cast<int>(highest - tanks.begin());
}

}  // namespace Troop
