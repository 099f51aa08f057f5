// The steps of a new player's victory gift, and the reward for rating the game.
#include "local_server/features/rewards/gifts.h"

#include "data/activity/activity.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"
#include "metagame/records/events/timed_events.h"

namespace LocalServer {
namespace {

constexpr TimeSpan kVictoryGiftLasts = Days(14);

struct VictoryGift {
  static constexpr char kKey[] = "victoryGift";
  HandlerResponses::NovicePeriod period;
  // Set once the rewards left over have been dealt with, so that they are not mailed at each
  // sign-in.
  bool settled = false;
  FIELDS(period, settled)
};

// The period begins when it is first asked for. Without an id, the request claims nothing.
Json ClaimNoviceReward(Ledger& ledger, const Json& body) {
  HandlerResponses::NovicePeriod& period = ledger.State<VictoryGift>().period;
  // An unset start means that the gift has not begun. The totals of this moment are kept, because
  // only later kills count: with 30 at the start and 42 now, 12 are done.
  if (!period.startDate.IsSet())
    period = {ledger.now, ledger.now + kVictoryGiftLasts, ledger.user.totalWins,
              ledger.user.totalKills};
  if (body.Contains("id")) {
    const auto& steps = User::Activity::Current()._noviceActivity.conditions;
    const auto step =
        std::ranges::find(steps, body["id"].AsInt(), &User::NoviceActivityData::Reward::id);
    // The search result must be tested first, as the other conditions read the step. A claim at
    // the very end date is still accepted; SettleGift acts only after it, so the two cannot pay
    // the same step.
    if (step == steps.end() || ledger.now > period.endDate ||
        ledger.user.totalKills - period.initKill < step->totalKills ||
        std::ranges::count(period.rewardCollected, step->id) > 0)
      throw Refusal{"nothing to claim"};
    period.rewardCollected.push_back(step->id);
    ledger.Grant(step->reward);
  }
  return WriteJson(HandlerResponses::NoviceRewardContent{period, {ledger.receipt.chestRewards}});
}

// What was reached in time and not claimed comes by mail.
void SettleGift(Ledger& ledger) {
  VictoryGift& gift = ledger.State<VictoryGift>();
  // The exchange has to stay last. It sets the flag, and evaluated earlier it would mark a gift as
  // settled that has not begun or is still running.
  if (!gift.period.startDate.IsSet() || ledger.now <= gift.period.endDate ||
      std::exchange(gift.settled, true))
    return;
  std::vector<LocalAnnex> left;
  for (const auto& step : User::Activity::Current()._noviceActivity.conditions) {
    if (ledger.user.totalKills - gift.period.initKill < step.totalKills ||
        std::ranges::count(gift.period.rewardCollected, step.id) > 0)
      continue;
    left.push_back(step.reward);
  }
  SendGiftsLeft(ledger, left, "victoryLeft");
}

// While the gift runs, a second or third place counts as a win.
Json AddNoviceRewardTotalBattles(Ledger& ledger, const Json&) {
  // The check for losses keeps their count from falling below zero.
  const bool counts =
      ledger.now <= ledger.State<VictoryGift>().period.endDate && ledger.user.totalLoses > 0;
  if (counts) {
    // One loss turns into a win, so the sum of both stays the same.
    ++ledger.user.totalWins;
    --ledger.user.totalLoses;
  }
  return Json::Object{{"status", counts}};
}

Json GiveReviewReward(Ledger& ledger, const Json&) {
  const std::optional<LocalAnnex>& reward = User::Activity::Current().PraiseReview;
  // The reward is checked first, so that `praise` is not used up while there is none to give.
  // After that, the flag allows a single claim.
  if (!reward || std::exchange(ledger.user.praise, true)) throw Refusal{"nothing to claim"};
  ledger.Grant(*reward);
  return {};
}

const Routes kVictoryGiftRoutes("metagame.userHandler",
                                {{"claimNoviceReward", Booked(ClaimNoviceReward)},
                                 {"addNoviceRewardTotalBattles",
                                  Booked(AddNoviceRewardTotalBattles)}});
// Left-over rewards are therefore mailed at the first sign-in after the end, not at the end
// itself.
const OnSignIn kSettleGift(SettleGift);
const Routes kReviewRoutes("metagame.metagameHandler",
                           {{"giveReviewReward", Booked(GiveReviewReward)}});

}  // namespace

// Does not begin the period. The kill task asks this before its first round, so that the two do
// not run together at the start.
bool IsVictoryGiftRunning(Ledger& ledger) {
  const HandlerResponses::NovicePeriod& period = ledger.State<VictoryGift>().period;
  return ledger.now < period.endDate &&
         period.rewardCollected.size() <
             User::Activity::Current()._noviceActivity.conditions.size();
}

}  // namespace LocalServer
