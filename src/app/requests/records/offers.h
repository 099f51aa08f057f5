// Makes what the store sells, and its discounts, out of the server's offers.
#pragma once

#include "core/definitions/def.h"
#include "data/store/discount_offer.h"
#include "metagame/records/fwd.h"

class RemoteOfferData;

namespace HandlerResponses {

// What an offer takes from its pack beside the usual contents.
struct OfferContents {
  bool customChests = false;   // A chest of its own for each of the pack's "chestRewards".
  bool fullLevelTank = false;  // Its tanks come with all parts at their highest level.
};

// Energy from `maxEnergy` up fills the player's up. An offer of a streak event has no popup or
// button of its own. The pack's score, shreds and tokens have no factory: `BookPackExtras` books
// them when the order is claimed.
Def<RemoteOfferData> Create(const RemoteOffer& offer, UniqueId id, int maxEnergy,
                            bool streakEventOffer = false, OfferContents contents = {});
// The same for a conjoined offer's box or a tank offer, whose record the caller fills. It always
// shows itself, and its prices alone decide its currency. An unknown id leaves its factory empty.
Def<RemoteOfferData> CreatePackOffer(RemoteOffer offer, UniqueId id, int maxEnergy,
                                     OfferContents contents);

::DiscountOffer Create(const DiscountOffer& offer);

}  // namespace HandlerResponses
