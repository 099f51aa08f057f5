// The content of chests, as the events of offers tell it.
#pragma once

#include <vector>

#include "core/analytics/event.h"
#include "core/types/unique_id.h"

namespace Analytics {

struct Chest {
  struct Stack {
    UniqueId id;
    int amount = 0;
    std::string name;  // A card's asset name. Without one, the id stands in.
  };

  UniqueId chestId;
  int softCurrency = 0, hardCurrency = 0, unlimitedEnergyTime = 0;
  std::vector<Stack> cards, ammo;
  std::vector<UniqueId> patternDecal, unlimitedEnergy;
};

// Cards and ammunition are merged by id, the other lists are joined, and the last id is kept.
void SumChestRewards(Chest& summedChest, const Chest& chest);
void FillDictionaryWithChestInfo(Params& eventParams, const Chest& rewards);
// "A_2-B_1"
std::string AcquiredCards(const Chest& rewards);
// A key for each list that is not empty.
Params SpecialPrizes(const Chest& rewards);

inline constexpr Silent StartedOpeningChest, OpenChest, BuyOpenChest, BattlePackPointsReceived,
    BattlePackOpened, BattlePackButtonClicked;

}  // namespace Analytics
