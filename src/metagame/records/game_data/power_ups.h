// The sections "powerUpCards" and "powerupShop".
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

struct PowerUpCard {
  std::string name;
  int tier = 0;
  std::string rarity;
  FIELDS(name, tier, rarity)
};

// When the section is there, the reader requires `cards` in it and notes "powerUpCards.cards"
// otherwise.
struct PowerUpCards {
  IdMap<PowerUpCard> cards;
  FIELDS(cards)
};

struct PowerupShopPricing {
  int basePrice = 0, buyLimitation = 0;
  FIELDS(basePrice, buyLimitation)
};

// `info` is keyed by rarity.
struct PowerupShopStats {
  using Item = PowerupShopPricing;

  // A plain int: not given and 0 look alike. For tankTierPriceMultiplier the optional keeps them
  // apart.
  int priceMultiplier = 0;
  TextMap<PowerupShopPricing> info;
  std::optional<float> tankTierPriceMultiplier;
  FIELDS(priceMultiplier, info, tankTierPriceMultiplier)
};

}  // namespace HandlerResponses
