#include "metagame/records/store/user_offers.h"

namespace HandlerResponses {

std::optional<DateTime> UserOfferMetadata::EndDate() const {
  if (!startsAt) return std::nullopt;
  return startsAt->AddHours(OfferDurationInHours);
}

}  // namespace HandlerResponses
