#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

struct PowerupShopItem {
  UniqueId id;
  int timesBought = 0;
  std::string name;
  int tier = 0;
  std::string rarity;
  FIELDS(id, timesBought, name, tier, rarity)
};

struct PowerupShopItems {
  std::vector<PowerupShopItem> powerups;
  FIELDS(powerups)
};

struct PowerupShop {
  bool isNew = false;
  DateTime updateDate;
  PowerupShopItems shop;
  FIELDS(isNew, updateDate, shop)
};

}  // namespace HandlerResponses
