// The offer for a first purchase: when it starts, the reward of each of the days that follow its
// purchase, and the bonus that any first payment brings.
#include "data/activity/activity.h"
#include "data/catalogue.h"
#include "data/rewards/first_payment_bonus.h"
#include "data/rewards/owned_tanks.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/hooks.h"
#include "metagame/records/mapping.h"
#include "metagame/records/store/vip.h"

namespace LocalServer {
namespace {

const User::NewFirstPay& Offer() { return User::Activity::Current().newFirstRechargeBonus; }

Json StartFirstPay(Ledger& ledger, const Json&) {
  if (ledger.user.totalBattles < Offer().needBattles) throw Refusal{"too few battles"};
  if (!ledger.user.firstPackRecharge) ledger.user.firstPackRecharge = {.tirggerTime = ledger.now};
  return WriteJson(*ledger.user.firstPackRecharge);
}

// Days are those of the calendar, and count from the day of the purchase. All that are due are
// paid.
Json ClaimFirstPay(Ledger& ledger, const Json&) {
  if (!ledger.user.firstPackRechargeTime) throw Refusal{"nothing has been bought"};
  if (!ledger.user.firstPackRecharge)
    ledger.user.firstPackRecharge = {.tirggerTime = *ledger.user.firstPackRechargeTime};
  std::vector<int>& claimed = ledger.user.firstPackRecharge->claimDays;
  const int today = (ledger.now.Date() - ledger.user.firstPackRechargeTime->Date()).Days();
  const size_t before = claimed.size();
  for (int day = 0; day <= today && day < std::ssize(Offer().rewards); ++day) {
    if (std::ranges::count(claimed, day) > 0) continue;
    claimed.push_back(day);
    LocalAnnex reward = Offer().rewards[day];
    Utils::PayForOwnedTanks(reward, [&](const auto& tank) { return ledger.Tank(IdOf(tank)); });
    ledger.Grant(reward);
  }
  if (claimed.size() == before) throw Refusal{"nothing to claim"};
  return WriteJson(
      HandlerResponses::Metagame::FirstPayRewards{claimed, ledger.receipt.chestRewards});
}

Json CollectFirstPaymentBonus(Ledger& ledger, const Json&) {
  if (!ledger.user.paying || std::exchange(ledger.user.viewedPurchaseReward, true)) return {};
  ledger.Grant(FirstPaymentBonus());
  return {};
}

const Routes kFirstPayRoutes("metagame.userHandler",
                             {{"activeFirstPackRechaarge", Booked(StartFirstPay)},
                              {"claimFirstPackRechaarge", Booked(ClaimFirstPay)},
                              {"viewPurchaseReward", Booked(CollectFirstPaymentBonus)}});
// Ready-made players who have fought for more than a day or two have let the offer pass.
const OnNewPlayer kLetPass([](Ledger& ledger) {
  constexpr int kFirstBattles = 12;
  if (ledger.user.totalBattles > kFirstBattles)
    ledger.user.firstPackRecharge.emplace().tirggerTime =
        ledger.now.AddHours(-Offer().durationHours - 1);
});

}  // namespace
}  // namespace LocalServer
