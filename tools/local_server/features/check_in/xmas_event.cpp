// The Christmas check-in. Each day pays with the first fetch of that day. Crates wait here until
// the client has them opened.
#include "data/chests/crates.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"
#include "metagame/records/clans/clan_war.h"
#include "metagame/records/events/check_in.h"

namespace LocalServer {
namespace {

using HandlerResponses::XmasEventReward;

struct XmasContent {
  static constexpr char kFile[] = "xmas_event.json";
  Schedule schedule;
  std::vector<XmasEventReward> rewards, bigRewards;
  FIELDS(schedule, rewards, bigRewards)
};

struct XmasVisits {
  static constexpr char kKey[] = "xmasEvent";
  // Stays -1 until the first visit, which tells XmasVisitsOf that there is no earlier edition to
  // settle.
  int64_t edition = -1;
  // Two kinds of key share this list: the index of a day, such as "0", and "big_0" for a gift for
  // regular visits. The client receives the list as it is.
  std::vector<std::string> collected;
  std::vector<UniqueId> crates;  // Crates that are not opened yet.
  FIELDS(edition, collected, crates)
};

// Marks the next gift for regular visits as collected, and returns it; null if none is due.
const XmasEventReward* TakeBigReward(XmasVisits& visits) {
  const auto& rewards = ContentOf<XmasContent>().bigRewards;
  // The keys of gifts are left out, or taking one gift would count as a visit towards the next.
  const int checkins = static_cast<int>(std::ranges::count_if(
      visits.collected, [](const std::string& key) { return !key.starts_with("big_"); }));
  // The lowest index that is due goes first. With gifts that need 3 and 7 visits and five days
  // collected, the first call returns gift 0 and the second returns null, since 5 is less than 7.
  for (int index = 0; index < std::ssize(rewards); ++index) {
    const std::string key = fmt::format("big_{}", index);
    if (checkins < rewards[index].nCheckins.value_or(0) ||
        std::ranges::count(visits.collected, key) > 0)
      continue;
    visits.collected.push_back(key);
    return &rewards[index];
  }
  return nullptr;
}

// What was reached in time and not opened comes by mail.
void SettleXmas(Ledger& ledger, XmasVisits& visits) {
  std::vector<LocalAnnex> left;
  // Each call marks the gift that it returns, so the loop ends once nothing is due, and settling
  // again does not find the same gifts.
  while (const XmasEventReward* reward = TakeBigReward(visits)) {
    LocalAnnex& gift = left.emplace_back();
    gift.softCurrency = reward->softCurrency.value_or(0);
    gift.hardCurrency = reward->hardCurrency.value_or(0);
    if (const Def<ChestData> chest = CrateOf(*reward)) gift.chests.push_back(chest);
  }
  // The exchange empties the waiting list, so a crate that goes out by mail can no longer be
  // claimed through ClaimXmasEventChest.
  for (const UniqueId crate : std::exchange(visits.crates, {}))
    left.emplace_back().chests.push_back(Catalogue::Current().chests.Get(crate));
  SendGiftsLeft(ledger, left, "holidayLeft");
}

// The handlers get their state through here, which first closes an edition that has ended or been
// replaced.
XmasVisits& XmasVisitsOf(Ledger& ledger) {
  XmasVisits& visits = ledger.State<XmasVisits>();
  const Period period = ContentOf<XmasContent>().schedule.Latest(ledger.now);
  const bool isRunning = visits.edition == period.number && period.Contains(ledger.now);
  // This must come before the next line, which wipes the keys and crates that the settlement is
  // worked out from.
  if (visits.edition >= 0 && !isRunning) SettleXmas(ledger, visits);
  // An edition that has ended but is still the latest keeps its keys. Without them its mailed
  // gifts would be due again.
  if (visits.edition != period.number) visits = {.edition = period.number};
  return visits;
}

// The client takes only the first kind that a reward has.
void PayXmasReward(Ledger& ledger, const XmasEventReward& reward) {
  if (reward.softCurrency > 0) {
    Ledger::Add(ledger.user.softCurrency, *reward.softCurrency);
  } else if (reward.hardCurrency > 0) {
    Ledger::Add(ledger.user.hardCurrency, *reward.hardCurrency);
  } else if (const Def<ChestData> chest = CrateOf(reward)) {
    // Only the id is stored. The crate is opened by ClaimXmasEventChest or, if the event ends
    // first, sent by SettleXmas.
    ledger.State<XmasVisits>().crates.push_back(IdOf(chest));
  }
}

// The client has a crate opened when it is told of a reward that brings one.
XmasEventReward RewardWith(UniqueId crate) {
  const XmasContent& content = ContentOf<XmasContent>();
  // Only the crate's id is known here, so if several rewards bring the same crate, the first one
  // stands for them all.
  for (const auto* rewards : {&content.rewards, &content.bigRewards}) {
    for (const XmasEventReward& reward : *rewards)
      if (IdOf(CrateOf(reward)) == crate) return reward;
  }
  return {};
}

Json GetXmasEvent(Ledger& ledger, const Json&) {
  const XmasContent& content = ContentOf<XmasContent>();
  const Period period = content.schedule.Latest(ledger.now);
  XmasVisits& visits = XmasVisitsOf(ledger);
  HandlerResponses::XmasEvent event{.startDate = period.start,
                                    .enabled = period.Contains(ledger.now),
                                    .dayIndex = (ledger.now - period.start).Days(),
                                    .rewards = content.rewards,
                                    .bigRewards = content.bigRewards};
  // The event may run for more days than there are rewards. On those days the calendar is still
  // shown, but nothing is paid.
  if (event.enabled && event.dayIndex < std::ssize(content.rewards)) {
    const std::string key = std::to_string(event.dayIndex);
    const XmasEventReward& today = content.rewards[event.dayIndex];
    if (std::ranges::count(visits.collected, key) == 0) {
      visits.collected.push_back(key);
      PayXmasReward(ledger, today);
      event.reward = today;
    } else if (!visits.crates.empty()) {  // The line was lost before it was opened.
      // This only tells the client of the reward again. Nothing is paid a second time, as the
      // crate is already waiting.
      event.reward = RewardWith(visits.crates.front());
    }
  }
  // Taken after the payment, so that today's key is included.
  event.collectedRewards = visits.collected;
  return WriteJson(event);
}

Json CollectBigReward(Ledger& ledger, const Json&) {
  XmasVisits& visits = XmasVisitsOf(ledger);
  const XmasEventReward* reward = TakeBigReward(visits);
  if (!reward) throw Refusal{"nothing to claim"};
  // TakeBigReward puts the key of the gift it returns at the end of the list, so it has to be read
  // before anything else is added.
  const std::string key = visits.collected.back();
  PayXmasReward(ledger, *reward);
  return WriteJson(HandlerResponses::XmasEventBigReward{*reward, key});
}

Json ClaimXmasEventChest(Ledger& ledger, const Json&) {
  XmasVisits& visits = XmasVisitsOf(ledger);
  if (visits.crates.empty()) throw Refusal{"nothing to claim"};
  // One claim opens all the waiting crates, and the answer carries their rewards together.
  for (const UniqueId crate : std::exchange(visits.crates, {}))
    ledger.Open(*Catalogue::Current().chests.Get(crate));
  return WriteJson(HandlerResponses::Clans::ClanWarRewards{ledger.receipt.chestRewards});
}

// A ready-made player has been here today already, so no calendar stands in his way at the start.
void VisitReadyPlayer(Ledger& ledger) {
  if (ledger.user.totalBattles == 0) return;
  XmasVisits& visits = XmasVisitsOf(ledger);
  const Period period = ContentOf<XmasContent>().schedule.Latest(ledger.now);
  const int today = (ledger.now - period.start).Days();
  // Today is included, so the first fetch pays nothing. If today is 2, the keys are "0", "1" and
  // "2", and they count as three visits towards the gifts.
  for (int day = 0; day <= today; ++day) visits.collected.push_back(std::to_string(day));
}

const Routes kXmasRoutes("metagame.storeHandler",
                         {{"getXmasEvent", Booked(GetXmasEvent)},
                          {"xmasEventCollectBigReward", Booked(CollectBigReward)}});
const Routes kXmasChestRoutes("metagame.userHandler",
                              {{"claimXmasEventChest", Booked(ClaimXmasEventChest)}});
const OnNewPlayer kVisitReadyPlayer(VisitReadyPlayer);

}  // namespace
}  // namespace LocalServer
