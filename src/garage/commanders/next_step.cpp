/*
 * Finds the next purchase for a commander and the card state that follows from it. NextStep looks
 * for the upgrade, then adds its running order and whether the player can pay, using CanAfford.
 * CardState reads nothing but that result, so it needs a step that NextStep has filled.
 */
#include "garage/commanders/next_step.h"

#include "data/tokens/commander_item.h"
#include "data/tokens/token_kinds.h"
#include "profile/commander_utils.h"
#include "profile/local_profile.h"

namespace {

// Levels are always paid in the game's one kind of medal, whatever id their price names.
int MedalsHeld(const User::Inventory& inventory) {
  const auto medals = inventory.Items<CommanderMedalData::Item>();
  return medals.empty() ? 0 : inventory.GetAmount(*medals.front());
}

}  // namespace

bool CanAfford(const BuyableCommanderUpgrade& step) {
  const auto& player = User::LocalProfile::Current();
  const auto cost = step.BaseStoreInfo().TokenCost();
  if (!player || !cost) return false;
  if (dynamic_cast<const BuyableLevelUpgrade*>(&step))
    return MedalsHeld(player->Inventory()) >= cost->num;
  // If the price names the same token twice, it is counted once: 6 held must not pass for 12. The
  // sum below is made in 64 bits so that two large amounts can't overflow.
  const int common = cost->comId == cost->id ? 0 : player->GetTokenDataAmount(cost->comId);
  return int64_t{player->GetTokenDataAmount(cost->id)} + common >= cost->num;
}

NextCommanderStep NextStep(const Def<CommanderData>& commander,
                           const HandlerResponses::Metagame::CommanderRoleResult* owned) {
  using enum NextCommanderStep::Kind;
  NextCommanderStep next;
  const auto item = commander->CreateCommanderItem();
  if (owned) {
    item->SetResult(*owned);
    next.kind = Level;
    // Levels come before stars. At star 2, level 5 this asks for level 6 of star 2, and star 3 is
    // tried when there is no such level.
    next.buyable = item->GetBuyableLevelUpgrade(owned->star, owned->level + 1);
  }
  if (!next.buyable) {
    next.kind = owned ? Star : Activate;
    next.buyable = item->GetBuyableStarUpgrade(owned ? owned->star + 1 : 1);
  }
  if (!next.buyable) {
    if (owned) next.kind = Complete;
    return next;
  }
  next.order = Utils::GetOrder(next.buyable->Step());
  next.affordable = commander->Enable() && CanAfford(*next.buyable);
  return next;
}

CommanderCardState NextCommanderStep::CardState() const {
  using enum CommanderCardState;
  if (kind == Complete) return MaxStar;
  // A running order decides before the price does, since the step has already been ordered.
  if (order) {
    if (order->State() == OrderState::Delivered) return CanClaim;
    return order->State() == OrderState::PendingDelivery ? PendingDelivery : Activated;
  }
  if (kind == Activate) return affordable ? CanActivation : NotActive;
  if (!affordable) return Activated;
  return kind == Level ? CanUpLevel : CanUpStar;
}
