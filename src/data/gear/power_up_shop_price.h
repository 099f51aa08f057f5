#pragma once

#include <cmath>
#include <string_view>

#include "data/gear/power_up_shop_data.h"
#include "data/store/buyable_info.h"

// What the power-up shop asks for a card that has been bought this often since the last restock.
// The client and the local server both ask here.
inline int PowerUpShopPrice(const PowerUpShopData& shop, std::string_view rarity, int timesBought) {
  const double growth = std::trunc(std::pow(shop.PriceMultiplier(), timesBought));
  const int price = TruncateToInt(shop.FindByRarity(rarity).basePrice * growth);
  return *BuyableInfo::ApplyTankTierPriceMultiplier(price, shop.TankTierPriceMultiplier());
}
