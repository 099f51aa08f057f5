/*
 * Works out the state of tech tree nodes and what follows from it: colours, reminders and the
 * stored infos per tank. No state is kept for a node; GetState derives it on each call from the
 * inventory, the tank's tree and the profile's orders. The questions about a whole tank run the
 * question for one node over all its nodes. InitNodeInfos has to run before UpdateNodeInfo, which
 * skips tanks that have no entry.
 */
#include "garage/tech_tree/tech_tree_utils.h"

#include "app/session.h"
#include "commerce/store/store.h"
#include "core/server_clock.h"
#include "data/catalogue.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/base/ordered_map.h"
#include "engine/fields/mapping.h"
#include "engine/json/json.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace TechTreeUtils {
namespace {

constexpr double kReminderHoursBeforeMidnight = 8;

struct NodeInfos {
  OrderedMap<UniqueId, TankTechNodeInfo> all;
};

constexpr Color kDone = CanProgresss, kEquipped = Color::Rgb(0x61D374);
constexpr Color kDoneAll = Color::Rgb(0x2F773B), kOpen = Color::Rgb(0x535353),
                kOpenHighlighted = Color::Rgb(0x8C8C8C);

// Returns the first order that holds a fitting research, or null. The cast passes over claimables
// of other kinds.
OrderPtr FindResearch(const std::function<bool(const BuyableTechTreeUpgrade&)>& fits) {
  for (const OrderPtr& order : App::UserProfile().Orders()) {
    for (const auto& claimable : order->Buyable()->Claimables()) {
      const auto* upgrade = dynamic_cast<const BuyableTechTreeUpgrade*>(claimable.get());
      if (upgrade && fits(*upgrade)) return order;
    }
  }
  return nullptr;
}

// The caller picks the colours for equipped and open nodes, which is how the normal and the
// highlighted look differ. The three states of researched or running nodes share kDone in both.
Color ColorOf(NodeState state, Color equipped, Color open) {
  switch (state) {
    case NodeState::Equipped:
      return equipped;
    case NodeState::Blocked:
    case NodeState::Available:
      return open;
    case NodeState::Done:
    case NodeState::ReadyToClaim:
    case NodeState::InProgress:
      return kDone;
  }
  throw ArgumentError("Unknown TechTreeCell State");
}

using NodeQuestion = bool (*)(const TankPtr&, const TechTreeNode&, bool);

bool AnyNode(const TankPtr& tank, bool limitTime, NodeQuestion holds) {
  // A null tank answers no to every question.
  return tank && std::ranges::any_of(tank->TechTreeInfo().AllNodes(), [&](const auto* node) {
           return holds(tank, *node, limitTime);
         });
}

}  // namespace

NodeState GetState(const TankPtr& tank, const TechTreeNode& node) {
  // In a tank the player does not own, every node counts as blocked, whatever its tree says.
  if (!App::UserProfile().Inventory().Contains(tank)) return NodeState::Blocked;
  return GetBountyWarTankState(tank, node);
}

// Leaves out the check for ownership, so it also works for a tank outside the inventory. The tank
// must not be null.
NodeState GetBountyWarTankState(const TankPtr& tank, const TechTreeNode& node) {
  const TankTechState& tree = tank->TechTreeState();
  // The order of the checks matters: a finished node is settled first, then one that cannot be
  // upgraded yet. Only a node that is open is looked up among the orders, where a delivered order
  // waits for its claim and any other is still running.
  if (tree.IsUpgraded(node))
    return tree.TechSkillNode() == &node ? NodeState::Equipped : NodeState::Done;
  if (!tree.CanUpgrade(node)) return NodeState::Blocked;
  const OrderPtr order = GetOrder(node);
  if (!order) return NodeState::Available;
  return order->State() == OrderState::Delivered ? NodeState::ReadyToClaim : NodeState::InProgress;
}

OrderPtr GetOrder(const TechTreeNode& node) {
  // Nodes are compared by address, so a copy of a node would find no order.
  return FindResearch([&](const auto& upgrade) { return &upgrade.Node() == &node; });
}

OrderPtr GetCurrentOrderForTank(const TankPtr& tank) {
  return FindResearch([&](const auto& upgrade) { return upgrade.Tank() == tank; });
}

bool CanBuy(const TankPtr& tank, const TechTreeNode& node) {
  return static_cast<bool>(App::Store().CanBuy(*tank->GetBuyableTechTreeUpgrade(node)));
}

