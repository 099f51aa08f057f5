/*
 * Changes what the player has equipped: tanks, their decals, patterns, drones and trails, the
 * power-up deck and the ammunition. The lists for the troop run in parallel, so the piece at one
 * index belongs to the tank at the same index. Setters let the base class store the value first
 * and raise their event afterwards. Unequipping clears both the list and the tank, and
 * UpdateTanksEquippedItems copies decals, patterns and drones from the lists to the tanks.
 */
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "profile/local/state.h"

namespace User {
namespace {

// The lists can differ in length, so a slot past the end counts as empty.
template <class Gear>
std::shared_ptr<Gear> InSlot(const Profile::Slots<Gear>& slots, size_t slot) {
  return slot < slots.size() ? slots[slot] : nullptr;
}

// Removes the piece from the current tank, which raises an event, or else from any tank of the
// troop.
template <class Gear>
int TakeOff(Profile& profile, UniqueId id, const std::shared_ptr<Gear>& worn,
            Profile::Slots<Gear>& slots, void (Profile::*wear)(std::shared_ptr<Gear>),
            void (TankItem::*wearOnTank)(std::shared_ptr<Gear>)) {
  if (worn && worn->Id() == id) {
    (profile.*wear)(nullptr);
    return profile.EquippedTankIndex();
  }
  // Not on the current tank, so the whole troop is searched. The answer is the slot that was
  // cleared, or -1 if no slot holds the piece.
  const int slot = SlotOfPiece(slots, id);
  if (slot < 0) return -1;
  slots[slot] = nullptr;
  // Both the list and the tank refer to the piece, so both are cleared; a slot may hold a piece
  // but no tank.
  if (const auto tank = InSlot(profile.EquippedTanks(), slot))
    std::invoke(wearOnTank, tank, nullptr);
  return slot;
}

}  // namespace

// An exact comparison of text: any other spelling counts as ordinary ammunition.
bool IsVipOnly(const AmmoData& ammo) { return ammo.Rarity() == "Vip"; }

UniqueId LocalProfile::EquippedTankId() const {
  return EquippedTank() ? EquippedTank()->UniqueId() : UniqueId();
}

void LocalProfile::SetEquippedTank(std::shared_ptr<TankItem> tank) {
  const auto before = EquippedTank();
  Profile::SetEquippedTank(std::move(tank));
  // With a single tank in the troop the event is raised even if the tank is the same as before.
  if (EquippedTank() != before || EquippedTankCount() == 1) EquippedTankChanged.Raise();
}

void LocalProfile::SetCustomEquippedTank(std::shared_ptr<TankItem> tank) {
  const auto before = EquippedTank();
  Profile::SetCustomEquippedTank(std::move(tank));
  if (EquippedTank() != before) EquippedTankChanged.Raise();
}

void LocalProfile::SetEquippedDecal(std::shared_ptr<TankDecalItem> decal) {
  Profile::SetEquippedDecal(std::move(decal));
  DecalChanged.Raise();
}

void LocalProfile::SetEquippedPattern(std::shared_ptr<TankPatternItem> pattern) {
  Profile::SetEquippedPattern(std::move(pattern));
  PatternChanged.Raise();
}

void LocalProfile::SetEquippedDrone(std::shared_ptr<DroneItem> drone) {
  Profile::SetEquippedDrone(std::move(drone));
  DroneChanged.Raise();
}

void LocalProfile::SetEquippedTrail(std::shared_ptr<TankTrailItem> trail) {
  Profile::SetEquippedTrail(std::move(trail));
  TrailChanged.Raise();
}

// Against an old deck of A, B, C, a new deck of A, B matches to its end and raises nothing, while
// A, C or A, B, C, D does raise the event.
void LocalProfile::SetBattleDeck(Deck deck) {
  // A deck that is only cut short counts as the same.
  const bool changed = std::ranges::mismatch(deck, BattleDeck()).in1 != deck.end();
  // The comparison must come before this line, which moves the new deck away and replaces the old
  // one.
  Profile::SetBattleDeck(std::move(deck));
  if (changed) EquippedPowerUpSlotChanged.Raise();
}

void LocalProfile::SetPowerUpCardSlot(Def<PowerUpCardData> card, int slot, bool notifiyServer) {
  // A slot outside the deck throws. Without the flag the card is replaced silently.
  BattleDeck().at(slot) = std::move(card);
  if (notifiyServer) EquippedPowerUpSlotChanged.Raise();
}

// The id may belong to either kind, so decals are tried first and patterns only if no decal was
// removed. Answers -1 if neither was.
int LocalProfile::UnequipCustomsById(UniqueId id) {
  const int slot = TakeOff(*this, id, EquippedDecal(), EquippedDecals(), &Profile::SetEquippedDecal,
                           &TankItem::SetEquippedDecal);
  if (slot >= 0) return slot;
  return TakeOff(*this, id, EquippedPattern(), EquippedPatterns(), &Profile::SetEquippedPattern,
                 &TankItem::SetEquippedPattern);
}

int LocalProfile::UnequipDronesById(UniqueId id) {
  return TakeOff(*this, id, EquippedDrone(), EquippedDrones(), &Profile::SetEquippedDrone,
                 &TankItem::SetEquippedDrone);
}

int LocalProfile::UnequipTrailsById(UniqueId id) {
  return TakeOff(*this, id, EquippedTrail(), EquippedTrails(), &Profile::SetEquippedTrail,
                 &TankItem::SetEquippedTrail);
}

bool LocalProfile::HaveAvailableDrone() const {
  return UnlockedDrone() &&
         std::ranges::any_of(Inventory().Items<DroneItem>(), [this](const auto& drone) {
           // A drone is available if no tank of the troop wears it and its rank is reached; one
           // marked VIPFree also needs VIP to be active.
           return SlotOfPiece(EquippedDrones(), drone->Id()) < 0 && IsRankUnlocked(drone.get()) &&
                  (!drone->VIPFree() || HasVip());
         });
}

bool LocalProfile::HaveAvailableTrail() const {
  return std::ranges::any_of(Inventory().Items<TankTrailItem>(), [this](const auto& trail) {
    return SlotOfPiece(EquippedTrails(), trail->Id()) < 0 && IsRankUnlocked(trail.get());
  });
}

// Answers true only if the slot really changed. Null, VIP ammunition without VIP and the kind
// already loaded are refused without an event, while a slot out of range throws.
bool LocalProfile::EquippedAmmo(int slot, std::shared_ptr<AmmoItem> ammo) {
  if (!ammo || (IsVipOnly(*ammo->Data()) && !HasVip())) return false;
  std::shared_ptr<AmmoItem>& loaded = EquippedAmmos().at(slot);
  if (loaded && loaded->UniqueId() == ammo->UniqueId()) return false;
  loaded = ammo;
  AmmoChanged.Raise(ammo->UniqueId());
  return true;
}

std::vector<std::shared_ptr<AmmoItem>> LocalProfile::GetCanEquippedAmmos() const {
  std::vector<std::shared_ptr<AmmoItem>> items;
  for (const auto& ammo : IData::Ammo()) {
    // Ammunition loaded in any slot is left out, so a replacement taken from this list cannot
    // duplicate another slot. VIP ammunition stays in the list, and the caller has to filter it.
    const bool loaded = std::ranges::any_of(
        EquippedAmmos(), [&](const auto& item) { return item && item->Data() == ammo; });
    if (!ammo->Standard() && !loaded) items.push_back(ammo->CreateItem());
  }
  return items;
}

void LocalProfile::UpdateTanksEquippedItems() {
  for (size_t slot = 0; slot < EquippedTanks().size(); ++slot) {
    const auto& tank = EquippedTanks()[slot];
    if (!tank) continue;
    // An empty slot passes null on, which takes the old piece off the tank.
    tank->SetEquippedDecal(InSlot(EquippedDecals(), slot));
    tank->SetEquippedPattern(InSlot(EquippedPatterns(), slot));
    tank->SetEquippedDrone(InSlot(EquippedDrones(), slot));
  }
}

void LocalProfile::UpdateEquippedTanks() {
  // Looks for the same object, not for an equal id, to find the current tank's index again. The
  // event is raised even if the index stays the same.
  SetEquippedTankIndex(FirstSlot(
      EquippedTanks(), [this](const TankItem& tank) { return &tank == EquippedTank().get(); }));
  EquippedTankChanged.Raise();
}

void LocalProfile::TryChangeEquippedTankByTier(int tier) {
  const int slot =
      FirstSlot(EquippedTanks(), [tier](const TankItem& tank) { return tank.Tier() == tier; });
  // The first slot of the tier wins: with tier 5 in slots 1 and 3 and slot 3 current, the tank
  // still changes to slot 1.
  if (slot < 0 || slot == EquippedTankIndex()) return;
  ChangeEquippedTankByIndex(slot);
  Log::Debug("TryChangeEquippedTankByTier:{}", tier);
}

}  // namespace User
