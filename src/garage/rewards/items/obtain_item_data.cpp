/*
 * Gathers rewards as entries and deals them out one by one for the reveal. The free functions and
 * the typed overloads of Add build entries of one shape, and the general Add drops unusable ones
 * and merges plain amounts. DealNext marks an entry instead of removing it, so the collection
 * keeps what was already shown, and whatever is unmarked is still to come.
 */
#include "garage/rewards/items/obtain_item_data.h"

#include "data/chests/chest_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/progress/medal_data.h"
#include "data/tokens/token_data.h"
#include "social/clans/clan_store_manager.h"

namespace {

using EntryKind = ObtainEntry::Kind;

// The listed kinds are bare amounts and can do without data. Add drops an entry of another kind if
// its definition is null, so a new kind that is a bare amount belongs in this list.
bool NeedsDefinition(EntryKind kind) {
  using enum EntryKind;
  constexpr EntryKind kAmounts[] = {PointCurrency, TankShred, Lottery, FullEnergy,
                                    Energy,        AmmoGroup, Common};
  return std::ranges::count(kAmounts, kind) == 0;
}

template <class T>
const T* FindById(const std::vector<T>& list, UniqueId T::* member, UniqueId id) {
  const auto found = std::ranges::find(list, id, member);
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

// The sum is taken in double, where adding two ints cannot overflow, and is then turned back into
// an int.
void ObtainEntry::AddValue(int amount) { num = TruncateToInt(static_cast<double>(num) + amount); }

ObtainEntry ObtainAmmoData(const Def<AmmoData>& ammo, int num) {
  return {EntryKind::Ammo, ItemType::Ammo, num, ammo};
}
ObtainEntry ObtainAmmoGroupData(int num) {
  return {EntryKind::AmmoGroup, ItemType::AmmoGroup, num};
}
ObtainEntry ObtainPowerUpCardData(const Def<PowerUpCardData>& card, int num) {
  return {EntryKind::PowerUpCard, ItemType::Props, num, card};
}
// Chests have no item type; this one gives them the golden back.
ObtainEntry ObtainChestData(const Def<ChestData>& chest, int num) {
  return {EntryKind::Chest, ItemType::HardCurrency, num, chest};
}
// The number of this entry carries the medal's tier, not a count.
ObtainEntry ObtainChampionshipMedalData(const Def<ChampionshipMedalData>& medal, int tier) {
  return {EntryKind::ChampionshipMedal, ItemType::ChampionshipMedal, tier, medal};
}
ObtainEntry ObtainCashCouponData(const Def<PackCouponData>& coupon) {
  return {EntryKind::CashCoupon, ItemType::CashCoupon, 1, coupon};
}
ObtainEntry ObtainTokenData(const Def<TokenData>& token, int num) {
  return {EntryKind::Token, ItemType::TankToken, num, token};
}
ObtainEntry ObtainIntegralTokenData(const Def<TokenData>& token, int num) {
  return {EntryKind::IntegralToken, ItemType::IntegralToken, num, token};
}

ObtainEntry ObtainSocialCardData(const Def<SocialCardItemData>& card, int num) {
  ObtainEntry entry{EntryKind::SocialCard, ItemType::Ammo, num, card};
  // A null card is not looked up. Its entry is still returned, but Add will drop it for lack of a
  // definition.
  if (card) entry.socialCard = App::ClanStoreManager().ItemOf(card);
  return entry;
}

int ObtainItemData::PendingCount() const {
  return static_cast<int>(std::ranges::count(_entries, false, &ObtainEntry::dealt));
}

void ObtainItemData::Add(ObtainEntry entry) {
  if (!entry.data && NeedsDefinition(entry.kind)) return;
  if (entry.kind == EntryKind::AmmoGroup || entry.kind == EntryKind::Common) {
    for (ObtainEntry& same : _entries) {
      // The type has to match too, because entries of kind Common can hold different types. Adding
      // 100 and then 50 soft currency gives one entry of 150. An entry already dealt has been
      // handed out with its old number, so a later amount starts a new one.
      if (same.kind == entry.kind && same.type == entry.type && !same.dealt)
        return same.AddValue(entry.num);
    }
  }
  // Copies that come through AddRange may be marked as dealt; here they start as pending.
  entry.dealt = false;
  _entries.push_back(std::move(entry));
}

void ObtainItemData::Add(const Def<TankCustomsData>& custom) {
  Add({EntryKind::Painting, ItemType::Painting, 1, custom});
}
void ObtainItemData::Add(const Def<DronePowerUpData>& drone) {
  Add({EntryKind::Drone, ItemType::Drone, 1, drone});
}
void ObtainItemData::Add(const Def<TankTrailData>& trail) {
  Add({EntryKind::Trail, ItemType::Trail, 1, trail});
}
void ObtainItemData::Add(const Def<UnlimitedEnergyData>& energy, int num) {
  Add({EntryKind::UnlimitedEnergy, ItemType::Fuel_Infinite, num, energy});
}
void ObtainItemData::Add(const Def<DiscountCouponData>& coupon) {
  Add({EntryKind::Coupon, ItemType::Coupon, 1, coupon});
}

void ObtainItemData::AddRange(const ObtainItemData& other) {
  const std::vector<ObtainEntry> entries = other._entries;  // `other` may be this collection.
  for (const ObtainEntry& entry : entries) {
    // The test goes by kind: an entry is added if an entry of its kind in the source still waits,
    // even if it has been dealt itself.
    const auto waits = [&](const ObtainEntry& one) { return one.kind == entry.kind && !one.dealt; };
    if (std::ranges::any_of(entries, waits)) Add(entry);
  }
}

std::optional<ObtainEntry> ObtainItemData::DealNext() {
  // False sorts before true, so pending entries come first, then the order in which the kinds are
  // declared. Among equals the first minimum wins, which keeps the order of adding.
  const auto next = std::ranges::min_element(
      _entries, {}, [](const ObtainEntry& entry) { return std::pair(entry.dealt, entry.kind); });
  // If the smallest entry has been dealt, all have been.
  if (next == _entries.end() || next->dealt) return std::nullopt;
  // The mark goes on the stored entry, so the next call passes over it. The returned copy carries
  // it too.
  next->dealt = true;
  return *next;
}
