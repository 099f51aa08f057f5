// The tower of cards. The module events also tell the player's balances and highest tier, as the
// profile has them at the moment of the call. Cards and prizes go by their text forms.
#pragma once

#include <vector>

#include "core/analytics/event.h"
#include "core/types/unique_id.h"

namespace Analytics {

// Before the fee is taken.
void EnteredTowerOfFortune(UniqueId towerId, int entryFee, bool freeEntry);
void NewTowerLevel(UniqueId towerId, int towerLevel);
void TowerCardClick(UniqueId towerId, int clickNumber, Text selectedCard,
                    const std::vector<std::string>& showedCards);
void TowerContinue(UniqueId towerId, int towerLevel, int price, int continueCount);
void WonTowerOfFortune(UniqueId towerId, int maxLevelAchieved, Text rewards);
void LostTowerOfFortune(UniqueId towerId, int maxLevelAchieved);

inline constexpr ServiceEvent<> BegainMineClearance{"mineClearance_begain"};
// Records nothing for floor 0.
void PassFloorMineClearance(int passFloor);
inline constexpr ServiceEvent<> ClaimRewardMineClearance{"mineClearance_claimReward"};

}  // namespace Analytics
