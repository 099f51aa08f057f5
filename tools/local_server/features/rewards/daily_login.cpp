// The daily login calendar. A new player first collects a week of rewards in order; after that,
// each day of a month has its own reward.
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

struct LoginContent {
  static constexpr char kFile[] = "daily_login.json";
  std::vector<LocalAnnex> firstWeek, month;
  // For a month in which no day was missed. It can only hold chests.
  LocalAnnex bigReward;
  FIELDS(firstWeek, month, bigReward)
};

struct Logins {
  static constexpr char kKey[] = "dailyLogin";
  int cycle = -1;  // The first week is cycle 0.
  // The time zone is fixed for a cycle, so that changing it brings no extra day.
  int zoneMinutes = 0;
  DateTime start;
  std::vector<int> collected;
  bool bigRewardCollected = false;
  FIELDS(cycle, zoneMinutes, start, collected, bigRewardCollected)

  const std::vector<LocalAnnex>& Rewards() const {
    return cycle == 0 ? ContentOf<LoginContent>().firstWeek : ContentOf<LoginContent>().month;
  }
  bool IsComplete() const { return collected.size() >= Rewards().size(); }

  // The first week ends early, on the day after its last reward was collected.
  DateTime End(const DailyCheckinRewardData& rules) const {
    if (cycle != 0) return start + Days(static_cast<int>(Rewards().size()));
    return start + Days(IsComplete() && !collected.empty() ? collected.back() + 1
                                                           : rules.newPlayerCycleDay);
  }
};

Json GetDailyCheckin(Ledger& ledger, const Json& body) {
  const auto& rules = Catalogue::Current().userProfileData->DailyCheckinReward();
  HandlerResponses::Metagame::DailyCheckInResult result;
  if (!rules || !rules->config.enabled) return WriteJson(result);
  if (body["fillCheckinIndex"].AsInt() >= 0) throw Refusal{"a missed day cannot be made up for"};

  Logins& logins = ledger.State<Logins>();
  if (logins.cycle < 0 || ledger.now >= logins.End(*rules)) {
    const int zone = ZoneMinutesIn(body);
    // Moving west must not bring back a day that has been paid.
    const DateTime ended = logins.cycle < 0 ? DateTime() : logins.End(*rules);
    const DateTime midnight = LastMidnight(ledger.now, zone);
    logins = {logins.cycle + 1, zone, midnight < ended ? midnight + Days(1) : midnight};
  }
  const int today = ledger.now < logins.start ? -1 : (ledger.now - logins.start).Days();
  if (body["claimTodayReward"].AsBool()) {
    if (today < 0 || std::ranges::count(logins.collected, today) > 0)
      throw Refusal{"today's reward has been collected"};
    const LocalAnnex& reward =
        logins.Rewards().at(logins.cycle == 0 ? logins.collected.size() : today);
    logins.collected.push_back(today);
    ledger.Grant(reward);
    result.reward = AnnexOf(reward);
    result.chests = ledger.receipt.chestRewards;
  }
  ledger.user.finishedDailyCheckInTutorial |= !logins.collected.empty();
  for (const LocalAnnex& day : logins.Rewards()) result.rewards.push_back(AnnexOf(day));
  result.collectedList = logins.collected;
  result.startDate = logins.start.ToString();
  result.endDate = logins.End(*rules).ToString();
  result.enabled = true;
  result.currentNumber = today;
  result.lastUpdateTimezoneOffset = logins.zoneMinutes;
  result.checkinCycleNum = logins.cycle;
  result.bigRewardCollected = logins.bigRewardCollected;
  result.newPlayer = logins.cycle == 0;
  return WriteJson(result);
}

Json GetBigReward(Ledger& ledger, const Json&) {
  Logins& logins = ledger.State<Logins>();
  if (logins.cycle < 1 || !logins.IsComplete() || std::exchange(logins.bigRewardCollected, true))
    throw Refusal{"nothing to claim"};
  ledger.Grant(ContentOf<LoginContent>().bigReward);
  return WriteJson(HandlerResponses::Metagame::ChestRewards{ledger.receipt.chestRewards});
}

const Routes kLoginRoutes("metagame.metagameHandler",
                          {{"getDailyCheckinResponse", Booked(GetDailyCheckin)},
                           {"getDailyCheckinBigRewardResponse", Booked(GetBigReward)}});
// The veteran is on the tenth day of a month, and has missed two.
const OnVeteran kVeteranLogins([](Ledger& ledger) {
  ledger.State<Logins>() = {1, 0, ledger.now.Date() - Days(9), {0, 1, 2, 4, 5, 7, 8}};
});

}  // namespace
}  // namespace LocalServer
