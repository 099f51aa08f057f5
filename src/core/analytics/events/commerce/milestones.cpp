/*
 * Reports the progress and payments of players to campaign attribution. Milestones go through
 * KochavaAndLogEvent, and the Send functions go through SendMilestone, with parameters where they
 * have them. A successful payment goes further: it is also recorded as a purchase and, on an
 * account's first day, as a separate module event.
 */
#include "core/analytics/events/commerce/milestones.h"

#include "core/analytics/player.h"
#include "core/analytics/services/services.h"
#include "core/server_clock.h"
#include "engine/base/strings.h"
#include "engine/world/world.h"

namespace Analytics {
namespace {

constexpr Text kWeeklySubscription = "com.brakmor.subscription.weekly1";
constexpr std::array kDollarSteps{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 15, 20, 50, 100, 150, 200};

// The prefix keeps these keys apart from the payment's own: "tmp_" gives tmp_current_level, an
// empty one gives current_level.
void AddStanding(Params& parameters, Text prefix, const Player& player) {
  const auto add = [&](Text key, Json value) {
    parameters.Set(fmt::format("{}{}", prefix, key), std::move(value));
  };
  add("is_vip", player.hasVip);
  add("current_military_rank", player.leagueLevel);
  add("current_military_rank_small_level", player.rankGrade);
  add("current_military_rank_big_level", player.rankBigLevel);
  add("current_level", player.level);
  add("current_soft", player.softCurrency);
  add("current_hard", player.hardCurrency);
}

}  // namespace

void Milestone::operator()() const {
  const bool recorded = KochavaAndLogEvent(name, repeat == kOncePerAccount);
  // An empty prefix still prints the name; only a prefix of nullopt silences the line.
  if (recorded && logPrefix) Log::Debug("<color=#ff0000>{}{}</color>", *logPrefix, name);
}

void BuyNewBieGiftPackLogEvent() {
  SendMilestone("buy_newbiegiftpack");
  Log::Debug("<color=#ff0000>购买新人礼包用户,buy_newbiegiftpack</color>");
}

void FinsihAccumulationRechargeTargetKochava() {
  // Text that is not a number counts as 0, which reaches no step.
  const double dollars =
      ParseNumber<double>(Trim(PlayerOrBlank().totalRechargeDollars)).value_or(0);
  // Each call goes through all the steps reached, so 12.5 dollars gives totalrechargedollars_1 to
  // _10. The default kOncePerAccount is what keeps a step from counting twice.
  for (const int step : kDollarSteps) {
    if (dollars >= step) Milestone{fmt::format("totalrechargedollars_{}", step)}();
  }
}

void SendLevelUpLogEventToKochava() {
  const Player player = PlayerOrBlank();
  SendMilestone("level_up", {{"tmp_level_up_current_level", player.level},
                             {"tmp_level_up_current_soft", player.softCurrency},
                             {"tmp_level_up_current_hard", player.hardCurrency}});
}

void SendTRankUpLogEventToKochava(int newRank) {
  SendMilestone("rank_up", {{"new_rank", newRank}});
}

void SendPlayerInfoLogEventToKochava() {
  const Player player = PlayerOrBlank();
  Params parameters{{"is_payer", player.paying}};
  AddStanding(parameters, "", player);
  SendMilestone("player_info", std::move(parameters));
  if (player.hasVip) SendLoginIsVipLogEventToKochava();
}

void SendLoginIsVipLogEventToKochava() { SendMilestone("Login_is_vip"); }

void SendLoginFor5LogEventToKochava() { SendMilestone("login_is_level5"); }

void SendRechargeSuccessEventToKochava(Params payment, Text productId, float dollars) {
  const Player player = PlayerOrBlank();
  AddStanding(payment, "tmp_", player);
  SendMilestone("recharge_success", std::move(payment));
  // Test players and the weekly subscription stop here, with recharge_success already sent but no
  // purchase recorded.
  if (IsTestPlayer() || productId == kWeeklySubscription) return;
  Service<Milestones>().Purchase(dollars, productId, "usd");
  // True until 24 hours after the account was created.
  if (player.createdAt.AddDays(1) > ServerClock::Now()) LogEvent("OneDayFirstPayToFirebase");
}

}  // namespace Analytics
