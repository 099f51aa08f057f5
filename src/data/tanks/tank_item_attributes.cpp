/*
 * Turns a tank's equipment and part levels into changes of its attributes. Each slot yields one
 * change, the slots' changes are added up, and the sum is applied to the attributes that parts and
 * gain step have already raised. A preview runs the same sum with one slot's change replaced, so
 * it needs no change to the tank itself. The accessory weapon is computed apart from this, from
 * its own base values and the part levels.
 */
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_modifier.h"

namespace {

// An empty slot refers to the shared `One`, which outlives the call. Otherwise the result belongs
// to the gear and is valid only as long as that is.
const TankAttributesChange& ChangeOf(const TimedGearItem* gear) {
  return gear ? gear->AttributesChange() : TankAttributesChange::One;
}

const TankAttributesChange& ChangeOf(const SocialCardItem* card) {
  return card ? card->CurrentAttribute : TankAttributesChange::One;
}

// A card may expire on the tank. One that is only looked at need not be bought yet.
const TankAttributesChange& ChangeOfWorn(const SocialCardItem* card) {
  // An inactive card counts as an empty slot, though it stays equipped.
  return ChangeOf(card && card->IsActive() ? card : nullptr);
}

}  // namespace

TankAttributesChange TankItem::CustomsAttributesChange() const {
  // Decal and pattern share one slot and multiply within it: two scales of 1.1 give 1.21. Only
  // this product is then added to the other slots.
  return ChangeOf(_decal.get()) * ChangeOf(_pattern.get());
}
TankAttributesChange TankItem::DronesAttributesChange() const { return ChangeOf(_drone.get()); }
TankAttributesChange TankItem::TrailAttributesChange() const { return ChangeOf(_trail.get()); }
TankAttributesChange TankItem::ClanCardAttribute() const { return ChangeOfWorn(_clanCard.get()); }
TankAttributesChange TankItem::ClanCardAttributeFlag() const {
  return ChangeOfWorn(_clanCardFlag.get());
}

// Asked for by this tank's id, so the commanders can affect one tank differently from another.
TankAttributesChange TankItem::CommanderAttribute() const {
  return _commanders ? _commanders->ChangeOfTank(UniqueId()) : TankAttributesChange::One;
}

// Meant for the drone's own attributes, so it is not part of `EquipmentChanges`.
DroneAttributesChange TankItem::CommanderDroneAttribute() const {
  return _commanders ? _commanders->GetDroneAttributesChange() : DroneAttributesChange::One;
}

// Follows the present part levels, so a step taken can change it at the next read.
TankAttributesChange TankItem::UpgradedAttributeGain() const {
  return Data()->UpgradeAttributeGain().GetAttributesChange(_partsUpgrades);
}

TankAttributesChange TankItem::GetAdditionAttributes(
    std::span<const TankAttributesChange> changes) {
  // Starts as `One`, so no changes at all leave the attributes as they are. Scales of 1.1 and 1.2
  // add up to 1.3, where multiplying would give 1.32.
  TankAttributesChange sum;
  for (const TankAttributesChange& change : changes) sum = sum.Addition(change);
  return sum;
}

std::array<TankAttributesChange, TankItem::kPlaces> TankItem::EquipmentChanges() const {
  // The order must be that of `Place`, because `Preview` replaces an entry by its index. A new
  // slot needs its entry at the same position in both.
  return {CustomsAttributesChange(), DronesAttributesChange(), TrailAttributesChange(),
          CommanderAttribute(),      ClanCardAttribute(),      ClanCardAttributeFlag()};
}

// The other slots keep what is equipped, and part levels and gain step stay as they are. A change
// of `One` shows the tank with this slot empty.
TankAttributes TankItem::Preview(Place place, const TankAttributesChange& change) const {
  auto changes = EquipmentChanges();
  changes[place] = change;
  return UpgradedAttributes() * GetAdditionAttributes(changes);
}

TankAttributes TankItem::GetAttributesForCustoms(const TankPatternItem* pattern,
                                                 const TankDecalItem* decal) const {
  // Replaces both customs at once, so to preview only a new pattern, pass the equipped decal along
  // with it.
  return Preview(kCustoms, ChangeOf(pattern) * ChangeOf(decal));
}

TankAttributes TankItem::GetAttributesForDrones(const DroneItem* drone) const {
  return Preview(kDrone, ChangeOf(drone));
}

TankAttributes TankItem::GetAttributesForTrails(const TankTrailItem* trail) const {
  return Preview(kTrail, ChangeOf(trail));
}

TankAttributes TankItem::GetAttributesForClanCard(const SocialCardItem* card) const {
  // Uses the card's change whether or not it is active, so the preview can show more than the tank
  // has once such a card is worn.
  return Preview(kClanCard, ChangeOf(card));
}

TankAttributes TankItem::GetAttributesForClanCardFlag(const SocialCardItem* card) const {
  return Preview(kClanCardFlag, ChangeOf(card));
}

TankAttributes TankItem::GetAttributesForPartUpgrade(TankPartName name, int level) const {
  // Applied from left to right with whole numbers rounded down each time, so merging factors
  // changes results: 105 energy times 1.1 is 115, and times 1.1 again 126, while 105 times 1.21
  // would be 127.
  return BaseAttributes() * _partsUpgrades.GetAttributesChangeForUpgrade(name, level) *
         UpgradedAttributeGain() * EquipmentChange();
}

TankAttributes TankItem::GetBaseAttributesForPartUpgrade(TankPartName name, int level) const {
  // Equipment still counts here, so this is not the counterpart of `BaseUpgradedAttributes`, which
  // leaves it out.
  return BaseAttributes() * _partsUpgrades.GetAttributesChangeForUpgrade(name, level) *
         EquipmentChange();
}

// Doesn't ask whether the weapon is unlocked, so a locked one has attributes to show too.
AccessoryAttributes TankItem::UpgradedAccessoryWeaponAttributes() const {
  return BaseAccessoryWeaponAttributes() * _partsUpgrades.GetAccessoryWeaponAttributes();
}

// Starts from the same base values as the method above, and differs only in the change that the
// part levels supply.
AccessoryAttributes TankItem::UpgradedAccessoryWeaponAttributesForAbs() const {
  return BaseAccessoryWeaponAttributes() * _partsUpgrades.GetAccessoryWeaponAttributesForAbs();
}

// Only the named part is taken at the given level for the preview, and the tank's own levels stay
// untouched.
AccessoryAttributes TankItem::GetAccessoryWeaponAttributesForPartUpgrade(TankPartName name,
                                                                         int level) const {
  return BaseAccessoryWeaponAttributes() *
         _partsUpgrades.GetAccessoryWeaponAttributesForUpgrade(name, level);
}

AccessoryAttributes TankItem::GetAccessoryWeaponAttributesForPartUpgradeAbs(TankPartName name,
                                                                            int level) const {
  return BaseAccessoryWeaponAttributes() *
         _partsUpgrades.GetAccessoryWeaponAttributesForUpgradeForAbs(name, level);
}
