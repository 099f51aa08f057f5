/*
 * Turns the server's answer about a clan mission into an item and works out its levels, rewards
 * and times. Level counts the targets that the accumulated progress has reached, and the targets
 * on either side, the bar and the present reward follow from it. Until measures the phases of the
 * week from the Monday of LastAssignmentDate. The formulas run in doubles, so large coefficients
 * cannot overflow an int on the way.
 */
#include "data/missions/clan_mission_data.h"

#include "core/definitions/definition_class.h"
#include "core/device/app_date_time.h"
#include "core/server_clock.h"
#include "data/content_check.h"
#include "data/definition_host.h"
#include "metagame/records/clans/clan_missions.h"

REGISTER_DEFINITION(ClanMissionData);

namespace {

// In doubles, which hold every result that fits an int exactly; the rest stops at the int's ends.
int Quadratic(double level, int a, int b, int c) {
  // For level 2 with a = 10, b = 20 and c = 30 this is 30 + 2 * (20 + 2 * 10) = 110.
  return TruncateToInt(c + level * (b + level * a));
}

// Widened first, as two ints that lie far apart would overflow when subtracted.
int Difference(int a, int b) { return TruncateToInt(static_cast<double>(a) - b); }

}  // namespace

std::shared_ptr<ClanMissionItem> ClanMissionData::CreateItem() {
  return std::make_shared<ClanMissionItem>(this);
}

std::shared_ptr<ClanMissionItem> ClanMissionData::CreateItem(
    const HandlerResponses::ClanMissions& missionJson) {
  const auto item = CreateItem();
  item->ClanId = DefinitionHost::Current().ClanId();
  item->CanClaim = missionJson.canClaim;
  item->RewardCollected = missionJson.claimed;
  item->UserContribution = missionJson.ownContribution;
  // An answer without a mission counts as no progress. This has to be set before the targets are
  // asked for below, because Level reads it.
  item->AccumulatedProgress = missionJson.mission ? missionJson.mission->progress : 0;
  item->LastAssignmentDate = missionJson.lastUpdate;
  item->LastReceivedMissionDate = ServerClock::Now();

  // With A = 10, B = 20, C = 30 and a top level of 3, the targets are 30, 60 and 110. A progress
  // of 75 is level 2, so `reached` is 60, the goal 50, the current attribute 15 and the bar 0.3.
  const int reached = item->GetLastTarget(), goal = Difference(item->GetNextTarget(), reached);
  item->GoalAttribute = goal;
  item->CurrentAttribute =
      std::min(std::max(Difference(item->AccumulatedProgress, reached), 0), goal);
  item->SetProgress(goal == 0 ? 0
                              : std::min(1.0f, static_cast<float>(item->CurrentAttribute) / goal));
  return item;
}

void ClanMissionData::Check(ContentCheck& check) const {
  DescribedMission::Check(check);
  // GetLevelTarget clamps to the range from 0 to one below this number, which would be upside down
  // for less than 1.
  check.AtLeast("_maxMissionLevel", MaxMissionLevel(), 1);
  check.Within("_beginClaimIsoWeekday", BeginClaimIsoWeekday(), 1, 7);
}

int ClanMissionItem::Iso8601WeekDay(DateTime date) {
  // Shifts a week that counts from Sunday as 0: Sunday gives (0 + 6) % 7 + 1 = 7, and Monday gives
  // 1.
  return (static_cast<int>(date.DayOfWeek()) + 6) % 7 + 1;
}

int ClanMissionItem::Level() const {
  const int max = Data()->MaxMissionLevel();
  // Without this, a first target of 0 would count as reached before anyone has contributed.
  if (AccumulatedProgress < 1) return 0;
  // GetLevelTarget clamps max to the last target, so reaching that one gives the top level without
  // the loop.
  if (AccumulatedProgress >= GetLevelTarget(max)) return max;
  int level = 0;
  while (level < max && AccumulatedProgress >= GetLevelTarget(level)) ++level;
  return level;
}

int ClanMissionItem::GetLevelTarget(int level) const {
  const ClanMissionData& data = *Data();
  return Quadratic(Clamp<double>(level, 0, data.MaxMissionLevel() - 1.0),
                   data.AProgressEquationCoefficient(), data.BProgressEquationCoefficient(),
                   data.CProgressEquationCoefficient());
}

int ClanMissionItem::GetReward(int64_t level) const {
  const ClanMissionData& data = *Data();
  // Runs up to the top level itself, one further than the targets, because level 0 has a reward
  // too: C.
  return Quadratic(Clamp(level, 0, data.MaxMissionLevel()), data.ARewardEquationCoefficient(),
                   data.BRewardEquationCoefficient(), data.CRewardEquationCoefficient());
}

int ClanMissionItem::GetCurrentLevelRewardIncrement() const {
  // Gives 0 at the top level, where the next reward is clamped to the present one.
  return Difference(NextLevelReward(), GetReward());
}

TimeSpan ClanMissionItem::Until(double daysIntoWeek) const {
  // For a Wednesday this adds 1 - 3 = -2 days, which leads to Monday at midnight.
  const DateTime monday = LastAssignmentDate.Date().AddDays(1 - Iso8601WeekDay(LastAssignmentDate));
  return monday.AddDays(daysIntoWeek) - (ZRV::AppDateTime::UtcNow() + ServerTimeOffset);
}

bool ClanMissionItem::EnteredCollectionTime() const {
  return !IsContributionTime() && TimeLeftToContribute() >= TimeSpan::FromSeconds(-2);
}

bool ClanMissionItem::GotMissionDataDuringGrindPhase() const {
  return Iso8601WeekDay(LastReceivedMissionDate) < Data()->BeginClaimIsoWeekday();
}

std::string ClanMissionItem::ToString() const {
  return FormatInvariant(
      "[Item: Data={0}, Level={1}, LastAssignmentDate={2}, CanClaim={3}, UserContribution={4}, "
      "Progress={5}, LastCurrentAttribute={6}, LastGoalAttribute={7}, NeedHardSetup={8}, "
      "ForceShow={9}, CurrentAttribute={10}, GoalAttribute={11}, RewardCollected={12}, "
      "LastProgress={13}, CollectResponseFail={14}, AccumulatedProgress={15}, "
      "ServerTimeOffset={16}]",
      *Data(), Level(), LastAssignmentDate, CanClaim, UserContribution, Progress(),
      LastCurrentAttribute, LastGoalAttribute, NeedHardSetup, ForceShow, CurrentAttribute,
      GoalAttribute, RewardCollected, LastProgress(), CollectResponseFail, AccumulatedProgress,
      ServerTimeOffset);
}
