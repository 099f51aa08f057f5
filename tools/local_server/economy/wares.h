#pragma once

#include "local_server/economy/ledger.h"
#include "local_server/world/hooks.h"

class TechTreeNode;

namespace LocalServer {

// A part of a tank has reached its next step.
using OnPartUpgraded = Hook<struct PartUpgradedTag, Ledger&>;
// A commander has gained a level or a star.
using OnCommanderTrained = Hook<struct CommanderTrainedTag, Ledger&>;

// Something that the store sells, as one player can have it now.
struct Ware {
  BuyableInfo price;
  std::function<void()> deliver;
  // The tank whose tech points can pay for it.
  HandlerResponses::UserTank* tank = nullptr;
  bool repeatable = false;  // Whether several orders for it may run at once.
  bool hastenedByVip = true;
  bool freeToFinish = false;
  // The tank or commander that a step belongs to. Discounts name that, and not the step.
  UniqueId owner;
};

// Finds a ware by the "type" of a purchase. Refuses a ware that is unknown, that the player owns
// already, or that is not the next step.
Ware FindWare(Ledger& ledger, std::string_view type, UniqueId id);

struct OwnedNode {
  HandlerResponses::UserTank& tank;
  const TechTreeNode& node;
};
// Refuses a node that is in the tree of none of the player's tanks.
OwnedNode FindNode(const Ledger& ledger, UniqueId id);
bool HasResearched(const HandlerResponses::UserTank& tank, UniqueId node);

// Whether any part of the player's tanks has a step left.
bool HasPartToUpgrade(const Ledger& ledger);

// None unless it is a decal, pattern, drone or trail.
Def<TimedGearData> FindGear(UniqueId id);

}  // namespace LocalServer
