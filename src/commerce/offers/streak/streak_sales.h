// Buying the offers of a streak and collecting its final prize, with or without the popup.
#pragma once

#include "commerce/offers/offer_purchase.h"
#include "metagame/records/store/offer_streak.h"
#include "ui/kit/reward_tile.h"

class RemoteOfferItem;

namespace App {

// Buys without a question, in the currency that the player has confirmed. The streak's next offer
// comes with the refresh that follows.
void BuyStreakOffer(std::shared_ptr<RemoteOfferItem> item, Currency currency, OfferResult finished);
// Books what the server has paid.
void BookStreakPrize(const HandlerResponses::OfferStreakFinalPrize& prize);
// The final prize on tiles, the headline first.
std::vector<ui::RewardLook> LooksOfStreakPrize(const OfferStreakReward& prize);

}  // namespace App
