// The lottery of the points war: what is left in its pool, the draws, and the refill.
#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/session.h"
#include "core/analytics/events/commerce/rewards.h"
#include "core/analytics/events/competition.h"
#include "data/customs/tank_trail_data.h"
#include "data/rewards/annexes.h"
#include "data/tokens/token_kinds.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

using HandlerResponses::IntegralRewardPool;
using HandlerResponses::IntegralShopRestResult;
using HandlerResponses::IntegralShopResult;

namespace {

constexpr int kGrandPrizeRarity = 4;

// The result points into the pool of the given metadata, so it must not outlive that metadata. An
// id that the pool lacks gives null.
const IntegralRewardPool* EntryOf(const HandlerResponses::IntegralShopMetadata& shop, int id) {
  const auto& pool = shop.lottery.rewardPool;
  const auto entry = std::ranges::find(pool, id, &IntegralRewardPool::id);
  return entry == pool.end() ? nullptr : &*entry;
}

// Takes the amount from one stack after another. For 50 points with stacks of 30 and 40, the first
// gives 30 and the second 20; later stacks then give nothing. If the stacks hold too little, they
// are emptied and the rest is dropped without an error.
void SpendPoints(int amount) {
  User::Inventory& inventory = App::UserProfile().Inventory();
  for (const auto& token : inventory.Items<IntegralTokenData::Item>()) {
    const int spent = std::min(amount, inventory.GetAmount(*token));
    if (spent > 0) inventory.Remove(token, spent);
    amount -= spent;
  }
}

}  // namespace

int IntegralShopManager::FinialRewardId() const {
  if (!Lottery()) return 0;
  const auto& pool = Lottery()->rewardPool;
  const auto prize = std::ranges::find(pool, kGrandPrizeRarity, &IntegralRewardPool::rarity);
  return prize == pool.end() ? 0 : prize->id;
}

// Counts the entries still to be drawn: 12 in the pool and 5 in the history leave 7. This works
// only while the history holds each id once, which Book sees to. The sizes are signed, so a
// history longer than the pool ends at 0 instead of wrapping around.
int IntegralShopManager::ResetPoolCount() const {
  if (!Lottery()) return 0;
  return std::max<int>(std::ssize(Lottery()->rewardPool) - std::ssize(HistoryRewards), 0);
}

bool IntegralShopManager::CanLottery(int number) const {
  return Lottery() && CurrentAmount() >= number * Lottery()->tokenCost;
}

// Without metadata the reset lies at the latest possible date, so a comparison with the clock does
// not find it due.
DateTime IntegralShopManager::IntegralStoreLotteryResetTime() const {
  return Metadata() ? Metadata()->userIntegralStore.lotteryItems.resetTime : DateTime::Max();
}

// The answer names entries of the pool that the draw was sent for, even if a new season has come
// meanwhile.
bool IntegralShopManager::PlayIntegralLottery(int times) {
  // The callbacks capture this pointer, so the lookup of prizes and the price charged both use the
  // metadata of the moment the draw was sent.
  const ShopPtr shop = _shop.Data();
  if (!shop) return false;
  const auto drawOf = [shop](const IntegralShopResult& result) {
    Draw draw{result.ids, {}, result.chestRewards};
    for (const int id : result.ids) {
      // An id without an entry stays in the draw's ids but adds no reward.
      if (const IntegralRewardPool* entry = EntryOf(*shop, id))
        Utils::EmailAnnexMerge(draw.rewards, Utils::ConvertLocalAnnex(entry->rewards));
    }
    return draw;
  };
  using Answer = std::shared_ptr<IntegralShopResult>;
  // An answer without ids is not accepted. A failure raises the same event as a success, but with
  // an empty Draw, so listeners waiting for the end of a draw must cope with one that has no ids.
  return App::Claim<Answer>(
      this,
      {.id = "points lottery",
       .request = [times] { return App::GetMetagameHandlerClient().GetIntegralShopLottery(times); },
       .accepts = [](const Answer& result) { return !result->ids.empty(); },
       .pay =
           [this, times, shop, drawOf](const Answer& result) {
             CurrentLucky = result->luckTimes;
             Book(drawOf(*result), times, shop->lottery.tokenCost);
           },
       .reveal = [this, drawOf](
                     const Answer& result) { IntegralShopFinishLottery.Raise(drawOf(*result)); },
       .failed = [this] { IntegralShopFinishLottery.Raise(Draw()); }});
}

// Books the whole draw locally: 10 draws at 20 points take 200. An id that is already drawn is not
// added to the history again, which keeps the count of what is left correct.
void IntegralShopManager::Book(const Draw& draw, int times, int cost) {
  SpendPoints(times * cost);
  for (const int id : draw.ids) {
    if (!IsDrawn(id)) HistoryRewards.push_back(id);
  }
  App::UserProfile().ApplyEmailAnnex(draw.rewards, draw.chestRewards, false, false,
                                     "IntegralLottery");
  Analytics::LuckyDrawIntegralWarNumberThinkingLogEvent(cost);
  Analytics::PointsSweepstakeThinkingLogEvent(times, draw.ids, times * cost);
  RefreshMission(MissionType::lottery, 1);
}

void IntegralShopManager::IntegralShopResetTimes() {
  if (!Lottery()) return;
  using Answer = std::shared_ptr<IntegralShopRestResult>;
  // The price is read before the request, so new metadata arriving before the answer does not
  // change what is deducted. Clearing the history is what makes the pool count as full again.
  const int price = Lottery()->resetPoolHardCost;
  App::Claim<Answer>(
      this, {.id = "points lottery refill",
             .request = [] { return App::GetMetagameHandlerClient().GetIntegralShopRestTimes(); },
             .pay =
                 [this, price](const Answer&) {
                   User::LocalProfile& player = App::UserProfile();
                   player.SetHardCurrency(player.HardCurrency() - price);
                   HistoryRewards.clear();
                   Analytics::ResetLuckyDrawIntegralWarNumberThinkingLogEvent(price);
                 },
             .reveal = [this](const Answer&) { IntegralShopResetPool.Raise(); }});
}