// Walks up from the node to the first one that is not blocked, which may be the node itself. If
// the states from the root are Done, Available, Blocked, Blocked, the last node yields the second.
// The result is null when the whole way is blocked, as in a tank that is not owned.
const TechTreeNode* Frontier(const TankPtr& tank, const TechTreeNode& node) {
  const TechTreeNode* open = &node;
  while (open && GetState(tank, *open) == NodeState::Blocked) open = open->Parent();
  return open;
}

bool TechReminderViaUpgrades(const TankPtr& tank, const TechTreeNode& node, bool limitTime) {
  return TechTreeCanClaim(tank, node, limitTime) || TechTreeCanUpgrades(tank, node, limitTime);
}

bool TechTreeCanUpgrades(const TankPtr& tank, const TechTreeNode& node, bool) {
  // An available node alone is not enough; the store must also accept the purchase now.
  return tank && GetState(tank, node) == NodeState::Available && CanBuy(tank, node);
}

bool TechTreeCanClaim(const TankPtr& tank, const TechTreeNode& node, bool) {
  return tank && GetState(tank, node) == NodeState::ReadyToClaim;
}

bool TechTreeInProgress(const TankPtr& tank, const TechTreeNode& node, bool) {
  return tank && GetState(tank, node) == NodeState::InProgress;
}

bool TechReminderViaUpgrades(const TankPtr& tank, bool limitTime) {
  // The parameter type NodeQuestion selects the overload for a single node, so this does not call
  // itself.
  return AnyNode(tank, limitTime, &TechReminderViaUpgrades);
}
bool TechTreeCanUpgrades(const TankPtr& tank, bool limitTime) {
  return AnyNode(tank, limitTime, &TechTreeCanUpgrades);
}
bool TechTreeCanClaim(const TankPtr& tank, bool limitTime) {
  return AnyNode(tank, limitTime, &TechTreeCanClaim);
}
bool TechTreeInProgress(const TankPtr& tank, bool limitTime) {
  return AnyNode(tank, limitTime, &TechTreeInProgress);
}

Color GetStateColor(NodeState state, bool doneAllNode) {
  // A finished way overrides the state, so the state does not matter when doneAllNode is set.
  return doneAllNode ? kDoneAll : ColorOf(state, kEquipped, kOpen);
}

Color GetHighlightedStateColor(NodeState state, bool doneAllNode) {
  // A finished way takes the brighter colour that otherwise marks an equipped node.
  return doneAllNode ? kEquipped : ColorOf(state, kEquipped, kOpenHighlighted);
}

Color GetCurrencyLabelColor(bool enoughCurrency) {
  return enoughCurrency ? Color::White() : Color::Rgb(0xF35750);
}

void InitNodeInfos() {
  auto& infos = Service<NodeInfos>().all;
  // Drops the old entries first, so that a second call leaves nothing from the last one.
  infos = {};
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    const std::string text = Service<Settings>().GetString(tank->UniqueId().ToString());
    // The entry is made even if nothing readable is stored, since UpdateNodeInfo only changes
    // entries that exist.
    TankTechNodeInfo& info = infos[tank->UniqueId()];
    // A damaged entry counts as a missing one, since it must not keep the player out.
    if (const auto json = Json::Parse(text)) Reading().Read(info, *json);
  }
}

void UpdateNodeInfo(const TankPtr& tank, bool resetTime) {
  if (!tank) return;
  auto& infos = Service<NodeInfos>().all;
  const auto found = infos.find(tank->UniqueId());
  if (found == infos.end()) return;
  TankTechNodeInfo& info = found->second;
  info.AvailableCount = static_cast<int>(std::ranges::count_if(
      tank->TechTreeInfo().AllNodes(),
      [&](const auto* node) { return GetState(tank, *node) == NodeState::Blocked; }));
  // Midnight at the end of the server's current day, less 8 hours: on 10 May this gives 10 May,
  // 16:00.
  const DateTime next =
      ServerClock::Now().Date().AddDays(1).AddHours(-kReminderHoursBeforeMidnight);
  // Dividing turns the ticks into whole seconds since the Unix epoch. A reset stores 0 instead.
  info.NextShowTicks =
      resetTime ? 0 : (next - DateTime::UnixEpoch()).Ticks() / TimeSpan::kTicksPerSecond;
  // Saved under the same key that InitNodeInfos reads, so the info lasts beyond this run.
  Service<Settings>().SetString(tank->UniqueId().ToString(), WriteJson(info).ToString());
}

}  // namespace TechTreeUtils
