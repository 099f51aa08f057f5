/*
 * Answers the store's questions about this player: the price of a thing, whether it can be bought,
 * and what the purchase would bring. A special offer from the host takes precedence over the
 * active discount offer, which also has conditions on tank tier, player level and pay state. The
 * purchase check returns the first obstacle it meets, and looks through the orders in progress to
 * see whether a tank is busy.
 */
#include "data/customs/tank_customs_data.h"
#include "data/packs/coupon_data.h"
#include "data/packs/pack_item_data.h"
#include "data/store/pay_state.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/commander_item.h"
#include "profile/local/state.h"

namespace User {
namespace {

using OpenCondition = LocalProfile::OpenCondition;

// A null pointer is of no kind, so callers may pass the result of a failed cast.
template <class... Kinds>
bool IsOneOf(const auto* thing) {
  return (dynamic_cast<const Kinds*>(thing) || ...);
}

// These names must match those in `CanHaveOffer`, or the kind would be refused an offer there.
std::string DiscountTypeOf(const IBuyable& buyable) {
  if (IsOneOf<TankItem>(&buyable)) return "tank";
  if (IsOneOf<TankPatternItem>(&buyable)) return "pattern";
  if (IsOneOf<TankDecalItem>(&buyable)) return "decal";
  return IsOneOf<BuyablePartUpgrade>(&buyable) ? "upgrade" : "";
}

bool CanHaveOffer(std::string_view type) {
  return type == "upgrade" || type == "pattern" || type == "decal" || type == "tank";
}

// An offer without an active condition is treated as one with a default condition, so callers need
// no separate case.
DiscountOffer::Condition ConditionOf(const DiscountOffer& offer) {
  return offer.ActiveCondition.value_or(DiscountOffer::Condition());
}

bool IsPackOf(const IBuyable& buyable, std::initializer_list<PackCategory> categories) {
  const auto* pack = dynamic_cast<const PackItem*>(&buyable);
  return pack && std::ranges::count(categories, pack->Category()) > 0;
}

// Compares each pair once and skips null entries; three claimables take at most three comparisons.
bool HasDuplicates(const ClaimableList& claimables) {
  for (size_t i = 0; i < claimables.size(); ++i) {
    for (size_t j = 0; j < i; ++j) {
      if (claimables[i] && claimables[j] &&
          ClaimableComparer::Equals(*claimables[i], *claimables[j]))
        return true;
    }
  }
  return false;
}

// Whether it is an upgrade of this kind for a tank that waits for another one.
template <class Upgrade>
bool IsTankBusy(const LocalProfile& buyer, const IClaimable* claimable) {
  const auto* wanted = dynamic_cast<const Upgrade*>(claimable);
  // Only an upgrade that could go ahead on an owned tank can find the tank busy. In other cases
  // this check raises no objection.
  if (!wanted || !buyer.Inventory().Contains(wanted->Tank()) || !wanted->CanUpgrade()) return false;
  for (const OrderPtr& order : buyer.Orders()) {
    // Relies on the order of `OrderState`: an order blocks the tank only before `WillClaim`, and a
    // faulted one not at all.
    if (order->State() >= OrderState::WillClaim || order->IsFaulted()) continue;
    for (const auto& granted : order->Buyable()->Claimables()) {
      const auto* other = dynamic_cast<const Upgrade*>(granted.get());
      // The upgrade being bought may itself be in an order, and must not block itself.
      if (other && other != wanted && other->Tank() == wanted->Tank()) return true;
    }
  }
  return false;
}

}  // namespace

OrderCollection& LocalProfile::Orders() const { return _state->orders; }
DiscountCollection& LocalProfile::Discounts() const { return _state->discounts; }
IdMap<int>& LocalProfile::PurchaseCounts() const { return _state->purchaseCounts; }

BuyableInfo LocalProfile::GetBuyableInfo(const IBuyable& buyable) const {
  BuyableInfo info = buyable.BaseStoreInfo();
  info.SetDiscount(ProfileHost::Current().SpecialOfferDiscount(buyable));
  // A special offer ends the search here, so the two discounts are never combined.
  if (info._discount || !Discounts().ActiveOffer()) return info;

  info.SetDiscountType(DiscountTypeOf(buyable));
  const auto* tank = dynamic_cast<const TankItem*>(&buyable);
  // The tier condition applies to tanks only. If the offer lists tiers 5 and 6, a tier 7 tank gets
  // no discount, while a decal is not tested. An empty list leaves out every tank.
  if (!tank || std::ranges::count(TankHasDiscountTier(), tank->Tier()) > 0)
    info.SetDiscount(Discounts().For(buyable));
  return info;
}

TimeSpan LocalProfile::MinTimeToClaim() const {
  return HasVip() ? Data().VipFreeAccelerateTime() : TimeSpan::Zero();
}

std::optional<CantBuyReason> LocalProfile::WhyCantBuy(IBuyable& buyable) const {
  using enum User::CantBuyReason;
  if (!IsRankUnlocked(dynamic_cast<const IRankUnlockable*>(&buyable))) return BuyableRankLocked;
  const ClaimableList claimables = buyable.Claimables();
  if (HasDuplicates(claimables)) return DuplicatedClaimable;

  // The contents of a tank offer may be above the player's rank; the rank of the pack itself has
  // been checked already.
  const bool ranksCount = !IsPackOf(buyable, {PackCategory::TankOffer});
  for (const auto& shared : claimables) {
    const IClaimable* claimable = shared.get();
    if (ranksCount && !IsRankUnlocked(dynamic_cast<const IRankUnlockable*>(claimable)))
      return ClaimableRankLocked;
    if (IsOneOf<ItemPack>(claimable)) break;
    if (IsTankBusy<BuyablePartUpgrade>(*this, claimable) ||
        IsTankBusy<BuyableTechTreeUpgrade>(*this, claimable))
      return TankBusy;
    if (!IsOneOf<InventoryItem, BuyableTankUpgrade, IProfileChange, CouponItem,
                 BuyableCommanderUpgrade>(claimable))
      return UnknownClaimable;
  }
  return std::nullopt;
}

ClaimableList LocalProfile::FilterClaimables(IBuyable& buyable) const {
  using enum PackCategory;
  // A local list, so erasing from it leaves the buyable's own claimables as they are.
  ClaimableList claimables = buyable.Claimables();
  // The extras of a subscription are for the first time only.
  if (HasBeenVip() && IsPackOf(buyable, {Subscription, SubscriptionFreeTrial, SubscriptionOffer}))
    std::erase_if(claimables,
                  [](const auto& claimable) { return !IsOneOf<IVipChange>(claimable.get()); });
  return claimables;
}

std::vector<int> LocalProfile::TankHasDiscountTier() const {
  const auto offer = Discounts().ActiveOffer();
  return offer ? ConditionOf(*offer).tankTier : std::vector<int>();
}

bool LocalProfile::HasDiscountOffer(std::string_view type, DateTime startDate,
                                    DateTime endDate) const {
  const auto offer = Discounts().ActiveOffer();
  if (!offer || !CanHaveOffer(type) || !ServerClock::IsWithin(startDate, endDate)) return false;
  // The offer counts if its pay state comes back unchanged from the conversion for these dates.
  // With a required level of 10, a player at level 9 is refused whatever the pay state.
  const DiscountOffer::Condition condition = ConditionOf(*offer);
  return Level() >= condition.playerLevel &&
         ConvertDiscountCondition(condition.payState, startDate, endDate) == condition.payState;
}

// For packs only the dates matter; neither the category nor an active offer is consulted.
bool LocalProfile::HasDiscountOffer(PackCategory, DateTime startDate, DateTime endDate) const {
  return ServerClock::IsWithin(startDate, endDate);
}

// No offer, or a kind that cannot have one, gives `All`, while a level that is too low gives
// `None`. The dates are the offer's own, unlike in `HasDiscountOffer`, where the caller passes
// them.
int LocalProfile::GetDiscountOpenCondition(std::string_view type, UniqueId) const {
  const auto offer = Discounts().ActiveOffer();
  if (!offer || !CanHaveOffer(type)) return std::to_underlying(OpenCondition::All);
  const DiscountOffer::Condition condition = ConditionOf(*offer);
  if (Level() < condition.playerLevel) return std::to_underlying(OpenCondition::None);
  return std::to_underlying(
      ConvertDiscountCondition(condition.payState, offer->StartDate, offer->EndDate));
}

OpenCondition LocalProfile::ConvertDiscountCondition(OpenCondition condition, DateTime startDate,
                                                     DateTime endDate) const {
  return PayStateFor(condition, FirstOrderTime(), startDate, endDate);
}

// Without an extend record the player has no such pack.
bool LocalProfile::HasTankShredPackId(UniqueId id) const {
  return ExtendRecordData() && std::ranges::count(ExtendRecordData()->tankShredPackIds, id) > 0;
}

void LocalProfile::AddTankShredPackId(UniqueId id) {
  // Creates an empty record first, because `ExtendRecordData` returns null until one is set. An id
  // added twice is stored twice, which does not affect `HasTankShredPackId`.
  if (!ExtendRecordData()) SetExtendRecordData({});
  ExtendRecordData()->tankShredPackIds.push_back(id);
}

}  // namespace User
