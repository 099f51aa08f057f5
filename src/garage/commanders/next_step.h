// What a player can do next with a commander. The list, the details, the badges and the sorting all
// ask this one function.
#pragma once

#include <memory>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "data/store/order.h"
#include "metagame/records/user/commanders.h"

class BuyableCommanderUpgrade;

// `CommanderManager::CommanderCardState`. List items alone use `ExperienceActivated` and `NotOPen`.
enum class CommanderCardState {
  CanActivation,
  CanClaim,
  CanUpStar,
  CanUpLevel,
  ExperienceActivated,
  MaxStar,
  Activated,
  NotActive,
  NotOPen,
  PendingDelivery
};

struct NextCommanderStep {
  enum Kind { Activate, Level, Star, Complete };

  // The state that the commander's card shows. It ignores whether the commanders are locked as a
  // whole.
  CommanderCardState CardState() const;
  bool IsOrdered(OrderState state) const { return order && order->State() == state; }

  Kind kind = Activate;
  std::shared_ptr<BuyableCommanderUpgrade> buyable;  // Null when there is nothing left to buy.
  OrderPtr order;                                    // The running order for this step, or null.
  bool affordable = false;
};

// For the current player. `owned` is null for a commander that he does not own; a trial does not
// count.
NextCommanderStep NextStep(const Def<CommanderData>& commander,
                           const HandlerResponses::Metagame::CommanderRoleResult* owned);

// Whether the medals, or the own and common fragments together, pay for this step.
bool CanAfford(const BuyableCommanderUpgrade& step);
