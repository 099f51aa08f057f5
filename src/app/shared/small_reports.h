// Small requests, and the questions that reports to the server and to analytics ask.
#pragma once

#include <string_view>

#include "core/tasks/task.h"
#include "data/store/discount_offer.h"

class StoreOrder;

namespace App {

// Counts a battle for the victory gift, while one is running.
void AddNoviceRewardTotalBattles();
TaskPtr<bool> SetVipPublicInformation(bool isVipHide);

// For which players the discount on this order holds.
DiscountOffer::DiscountOpenCondition GetDiscountOpenCondition(const StoreOrder& order);

// Adds to `round` the number of kill tasks that come before this one in its chain.
int GetRound(UniqueId eid, int round = 0);
// Reports the steps of the kill task that the player has reached; `isClaim` after buying its pack.
void KillTaskAnalytics(bool isClaim);

// Each is true the first time that it is asked about the mission list of this update time.
bool AnalyNormalNewMissions(std::string_view time);
bool AnalySeniorNewMissions(std::string_view time);

}  // namespace App
