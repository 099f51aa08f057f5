// The offers of a streak are bought one after another.
#pragma once

struct OfferStreakData;

namespace OfferStreaks {

// Works out which offer of the streak can be bought now, and sets its `CurrentOfferId`.
void UpdateCurrentActiveOffer(OfferStreakData& streak);

}  // namespace OfferStreaks
