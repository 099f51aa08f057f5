/*
 * Describes a price as a set of optional currencies, so one record can serve packs, customs,
 * drones and commander levels. A currency that has no value is distinct from one with the price 0.
 * Two forms of payment need more than one number and have records of their own, TokenCost and
 * HardTankShredCost.
 */
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

struct TokenCost {
  UniqueId comId, id;
  int num = 0;
  FIELDS(comId, id, num)
};

struct HardTankShredCost {
  int hard = 0, tankShred = 0;
  FIELDS(hard, tankShred)
};

// The price of anything in the store. A currency without a value is not accepted.
struct PurchaseInfo {
  using TokenCost = Metagame::TokenCost;
  using HardTankShred = HardTankShredCost;

  std::optional<int> hard, soft, tankShred, pointCurrency, techPoints;
  std::optional<bool> freeIap;
  std::optional<float> tankTierPriceMultiplier;
  std::optional<int> deliverTime;
  // A plain text, so its absence shows as an empty one, and not as an empty optional as with the
  // currencies.
  std::string iap;
  std::optional<int> quantity;
  std::optional<bool> primeExclusive;
  int iapExpectedPriceTier = 0;
  std::optional<bool> isVipMultiplier;
  std::string currencyType;
  std::optional<TokenCost> token;
  std::optional<HardTankShredCost> hardTankShred;
  FIELDS(hard, soft, tankShred, pointCurrency, techPoints, freeIap, tankTierPriceMultiplier,
         deliverTime, iap, quantity, primeExclusive, iapExpectedPriceTier, isVipMultiplier,
         currencyType, token, hardTankShred)
};

}  // namespace HandlerResponses::Metagame
