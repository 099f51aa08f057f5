/*
 * Works out what a mission's reward comes to for this player and lists it for display. PaidTo and
 * Shown each take a copy and zero one part of it, so the definition's reward stays untouched. Both
 * rows pass through Shown, become entries and are then sorted by InOrder, while OfNewMission goes
 * through PaidTo.
 */
#include "events/missions/mission_rewards.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "data/missions/new_mission_data.h"
#include "data/progress/rank_data.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "social/ranks/promotion/rank_up_popup_rewards_controller.h"

using PassportUtil::RewardEntry;
using enum PassportUtil::PassportRewardItemType;

namespace {

// Other kinds stand behind those that are named.
std::vector<RewardEntry> InOrder(
    std::vector<RewardEntry> entries,
    std::initializer_list<PassportUtil::PassportRewardItemType> kinds) {
  // The sort key is the position in `kinds`. With Energy and Chests named, they get 0 and 1, and
  // other kinds get 2, the end of the list. The stable sort keeps entries with equal keys in their
  // former order.
  std::ranges::stable_sort(entries, {}, [&](const RewardEntry& entry) {
    return std::ranges::find(kinds, entry.kind) - kinds.begin();
  });
  return entries;
}

}  // namespace

namespace MissionRewards {

bool RankLimitReward() {
  static constexpr std::string_view kLastPaidRank = "db3f3261-ead5-a425-9b81-ef24fb850a77";
  const auto rank = App::Ranks().Get(UniqueId::ParseOrEmpty(kLastPaidRank));
  // If the catalogue has no such rank, there is no limit.
  return rank && App::UserProfile().Stats().Score >= rank->ScoreNeeded();
}

LocalAnnex PaidTo(LocalAnnex reward) {
  if (RankLimitReward()) reward.score = 0;
  return reward;
}

LocalAnnex Shown(LocalAnnex reward) {
  if (!App::UserProfile().PassportOpen()) reward.passScore = 0;
  return reward;
}

std::vector<RewardEntry> RowOf(const LocalAnnex& reward) {
  return InOrder(Rewards::EntriesOf(Shown(reward)),
                 {SoftCurrency, HardCurrency, Score, PassScore, TechTreePoints, TankShredCurrency,
                  Patterns, Decals, Ammos});
}

std::vector<RewardEntry> DailyRowOf(const LocalAnnex& reward) {
  std::vector<RewardEntry> entries = Rewards::EntriesOf(Shown(reward));
  if (RankUpPopupRewardsController::CheckIsShellGroup(entries)) {
    // Summed before the entries are erased: shells of 10 and 20 become one group of 30.
    int shells = 0;
    for (const RewardEntry& entry : entries) shells += entry.kind == Ammos ? entry.amount : 0;
    std::erase_if(entries, [](const RewardEntry& entry) { return entry.kind == Ammos; });
    entries.push_back({nullptr, AmmoGroup, shells});
  }
  // AmmoGroup and Ammos stand side by side, so shells keep their place in the row whether merged
  // or not.
  return InOrder(std::move(entries), {Energy, Chests, AmmoGroup, Ammos, HardCurrency, Score,
                                      SoftCurrency, TechTreePoints, PassScore});
}

LocalAnnex OfNewMission(UniqueId missionId) {
  const auto mission = App::NewMissions().Get(missionId);
  return mission ? PaidTo(mission->Rewards()) : LocalAnnex();
}

}  // namespace MissionRewards
