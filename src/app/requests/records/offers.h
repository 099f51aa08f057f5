// Makes what the store sells, and its discounts, out of the server's offers.
#pragma once

#include "core/definitions/def.h"
#include "data/store/discount_offer.h"
#include "metagame/records/fwd.h"

class RemoteOfferData;

namespace HandlerResponses {

// Energy from `maxEnergy` up fills the player's up. An offer of a streak event has no popup or
// button of its own. Coupons, trails, drones, tokens, shreds, points and score of the pack are not
// granted.
Def<RemoteOfferData> Create(const RemoteOffer& offer, UniqueId id, int maxEnergy,
                            bool streakEventOffer = false);

::DiscountOffer Create(const DiscountOffer& offer);

}  // namespace HandlerResponses
