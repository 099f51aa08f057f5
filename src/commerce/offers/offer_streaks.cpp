/*
 * Reports the streaks through `engine::Pending` and leaves the given streak untouched.
 */
#include "commerce/offers/offer_streaks.h"

#include "engine/base/pending.h"

void OfferStreaks::UpdateCurrentActiveOffer(OfferStreakData&) {
  engine::Pending("the offer streaks");
}
