/*
 * Answers small questions about the player's state and passes the results to the server or to
 * analytics. Kill task reports combine the running event, its rules and its place in the chain of
 * tasks, which GetRound finds. The mission list questions remember their answer in the device's
 * settings, so asking one changes what the next call returns.
 */
#include "app/shared/small_reports.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/session.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/missions.h"
#include "data/activity/activity.h"
#include "data/activity/kill_task.h"
#include "data/packs/pack_item_data.h"
#include "data/store/order.h"
#include "engine/storage/settings.h"
#include "events/event_state.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

namespace App {
namespace {

// The time, the list and the player's id together form the key, which is also stored as its own
// value. The list name keeps it from being empty, so a non-empty setting means already asked. A
// new time or another player gives a new key and true again.
bool IsFirstReportOf(std::string_view time, std::string_view list) {
  const std::string key = fmt::format("{}{}{}", time, list, UserProfile().PublicId().ToString());
  Settings& settings = Service<Settings>();
  if (!settings.GetString(key).empty()) return false;
  settings.SetString(key, key);
  return true;
}

}  // namespace

void AddNoviceRewardTotalBattles() {
  if (Activity().NoviceActivityRunning()) GetMetagameHandlerClient().AddNoviceRewardTotalBattles();
}

TaskPtr<bool> SetVipPublicInformation(bool isVipHide) {
  return GetMetagameHandlerClient().VipPublicInformation(isVipHide);
}

// A discounted pack is looked up by the id of its original pack, any other pack by its category.
// An order without an item fails both casts and ends at All, as does a discounted pack without an
// original.
DiscountOffer::DiscountOpenCondition GetDiscountOpenCondition(const StoreOrder& order) {
  using Condition = DiscountOffer::DiscountOpenCondition;
  const IBuyable* item = order.Buyable().get();
  if (const auto* discounted = dynamic_cast<const PackDiscountItem*>(item)) {
    const auto& original = discounted->OriginalPackItem();
    if (!original) return Condition::All;
    return Condition{UserProfile().GetDiscountOpenCondition("pack", original->UniqueId())};
  }
  const auto* pack = dynamic_cast<const PackItem*>(item);
  return pack ? UserProfile().GetDiscountOpenCondition(pack->Category()) : Condition::All;
}

// Follows frontId backwards: for a chain A, B, C, asking about C with round 0 gives 2. An id
// without rules ends the walk but has already been counted if another task named it.
int GetRound(UniqueId eid, int round) {
  std::vector<UniqueId> visited{eid};
  for (;; ++round) {
    const KillTask::Rules* rules = KillTask::RulesOf(visited.back());
    if (!rules) return round;
    const UniqueId before = rules->frontId;
    // Without the look at the visited ids, tasks that name each other in a circle would keep the
    // loop running forever.
    if (before.IsEmpty() || std::ranges::count(visited, before) > 0) return round;
    visited.push_back(before);
  }
}

// Steps are counted from 1, and the task's pack counts as the step after the last. Analytics sends
// each milestone only once, so the walk may repeat them.
void KillTaskAnalytics(bool isClaim) {
  using namespace Analytics;
  const KillTask::Event* event = KillTaskData();
  const KillTask::Rules* rules = event ? KillTask::RulesOf(event->eid) : nullptr;
  if (!rules || !Activity().NoviceActivityRunning()) return;

  const std::string id = event->eid.ToString();
  const int round = GetRound(event->eid) + 1, steps = std::ssize(rules->conditions);
  const bool countsWins = rules->enableType == HandlerResponses::Metagame::OfferItemType::totalWins;
  const auto reportFinished = [&](int step) {
    FinshKillEnemyMission(id, round, step);
    if (round == 3 && countsWins && step == steps) KillMissionThirdGearKochava();
  };

  // With three steps, two reached and one collected, the loop leaves finished at 2 and claimed at
  // 1. An unreached step is skipped and doesn't end the walk, so both hold the highest step found.
  int finished = 0, claimed = 0;
  for (int step = 1; step <= steps; ++step) {
    const KillTask::Step& condition = rules->conditions[step - 1];
    if (!KillTask::IsReached(*event, *rules, condition)) continue;
    TriggerKillEnemyMission(id, round, step + 1);
    if (KillTask::IsCollected(*event, condition)) {
      claimed = step;
      CliamKillEnemyMissionReward(id, round, step);
    }
    finished = step;
    reportFinished(step);
  }

  // After a purchase the claim is for the step behind the last collected one: with all three of
  // three collected, that is 4, the pack.
  if (isClaim) return CliamKillEnemyMissionReward(id, round, claimed + 1);
  TriggerKillEnemyMission(id, round, finished + 1);
  reportFinished(claimed == steps ? steps + 1 : finished);
  CliamKillEnemyMissionReward(id, round, claimed);
}

bool AnalyNormalNewMissions(std::string_view time) { return IsFirstReportOf(time, "Normal_43_1"); }
bool AnalySeniorNewMissions(std::string_view time) { return IsFirstReportOf(time, "Senior_43_1"); }

}  // namespace App
