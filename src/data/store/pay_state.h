#pragma once

#include "data/store/discount_offer.h"

using PayState = DiscountOffer::DiscountOpenCondition;

// How a player counts for an offer that is meant for payers or for non-payers. Any other condition
// is returned as it is. `firstOrder` is unset for a player who has never paid.
inline PayState PayStateFor(PayState wanted, DateTime firstOrder, DateTime start, DateTime end) {
  // A first order this close to the end of an offer for payers does not count for it.
  constexpr TimeSpan kLateFirstOrder = TimeSpan::FromMinutes(30);
  if (wanted != PayState::Pay && wanted != PayState::Unpay) return wanted;
  const bool duringOffer = start <= firstOrder && firstOrder < end;
  const bool overlooked =
      duringOffer && (wanted == PayState::Unpay || end - firstOrder <= kLateFirstOrder);
  return firstOrder.IsSet() && !overlooked ? PayState::Pay : PayState::Unpay;
}
