/*
 * Queues the chest rewards that the server pushes, oldest first, until a purchase presents them.
 * Each delivery is paid into the profile the moment it arrives, so losing one from the queue costs
 * the player only its presentation. A purchase announces the front delivery, then shows it and
 * takes it off; one that nobody claims is dropped after thirty seconds. The overloads that take a
 * pack resolve its chest and pass on to those that take the chest directly.
 */
#include "garage/chests/opening/chest_delivered_by_push_controller.h"

#include "app/managers.h"
#include "app/push_events.h"
#include "app/session.h"
#include "core/analytics/events/commerce/chests.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/tokens/token_data.h"
#include "garage/chests/chest_contents.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "profile/local_profile.h"
#include "ui/screens/keys.h"

LIVES_WITH_GARAGE(ChestDeliveredByPushController);

void ChestDeliveredByPushController::OnCreated() {
  App::HandleChestDeliveredByPush().Bind(this, &ChestDeliveredByPushController::OnDelivered);
}

void ChestDeliveredByPushController::OnDelivered(
    const HandlerResponses::ChestDeliveredByPush& push) {
  App::UserProfile().Reward(push.chestRewards);
  // A delivery that was announced without being shown would hide the new one from its purchase.
  std::erase_if(_deliveries, [](const Delivery& old) { return old.handled; });
  _deliveries.push_back({push, Time::Real()});
}

void ChestDeliveredByPushController::OnFrame() {
  constexpr double kKeptSeconds = 30;
  // Deliveries are stored in order of arrival, so testing the front is enough. One that came at
  // 100 is due from 130 on.
  if (!_deliveries.empty() && Time::Real() >= _deliveries.front().arrival + kKeptSeconds)
    _deliveries.pop_front();
}

const HandlerResponses::ChestDeliveredByPush* ChestDeliveredByPushController::CurrentChest() const {
  return _deliveries.empty() ? nullptr : &_deliveries.front();
}

std::optional<HandlerResponses::ChestRewards> ChestDeliveredByPushController::Take(UniqueId chest) {
  const auto found = std::ranges::find(
      _deliveries, chest, [](const Delivery& delivery) { return delivery.chestRewards.chestId; });
  if (found == _deliveries.end()) return std::nullopt;
  const ChestRewards rewards = found->chestRewards;
  _deliveries.erase(found);
  return rewards;
}

void ChestDeliveredByPushController::HandleChestReward(const Def<PackItemData>& pack,
                                                       int techPoint) {
  const Def<ChestData> chest = ChestOfPack(pack);
  if (_deliveries.empty() || !chest) return;
  Delivery& delivery = _deliveries.front();
  if (techPoint > 0) delivery.chestRewards.techTreePoints = techPoint;
  // `handled` lets the chest be booked and reported once per delivery, so a second call before the
  // animation can change no more than the points.
  if (!std::exchange(delivery.handled, true)) HandleChestReward(chest, delivery.chestRewards);
}

void ChestDeliveredByPushController::HandleChestReward(const Def<ChestData>& boughtChest,
                                                       const ChestRewards& chestRewards) {
  App::UserProfile().ChestOpenedHandler(boughtChest, chestRewards);
  Analytics::OpenChest(boughtChest, 0, chestRewards);
}

void ChestDeliveredByPushController::StartChestOpeningAnimation(const Def<PackItemData>& pack,
                                                                int techPoint, bool skillAll) {
  const Def<ChestData> chest = ChestOfPack(pack);
  if (_deliveries.empty() || !chest) return;
  // `ShowRewards` takes its argument by value, so the overload called below can pop this record
  // without leaving the view a dangling reference.
  const ChestRewards& rewards = _deliveries.front().chestRewards;
  ui::Get<ChestOpeningView>()->ShowRewards(rewards, std::max(techPoint, 0));
  StartChestOpeningAnimation(chest, skillAll);
}

void ChestDeliveredByPushController::StartChestOpeningAnimation(const Def<ChestData>& chestData,
                                                                bool skillAll) {
  ui::Get<ChestOpeningView>()->ShowChestView(chestData, true, skillAll);
  if (!_deliveries.empty()) _deliveries.pop_front();
}

void ChestDeliveredByPushController::BuyThreeFreeOneOpenChest(
    const Def<PackItemData>& pack, const std::vector<HandlerResponses::ItemAmount>& tokens) {
  if (_deliveries.empty() || _deliveries.front().handled || !ChestOfPack(pack)) return;
  // The pushed rewards were paid on arrival, so `added` carries only the offer's tokens. With 10
  // of a token held and 5 offered, the delivery then lists 15 while the profile receives 5 more.
  // An unknown token is neither paid nor listed.
  std::vector<TokenItemReward>& held = _deliveries.front().chestRewards.tokens;
  ChestRewards added;
  for (const auto& [id, amount] : tokens) {
    const Def<TokenData> token = Catalogue::Current().tankTokenDatas.Get(id);
    if (!token) continue;
    added.tokens.push_back({token, amount});
    const auto same = std::ranges::find(held, token, &TokenItemReward::tankTokenData);
    if (same == held.end())
      held.push_back({token, amount});
    else
      same->amount += amount;
  }
  App::UserProfile().Reward(added);
  HandleChestReward(pack, 0);
}
