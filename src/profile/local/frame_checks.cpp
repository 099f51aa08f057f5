/*
 * Does the profile's regular checks, with Update running them in turn. Energy is recharged,
 * expired items are announced and removed, and an expired reward coupon gives way to the next
 * valid one. The ammunition check also announces changes of VIP status, and replaces VIP
 * ammunition once VIP has ended.
 */
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/packs/coupon_data.h"
#include "profile/local/state.h"

namespace User {
namespace {

// The cast comes first, so a piece is looked up only among slots of its own kind.
template <class Gear>
bool IsWorn(const TimedGearItem& piece, const Profile::Slots<Gear>& slots) {
  return dynamic_cast<const Gear*>(&piece) && SlotOfPiece(slots, piece.Id()) >= 0;
}

}  // namespace

void LocalProfile::Update() {
  CheckEnergyRecharge();
  CheckExpiringItems();
  CheckRewardCoupons();
  CheckEquippedAmmos();
  if (ProfileHost::Current().CheckBountyWarExpiringItems()) BountyWarItemExpired.Raise();
}

void LocalProfile::CheckExpiringItems() {
  const auto expired = Inventory().Expired(ServerClock::Now());
  if (expired.empty()) return;
  for (const auto& item : expired) {
    // A cast to a reference throws on a mismatch, so Expired() must return nothing but expirable
    // items.
    auto& timed = dynamic_cast<IExpirable&>(*item);
    ItemExpiredHandle(timed);
    ItemExpired.Raise(timed);
  }
  // Removal waits until all events have been raised, so handlers still find the items in the
  // inventory.
  for (const auto& item : expired) Inventory().RemoveAll(item);
  if (ProfileHost::Current().HasScreenManager()) ProfileHost::Current().RefreshDecorateLists();
}

void LocalProfile::ItemExpiredHandle(const IExpirable& item) {
  const auto* piece = dynamic_cast<const TimedGearItem*>(&item);
  // Without an id a piece cannot be matched to a slot. Of the others, only those worn by some tank
  // are recorded.
  if (!piece || piece->Id().IsEmpty()) return;
  if (IsWorn(*piece, EquippedDrones()) || IsWorn(*piece, EquippedPatterns()) ||
      IsWorn(*piece, EquippedDecals()) || IsWorn(*piece, EquippedTrails()))
    Expiredinventory().AddEquippedItem(piece->Id(), piece->Definition());
}

void LocalProfile::CheckRewardCoupons() {
  const DateTime now = ServerClock::Now();
  // The coupon still counts at the exact moment of its expiry.
  if (!HcRewardCoupon() || now <= HcRewardCoupon()->ExpireTime()) return;
  // If the queue has no valid coupon left, this sets null, which also raises the change event.
  SetHcRewardCoupon(std::dynamic_pointer_cast<HcRewardCouponItem>(
      PendingHcRewardCoupons().DequeNextValid(now, HcRewardCoupon().get())));
}

void LocalProfile::CheckEquippedAmmos() {
  if (!ProfileHost::Current().HasScreenManager()) return;
  // Stores the new status as well as comparing it, so each change is announced once and not in
  // every frame.
  if (Changes(_state->vipAnnounced, HasVip())) {
    VipStatusChanged.Raise(_state->vipAnnounced);
    // When VIP runs out, its end date stays the same, but everything that depends on it changes.
    if (!_state->vipAnnounced) VipEndingDateChanged.Raise();
  }
  if (ProfileHost::Current().LevelSelectionOnTop()) CheckVipAmmosInternal();
}

// Answers false only when it has replaced something. It handles one slot per call, so further VIP
// ammunition waits for later calls.
bool LocalProfile::CheckVipAmmosInternal() {
  const auto needsVip = [](const AmmoItem& ammo) { return IsVipOnly(*ammo.Data()); };
  const int slot = FirstSlot(EquippedAmmos(), needsVip);
  if (slot < 0 || HasVip()) return true;
  // Otherwise two kinds of VIP ammunition would replace each other in every frame.
  const auto spare = GetCanEquippedAmmos();
  const int choice = FirstSlot(spare, std::not_fn(needsVip));
  // With no ordinary ammunition to spare, the VIP ammunition stays loaded.
  if (choice < 0) return true;

  // Stored before the events, so their handlers already see the new ammunition.
  EquippedAmmos()[slot] = spare[choice];
  DisboardVipAmmoAction.Raise(slot);
  AmmoChanged.Raise(spare[choice]->UniqueId());
  ProfileHost::Current().ShowDisboardVipAmmoTip(slot);
  return false;
}

}  // namespace User
