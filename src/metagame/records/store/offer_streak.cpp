#include "metagame/records/store/offer_streak.h"

#include <algorithm>

bool OfferStreakData::UpdateCurrentActiveOffer() {
  if (offersSequence.empty()) return false;
  CurrentOfferId = offersSequence.back();
  if (isTimedOffersStreak) return true;
  for (const UniqueId id : offersSequence) {
    if (IsBought(id) || !offers.contains(id)) continue;
    CurrentOfferId = id;
    break;
  }
  return true;
}

bool OfferStreakData::IsBought(UniqueId offer) const {
  return std::ranges::count(boughtOffers, offer) > 0;
}

bool OfferStreakData::PlayerBoughtAllOffers() const {
  if (offersSequence.empty() || CurrentOfferId != offersSequence.back()) return false;
  return isTimedOffersStreak ? boughtOffers.size() >= offersSequence.size()
                             : !boughtOffers.empty() && boughtOffers.back() == CurrentOfferId;
}

std::vector<OfferStreakData::Place> OfferStreakData::Places() const {
  const auto current = std::ranges::find(offersSequence, CurrentOfferId) - offersSequence.begin();
  const auto next = PlayerBoughtAllOffers() ? current + 1 : current;
  std::vector<Place> places;
  for (int place = 0; place < totalOffers; ++place) {
    if (place >= std::ssize(offersSequence))
      places.push_back(Place::Hidden);
    else if (place < next)
      places.push_back(IsBought(offersSequence[place]) ? Place::Bought : Place::Missed);
    else
      places.push_back(place == next ? Place::Current : Place::Upcoming);
  }
  return places;
}

int OfferStreakData::BoughtCount() const {
  return std::clamp<int>(static_cast<int>(boughtOffers.size()), 0, std::max(totalOffers, 0));
}
