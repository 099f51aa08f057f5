// The facts behind the marks on the store's two buttons, in the top bar and in the bottom bar.
#pragma once

namespace StoreNews {

// A promotion on coins, gems, ammunition or chests is running.
bool PromotionRuns();
// The player has not yet seen a war aid, full-level tank or special tank offer.
bool OtherOfferWaits();
// The store has a free gift, and the player already knows that such gifts exist.
bool FreeGiftWaits();
// The store has an offer or a currency promotion that the player has not seen.
bool HasUnseenOffers();

}  // namespace StoreNews
