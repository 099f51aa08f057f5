#pragma once

#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"

namespace LocalServer {

// One of `soft` and `hard`, or an amount of one of `ammo` and `card`.
struct FreeItemContent {
  int soft = 0, hard = 0;
  Def<AmmoData> ammo;
  Def<PowerUpCardData> card;
  int amount = 0;
  FIELDS(soft, hard, ammo, card, amount)
};

struct StoreContent {
  static constexpr char kFile[] = "store.json";
  // They are given in turn.
  std::vector<FreeItemContent> freeItems;
  // The same for those that a video pays for.
  std::vector<FreeItemContent> videoItems;
  // The power-up shop sells one card for each entry, of that rarity or the nearest lower one.
  std::vector<PowerUpCardData::Rarity> shopRarities;
  FIELDS(freeItems, videoItems, shopRarities)
};

}  // namespace LocalServer
