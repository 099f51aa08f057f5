/*
 * Claims the daily rewards of the first purchase and presents them. `TryGetFirstPayRewards` looks
 * at the calendar day, then a lock admits one claim at a time, and the routine compares the
 * claimed days before and after the server's answer to find what to pay out. Gift cards take a
 * separate path through the chest view. Each path raises its own event at the end, so windows can
 * refresh.
 */
#include "commerce/offers/personal/first_purchase_claim.h"

#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/per_world.h"
#include "app/requests/purchases.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/personal/first_purchase.h"
#include "core/analytics/events/commerce/store.h"
#include "core/tasks/routine_task.h"
#include "data/rewards/annexes.h"
#include "engine/base/scope_exit.h"
#include "engine/storage/settings.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/new_tank.h"
#include "metagame/records/store/vip.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

namespace App {
namespace {

// The routine holds `lock` as a parameter, so the lock lives until the routine ends, across each
// wait.
Routine GetFirstPayRewards(std::shared_ptr<ClaimLock> lock) {
  // Runs at every `co_return`, so listeners also hear of a lost answer or a claim without new
  // days. While the world is quitting, nothing is raised.
  const ScopeExit end([] {
    if (!World::Current().IsQuitting()) FirstPayRewardsChanged().Raise();
  });
  const Ref profile = &UserProfile();
  // Must come before the request, while the days to be claimed still count as unclaimed. Later it
  // would skip them.
  RememberOwnedFirstRewards();
  const auto answer = (co_await GetFirstPayResponse())->ResultOr(nullptr);
  if (!answer) co_return lock->SettleLostAnswer();
  // A new profile has the rewards already.
  if (profile.Get() != &UserProfile()) co_return;

  // Computed before `ClaimDays` is replaced, so that the new days are still judged by the
  // inventory.
  const std::vector<LocalAnnex> rewards = NewFirstRewards();
  const std::vector<int> before = std::exchange(profile->ClaimDays(), answer->claimDays);
  LocalAnnex sum;
  int firstNewDay = 0;
  for (int day = 0; day < std::ssize(rewards); ++day) {
    // Pays only days that the answer has added. If `before` holds 0 and the answer holds 0 and 1,
    // only day 1 is merged, and it is reported as 2.
    if (std::ranges::count(before, day) || !std::ranges::count(answer->claimDays, day)) continue;
    Utils::EmailAnnexMerge(sum, rewards[day]);
    Analytics::FirstPay(day + 1);
    // Counted from one, so that 0 can mean that no day was new.
    if (firstNewDay == 0) firstNewDay = day + 1;
  }
  if (firstNewDay == 0) co_return;

  const std::string key = fmt::format("{}_claimKey", profile->PublicId());
  if (!Service<Settings>().HasKey(key)) Service<Settings>().SetInt(key, firstNewDay);
  co_await ClaimEmailAnnexRewards(sum, answer->chests, true, "FirstPayGetRewards");
  for (const Def<TankData>& tank : sum.tanks) {
    if (tank) Rewards::PresentNewTank(tank, true);
  }
}

Routine ShowGiftPacks(HandlerResponses::ChestRewards cards) {
  co_await NextFrame{};
  // Without cards no view opens, and `ApplyEmailAnnexRewardsAction` is not raised.
  if (cards.cards.empty() || !ScreenManager()) co_return;
  const Ref view = ui::Get<ChestOpeningView>();
  ScreenManager()->AppendNewWindow(view);
  view->ShowRewards(std::move(cards), 0);
  view->ShowPassportRewards();
  // The view is a parameter and not a capture, because captures die with this temporary lambda
  // while the coroutine still waits. Parameters are copied into its frame.
  GetInstance().Start([](Ref<ChestOpeningView> view) -> Routine {
    while (view && view->Active()) co_await NextFrame{};
    ApplyEmailAnnexRewardsAction().Raise();
  }(view));
}

}  // namespace

void TryGetFirstPayRewards() {
  if (!isPaying()) return;
  // Counts calendar days and not spans of 24 hours: after a payment at 23:00, day 1 begins an hour
  // later.
  const int day = (ServerTime().Date() - UserProfile().FirstPackRechargeTime().Date()).Days();
  if (std::ranges::count(UserProfile().ClaimDays(), day) == 0) TryGetFirstPayRewardsInternal();
}

void TryGetFirstPayRewardsInternal() {
  if (auto lock = ClaimLock::Take(GetInstance(), "first purchase", nullptr, false))
    GetInstance().Start(GetFirstPayRewards(std::move(lock)));
}

TaskPtr<> ClaimGiftPacksRewards(Component& owner, const HandlerResponses::ChestRewards& rewards) {
  return Framework::StartTask(owner, ShowGiftPacks({.cards = rewards.cards}));
}

// The function itself is the template argument, which keeps this event apart from the one below.
Event<>& FirstPayRewardsChanged() { return PerWorld<FirstPayRewardsChanged>(); }

Event<>& ApplyEmailAnnexRewardsAction() { return PerWorld<ApplyEmailAnnexRewardsAction>(); }

}  // namespace App
