// Two calendars: the seven-day check-in, whose cycle each player starts for himself, and the
// check-in event, which runs for everybody and pays as soon as it is fetched.
#include "data/chests/crates.h"
#include "data/packs/pack_item_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/economy/ledger.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"
#include "local_server/world/time_zone.h"
#include "metagame/records/events/check_in.h"

namespace LocalServer {
namespace {

using HandlerResponses::CheckInEvent;
using HandlerResponses::CheckInReward;

struct WeekContent {
  static constexpr char kFile[] = "check_in_week.json";
  // The rewards of each day. The cycles take turns.
  std::vector<std::vector<LocalAnnex>> cycles;
  FIELDS(cycles)
};

struct EventContent {
  static constexpr char kFile[] = "check_in_event.json";
  Schedule schedule;
  std::vector<CheckInReward> rewards;
  FIELDS(schedule, rewards)
};

struct Week {
  static constexpr char kKey[] = "checkInWeek";
  int cycle = -1;
  // The time zone is fixed for a cycle, so that changing it brings no extra day.
  int zoneMinutes = 0;
  DateTime start;
  std::vector<int> collected;
  FIELDS(cycle, zoneMinutes, start, collected)
};

struct EventVisits {
  static constexpr char kKey[] = "checkInEvent";
  int64_t edition = -1;
  int collected = 0;
  DateTime last;
  FIELDS(edition, collected, last)
};

// Null while the check-in is switched off.
const CheckInRewardsData* WeekRules() {
  const auto& rules = Catalogue::Current().userProfileData->CheckInRewards();
  return rules && rules->Enabled && rules->CycleDays > 0 ? &*rules : nullptr;
}

void StartWeek(Ledger& ledger, DateTime day, int zoneMinutes) {
  Week& week = ledger.State<Week>();
  week = {week.cycle + 1, zoneMinutes, LastMidnight(day, zoneMinutes)};
  std::erase_if(ledger.user.extendRecord.offerPacks,
                [](const auto& bought) { return bought.classify == "CheckInPack"; });
}

Json GetCheckinInfo(Ledger& ledger, const Json& body) {
  const CheckInRewardsData* rules = WeekRules();
  HandlerResponses::Metagame::CheckInResult result;
  if (!rules) return WriteJson(result);
  Week& week = ledger.State<Week>();
  const DateTime end = week.start + Days(rules->CycleDays);
  if (week.cycle < 0 || ledger.now >= end) {
    // A player who moves west keeps the old midnight for one more week, or its last day would be
    // the new one's first day too.
    const int zone = ZoneMinutesIn(body);
    const bool overlaps = week.cycle >= 0 && LastMidnight(ledger.now, zone) < end;
    StartWeek(ledger, ledger.now, overlaps ? week.zoneMinutes : zone);
  }
  const auto& cycles = ContentOf<WeekContent>().cycles;
  const std::vector<LocalAnnex>& days = cycles.at(week.cycle % cycles.size());
  const int today = (ledger.now - week.start).Days();

  if (body["claimTodayReward"].AsBool()) {
    if (std::ranges::count(week.collected, today) > 0 || week.collected.size() >= days.size())
      throw Refusal{"today's reward has been collected"};
    const LocalAnnex& reward = days[week.collected.size()];
    week.collected.push_back(today);
    ledger.Grant(reward);
    result.reward = AnnexOf(reward);
    result.chests = ledger.receipt.chestRewards;
  }
  for (const LocalAnnex& day : days) result.rewards.push_back(AnnexOf(day));
  result.collectedList = week.collected;
  result.startDate = week.start.ToString();
  result.endDate = (week.start + Days(rules->CycleDays)).ToString();
  result.enabled = true;
  result.currentNumber = today;
  result.lastUpdateTimezoneOffset = week.zoneMinutes;
  result.checkinCycleNum = week.cycle % std::max<size_t>(rules->BuyPacks.size(), 1);
  return WriteJson(result);
}

EventVisits& VisitsOf(Ledger& ledger) {
  EventVisits& visits = ledger.State<EventVisits>();
  const int64_t edition = ContentOf<EventContent>().schedule.Latest(ledger.now).number;
  if (visits.edition != edition) visits = {.edition = edition, .last = visits.last};
  return visits;
}

Json GetCheckInRewards(Ledger& ledger, const Json&) {
  const EventContent& content = ContentOf<EventContent>();
  const Period period = content.schedule.Latest(ledger.now);
  EventVisits& visits = VisitsOf(ledger);
  CheckInEvent event{.startDate = period.start, .endDate = period.end, .rewards = content.rewards};

  const DateTime midnight = LastMidnight(ledger.now, ledger.State<Week>().zoneMinutes);
  if (period.Contains(ledger.now) && visits.last < midnight &&
      visits.collected < std::ssize(content.rewards)) {
    const CheckInReward& reward = event.reward.emplace(content.rewards[visits.collected++]);
    visits.last = ledger.now;
    // The client takes only the first kind that a reward has.
    if (reward.softCurrency > 0)
      Ledger::Add(ledger.user.softCurrency, *reward.softCurrency);
    else if (reward.hardCurrency > 0)
      Ledger::Add(ledger.user.hardCurrency, *reward.hardCurrency);
    else if (const Def<ChestData> chest = CrateOf(reward))
      event.chestRewards = ledger.Open(*chest);
  }
  event.rewardsCollected = visits.collected;
  event.lastCollectedDate = visits.last;
  return WriteJson(event);
}

// A ready-made player has been here today already, so no calendar stands in his way at the start.
void CheckInReadyPlayer(Ledger& ledger) {
  const int days = std::min(ledger.user.totalBattles / 4, 3);
  if (days == 0) return;
  VisitsOf(ledger) = {VisitsOf(ledger).edition, days, ledger.now};
  StartWeek(ledger, ledger.now - Days(days - 1), 0);
  for (int day = 0; day < days; ++day) ledger.State<Week>().collected.push_back(day);
}

const Routes kWeekRoutes("metagame.metagameHandler", {{"getCheckinInfo", Booked(GetCheckinInfo)}});
const Routes kEventRoutes("metagame.storeHandler",
                          {{"getCheckInRewards", Booked(GetCheckInRewards)}});
// The event's chests are opened when they are collected, so none is ever left to claim.
const Routes kEventChestRoutes("metagame.userHandler",
                               {{"claimCheckInRewardChest", Always(R"({"rewards": []})")}});
const OnNewPlayer kCheckInReadyPlayer(CheckInReadyPlayer);

}  // namespace
}  // namespace LocalServer
