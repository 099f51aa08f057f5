#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

struct DiscountOfferCondition {
  int playerLevel = 0;
  int16_t payState = 0;
  std::vector<int> tankTier;
  FIELDS(playerLevel, payState, tankTier)
};

struct DiscountInterstitial {
  TextMap<std::string> title, description;
  FIELDS(title, description)
};

struct DiscountOfferAlert {
  using Interstitial = DiscountInterstitial;

  std::string type;
  float discount = 0;
  std::optional<DiscountInterstitial> interstitial;
  FIELDS(type, discount, interstitial)
};

// Only the members that are there filter.
struct DiscountFilter {
  std::optional<std::string> type, rarity, itemId;
  FIELDS(type, rarity, itemId)
};

struct Discount {
  using Filter = DiscountFilter;

  float value = 0;
  DiscountFilter filter;
  FIELDS(value, filter)
};

struct DiscountOffer {
  using Condition = DiscountOfferCondition;
  using Alert = DiscountOfferAlert;

  UniqueId id;
  std::optional<DiscountOfferCondition> condition;
  int playerLevel = 0;
  DateTime startDate, endDate;
  std::vector<Discount> discounts;
  std::vector<DiscountOfferAlert> alerts;
  FIELDS(id, condition, playerLevel, startDate, endDate, discounts, alerts)
};

}  // namespace HandlerResponses
