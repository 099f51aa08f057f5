// Offers with a time window of the player's own.
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

struct UserOfferMetadata {
  int OfferDurationInHours = 48;
  UniqueId packId;
  std::optional<DateTime> startsAt, claimedAt;
  int popupShowCount = 0, availableCount = 0;

  std::optional<DateTime> EndDate() const;

  FIELDS(OfferDurationInHours, packId, startsAt, claimedAt, popupShowCount, availableCount)
};

struct UserOffers {
  std::vector<UserOfferMetadata> offers;
  FIELDS(offers)
};

struct UserOffer {
  std::optional<UserOfferMetadata> offers;
  FIELDS(offers)
};

struct DailyDealOfferData {
  UniqueId id;
  int packType = 0;
  UniqueId userPublicId, packId;
  std::optional<DateTime> startsAt, claimedAt, createdAt, updatedAt;
  int popupShowCount = 0, availableCount = 0;
  FIELDS(id, packType, userPublicId, packId, startsAt, claimedAt, createdAt, updatedAt,
         popupShowCount, availableCount)
};

struct DailyDealOffers {
  std::optional<DailyDealOfferData> offers;
  FIELDS(offers)
};

}  // namespace HandlerResponses
