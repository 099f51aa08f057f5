/*
 * Answers two questions about commander upgrades: which of the current player's orders leads to a
 * given step, and which fragment type belongs to a token id.
 */
#include "profile/commander_utils.h"

#include "data/catalogue.h"
#include "data/store/order_collection.h"
#include "data/tokens/commander_item.h"
#include "profile/local_profile.h"

namespace Utils {

OrderPtr GetOrder(const CommanderStep& step) {
  const auto& player = User::LocalProfile::Current();
  if (!player) return nullptr;
  // Steps are matched by address, so pass the object that the upgrade itself refers to; a copy
  // with equal values finds no order.
  const auto reachesStep = [&](const std::shared_ptr<IClaimable>& claimable) {
    const auto* upgrade = dynamic_cast<const BuyableCommanderUpgrade*>(claimable.get());
    return upgrade && &upgrade->Step() == &step;
  };
  for (const OrderPtr& order : player->Orders()) {
    if (std::ranges::any_of(order->Buyable()->Claimables(), reachesStep)) return order;
  }
  return nullptr;
}

FragmentType GetCommanderFragmentType(UniqueId id) {
  const auto fragment = Catalogue::Current().tankTokenDatas.Get(id).As<CommanderFragmentData>();
  return fragment ? fragment->RoleFragmentType() : FragmentType::Null;
}

}  // namespace Utils
