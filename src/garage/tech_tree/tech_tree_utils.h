// What the screens ask about the nodes of a tank's tech tree. Nothing is cached: each answer comes
// from the profile as it is now.
#pragma once

#include <memory>

#include "data/fwd.h"
#include "data/store/order.h"
#include "engine/math/color.h"

class TechTreeNode;

namespace TechTreeUtils {

enum class NodeState {
  Done,          // Bought, but not the skill that the tank uses.
  Equipped,      // The skill that the tank uses.
  ReadyToClaim,  // Its research is finished.
  Blocked,       // The tank is not owned, or the node above is missing.
  InProgress,
  Available
};

using TankPtr = std::shared_ptr<TankItem>;

NodeState GetState(const TankPtr& tank, const TechTreeNode& node);
// Like `GetState`, but the player need not own the tank.
NodeState GetBountyWarTankState(const TankPtr& tank, const TechTreeNode& node);

// The first returns the order for researching this node, the second the order for any node of this
// tank. Both return null if there is none.
OrderPtr GetOrder(const TechTreeNode& node);
OrderPtr GetCurrentOrderForTank(const TankPtr& tank);
// Whether the store would sell the node now. One tank researches one node at a time.
bool CanBuy(const TankPtr& tank, const TechTreeNode& node);
// The nearest node upwards that is not blocked, starting with this one; null if all are.
const TechTreeNode* Frontier(const TankPtr& tank, const TechTreeNode& node);

// Each asks about one node, or whether it holds for any node of the tank. `limitTime` has no
// effect. All are false without a tank.
//   TechReminderViaUpgrades: ready to claim, or affordable.
//   TechTreeCanUpgrades: affordable.
#define NODE_QUESTION(Name)                                                 \
  bool Name(const TankPtr& tank, const TechTreeNode& node, bool limitTime); \
  bool Name(const TankPtr& tank, bool limitTime = true);
NODE_QUESTION(TechReminderViaUpgrades)
NODE_QUESTION(TechTreeCanUpgrades)
NODE_QUESTION(TechTreeCanClaim)
NODE_QUESTION(TechTreeInProgress)
#undef NODE_QUESTION

// The colours of a node, plain and on the highlighted way to the selected one. `doneAllNode` tells
// that the node itself is bought.
Color GetStateColor(NodeState state, bool doneAllNode);
Color GetHighlightedStateColor(NodeState state, bool doneAllNode);
Color GetCurrencyLabelColor(bool enoughCurrency);
inline constexpr Color SecondProgresss{245 / 255.f, 74 / 255.f, 65 / 255.f};
inline constexpr Color CanProgresss{245 / 255.f, 191 / 255.f, 65 / 255.f};

// What the device remembers of a tank's reminder.
struct TankTechNodeInfo {
  int64_t NextShowTicks = 0;  // Seconds since 1970.
  int AvailableCount = 0;     // The blocked nodes, despite the name.
  FIELDS(NextShowTicks, AvailableCount)
};

// Loads the stored reminder of every tank.
void InitNodeInfos();
// Stores the tank's reminder. Without `resetTime`, no reminder is shown until the evening.
void UpdateNodeInfo(const TankPtr& tank, bool resetTime);

}  // namespace TechTreeUtils
