// The facts behind the marks on the store's two buttons, in the top bar and in the bottom bar.
#pragma once

namespace StoreNews {

// A promotion on coins, gems, ammunition or chests is running.
bool PromotionRuns();
// War aid, a full-level tank or a special tank offer has not been seen yet.
bool OtherOfferWaits();
// The store has a free gift, and the player has learnt of it.
bool FreeGiftWaits();
// The store has an offer or a currency promotion that the player has not seen.
bool HasUnseenOffers();

}  // namespace StoreNews
