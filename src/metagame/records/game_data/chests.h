// What chests hold, and in which order they come.
#pragma once

#include "metagame/records/game_data/purchase_info.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

namespace Metagame {

// The bounds start at 1, so an entry that sets neither stands for exactly one item; the chance
// starts at 0.
struct ChestRewardChance {
  UniqueId id;
  int min = 1, max = 1;
  float chance = 0;
  FIELDS(id, min, max, chance)
};

struct SpecialPrizes {
  double chancePatternDecal = 0, chanceUnlimitedEnergy = 0, chanceAmmo = 0;
  // These lists are optional, while the three chances above are plain numbers that start at 0, so
  // a chance that was not given looks like a chance of 0.
  std::optional<std::vector<ChestRewardChance>> fixedAmmos, fixedUnlimitedEnergys,
      fixedPatternDecals;
  FIELDS(chancePatternDecal, chanceUnlimitedEnergy, chanceAmmo, fixedAmmos, fixedUnlimitedEnergys,
         fixedPatternDecals)
};

// The three currencies have a lower and an upper bound. The rare, legendary and golden cards have
// a minimum alone, next to the number of cards in nCards.
struct Chest {
  UniqueId id;
  int nCards = 0, minSoftCurrency = 0, maxSoftCurrency = 0, minHardCurrency = 0;
  int maxHardCurrency = 0, minTankShredCurrency = 0, maxTankShredCurrency = 0, minRareCards = 0;
  int minLegendaryCards = 0, minGoldenLegendCards = 0;
  std::string rarity;
  PurchaseInfo purchaseInfo;
  std::optional<SpecialPrizes> specialPrizes;
  FIELDS(id, nCards, minSoftCurrency, maxSoftCurrency, minHardCurrency, maxHardCurrency,
         minTankShredCurrency, maxTankShredCurrency, minRareCards, minLegendaryCards,
         minGoldenLegendCards, rarity, purchaseInfo, specialPrizes)
};

}  // namespace Metagame

// The chests themselves are not here: order, cycle and rigged hold their ids, and order keeps the
// sequence. The delivery times have a switch of their own, so a filled map does not mean that the
// times apply.
struct Chests {
  bool tankTierDeliverTimeEnable = false;
  IdMap<std::vector<int>> tankTierDeliverTime;
  std::vector<UniqueId> order;
  TextMap<UniqueId> cycle, rigged;
  FIELDS(tankTierDeliverTimeEnable, tankTierDeliverTime, order, cycle, rigged)
};

}  // namespace HandlerResponses
