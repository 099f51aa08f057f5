/*
 * Keeps the VIP period, points and level, and applies the benefits to waits and rented gear. A new
 * end date or a higher level recalculates the running deliveries, the expiry of customs and
 * drones, and the chest being opened. Each recalculation starts from the time without VIP, which
 * is kept beside the real one, so repeating it doesn't stack the bonus. The level setter also
 * claims the packs of the levels passed.
 */
#include "core/analytics/events/commerce/store.h"
#include "data/customs/tank_customs_data.h"
#include "data/definition_host.h"
#include "data/gear/drone_data.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tokens/commander_item.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "profile/local/state.h"

namespace User {
namespace {

constexpr TimeSpan kSoonExpiring = TimeSpan::FromMinutes(2);

// The end of something that begins at `start`, if its normal length is multiplied by `factor`.
DateTime ScaledEnd(DateTime start, DateTime plainEnd, double factor) {
  // An end before the start counts as a length of zero. For a start at 10:00, a plain end at 11:00
  // and a factor of 0.8, the result is 10:48.
  const TimeSpan plain = std::max(plainEnd - start, TimeSpan::Zero());
  return start + TimeSpan::FromMilliseconds(std::round(plain.TotalMilliseconds() * factor));
}

// A wait that cards or clan mates have shortened may end sooner than VIP would end it.
void HastenDeliveries(const OrderCollection& orders, float speed) {
  for (const OrderPtr& order : orders) {
    // Skips orders that lack a purchase time or a plain delivery time, which the formula needs,
    // and upgrades of commanders, which VIP doesn't hasten.
    if (order->State() == OrderState::PendingDelivery && order->BoughtTime() &&
        order->DeliverTimeNoVip() &&
        !dynamic_cast<const BuyableCommanderUpgrade*>(order->Buyable().get())) {
      const DateTime end = ScaledEnd(*order->BoughtTime(), *order->DeliverTimeNoVip(), 1.0 / speed);
      // An order without a delivery time gets the VIP one; otherwise the earlier of the two is
      // kept.
      order->SetDeliverTime(std::min(order->DeliverTime().value_or(end), end));
    }
  }
}

template <class Gear>
void Prolong(const Inventory& inventory, float factor, std::string_view label) {
  for (const auto& piece : inventory.Items<Gear>()) {
    // Without the normal end, the server's date can't be recalculated, so it is kept.
    if (!piece->AffectedByVIP() || !piece->ExpireTimeNoVip().IsSet()) continue;
    // The factor lengthens the whole period from the purchase, not just what remains: 10 days at
    // 1.5 end 15 days after it.
    piece->SetExpireTime(ScaledEnd(piece->BoughtTime(), piece->ExpireTimeNoVip(), factor));
    Log::Debug("{}.ExpireTime {}", label, piece->ExpireTime().ToString());
  }
}

void HastenChest(UserChestSlots& slots, float speed) {
  const auto chest = slots.GetDeliveringChest();
  if (!chest) return;
  const DateTime start = *chest->OpenTime(), plainEnd = chest->DeliverTimeNoVip();
  // The held chest is replaced by a new one with the earlier end. The plain end is copied over, so
  // that the next recalculation has the same base.
  slots.UpdateChestSlot(slots.GetDeliveringChestIndex(),
                        std::make_shared<HeldChest>(
                            chest->ItemId(), start,
                            std::min(chest->DeliverTime(), ScaledEnd(start, plainEnd, 1.0 / speed)),
                            plainEnd, chest->ChestType()));
}

}  // namespace

bool LocalProfile::HasVip() const { return ServerClock::Now() < VipEndingDate(); }

bool LocalProfile::IsPayerVIP() const {
  // Looks at the full length of the period, whether or not it is still running.
  return (VipEndingDate() - VipInitialDate()).TotalDays() >= Data().PayerVipMinDays();
}

DateTime LocalProfile::VipEndingDate() const { return _state->vipEnd; }

void LocalProfile::SetVipEndingDate(DateTime date) {
  const DateTime now = ServerClock::Now();
  const bool changed = Changes(_state->vipEnd, date);
  // Only an end in the future is remembered in the settings, under a key for this player.
  if (date > now)
    Service<Settings>().SetString("VipObtainTime_" + DefinitionHost::Current().PublicGUID(),
                                  date.ToString());
  // Raised for an end less than two minutes ahead or already past, even when the date hasn't
  // changed.
  if (date - now < kSoonExpiring) VipExpireChanged.Raise();
  // The first end date also starts the period. An existing start is left alone, so an extension
  // makes the period longer.
  if (!VipInitialDate().IsSet()) SetVipInitialDate(now);
  if (!changed) return;
  // Benefits are recalculated before the event, so its handlers see the new times. With an end in
  // the past this does nothing.
  UpdateVipBenefits();
  VipEndingDateChanged.Raise();
}

DateTime LocalProfile::VipInitialDate() const { return _state->vipStart; }
void LocalProfile::SetVipInitialDate(DateTime date) { _state->vipStart = date; }

int LocalProfile::VipPoints() const { return _state->vipPoints; }

void LocalProfile::SetVipPoints(int points) {
  const int before = std::exchange(_state->vipPoints, points);
  // The first value replaces the unset mark and is not announced. After that, a change from 100 to
  // 150 raises the event with both numbers.
  if (before != State::kVipPointsUnset && before != points) VipPointsChanged.Raise(before, points);
}

Def<VipLevelData> LocalProfile::VipLevel() const {
  const auto& levels = IData::VipLevels();
  // The first level stands in until one is set, but it isn't stored: `SetVipLevel` needs the empty
  // field to recognise the first assignment.
  return _state->vipLevel || levels.empty() ? _state->vipLevel : levels.front();
}

void LocalProfile::SetVipLevel(Def<VipLevelData> level) {
  const auto& levels = IData::VipLevels();
  if (!level && !levels.empty()) level = levels.front();
  // Unknown levels and lower ones are ignored, so the level can't drop here. Passing the count
  // also means that the list isn't empty, so `VipLevel()` has a level to compare with.
  if (std::ranges::count(levels, level) == 0 || *level < *VipLevel()) return;
  const Def<VipLevelData> before = std::exchange(_state->vipLevel, level);
  // The first assignment sets the starting level without claiming packs or raising the event.
  if (!before || before == level) return;

  // Claims for each level passed: going from 2 to 5 claims the packs of 3, 4 and 5. A level whose
  // pack isn't found is skipped.
  for (auto passed = levels.GetNext(before); passed && passed->VipLevel() <= level->VipLevel();
       passed = levels.GetNext(passed)) {
    if (const auto pack = IData::Packs().Get(passed->PackReward())) Claim(*pack->CreatePackItem());
  }
  UpdateVipBenefits();
  Analytics::VipLevelUp(level->VipLevel());
  VipLevelChanged.Raise();
}

bool LocalProfile::HasVipFreeTrial() const { return _state->hasVipFreeTrial; }

void LocalProfile::SetHasVipFreeTrial(bool offered) {
  if (Changes(_state->hasVipFreeTrial, offered)) VipFreeTrialChanged.Raise(offered);
}

DateTime LocalProfile::LastVipLoginDate() const { return _state->lastVipLogin; }
void LocalProfile::SetLastVipLoginDate(DateTime date) { _state->lastVipLogin = date; }
DateTime LocalProfile::LastVipChestClaimDate() const { return _state->lastVipChestClaim; }
void LocalProfile::SetLastVipChestClaimDate(DateTime date) { _state->lastVipChestClaim = date; }

void LocalProfile::UpdateVipBenefits() {
  const Def<VipLevelData> level = VipLevel();
  // Without a running VIP period the times stay as they are; benefits already given are not taken
  // back.
  if (!level || !HasVip()) return;
  // Speeds shorten a wait by division, while the bonus time for customs and drones multiplies
  // their length.
  HastenDeliveries(Orders(), level->UpgradeSpeedMultiplier());
  Prolong<TankCustomsItem>(Inventory(), level->CustomBonusTime(), "custom");
  Prolong<DroneItem>(Inventory(), level->CustomBonusTime(), "drone");
  HastenChest(ChestSlots(), level->ChestSpeedMultiplier());
}

}  // namespace User
