/*
 * Searches a tree of questions from its root. At each node `prune` can close the branch, then
 * `suggest` is tried, then the children in the order they were added. The first hit ends the
 * search and runs `notify` on the path from the root down to that node.
 */
#include "garage/advisors/advise_graph.h"

#include "data/tanks/tank_upgrades.h"
#include "engine/base/enum_names.h"

namespace {

bool HoldsSomething(const Advice& advice) {
  if (std::holds_alternative<std::monostate>(advice)) return false;
  if (const auto* tank = std::get_if<Def<TankData>>(&advice)) return *tank != nullptr;
  if (const auto* custom = std::get_if<Def<TankCustomsData>>(&advice)) return *custom != nullptr;
  const auto* upgrade = std::get_if<std::shared_ptr<BuyablePartUpgrade>>(&advice);
  // A list of tanks passes even when it is empty; an upgrade must not be null.
  return !upgrade || *upgrade;
}

bool AdviseFrom(const AdviseGraphNode& node, AdviseWrapper& wrapper) {
  if (node.Prune()) return false;
  if (node.GetSuggestion(wrapper)) {
    node.NotifySuggetion();
    return true;
  }
  return std::ranges::any_of(node.Edges,
                             [&](const auto& child) { return AdviseFrom(*child, wrapper); });
}

void ListNodes(const AdviseGraphNode& node, int& number, std::string& text) {
  text += fmt::format(",\nNodeNumber {} {}", ++number, node.ToString());
  for (const auto& child : node.Edges) ListNodes(*child, number, text);
}

}  // namespace

// Returns the new child, so chained calls go one level deeper each time. The reference stays valid
// while `Edges` grows, because the node itself lives on the heap.
AdviseGraphNode& AdviseGraphNode::Add(AdviseType type, Rules rules) {
  return *Edges.emplace_back(std::make_unique<AdviseGraphNode>(this, type, std::move(rules)));
}

bool AdviseGraphNode::GetSuggestion(AdviseWrapper& wrapper) const {
  wrapper = {};
  if (!_rules.suggest) return false;
  Advice advice = _rules.suggest();
  if (!HoldsSomething(advice)) return false;
  wrapper = {Type, std::move(advice)};
  return true;
}

void AdviseGraphNode::NotifySuggetion() const {
  if (Parent) Parent->NotifySuggetion();
  if (_rules.notify) _rules.notify();
}

std::string AdviseGraphNode::ToString() const {
  return fmt::format("[AdviseGraphNode] {}, {}", EnumName(Type), Edges.size());
}

bool AdviseGraph::Advise(AdviseWrapper& wrapper) const {
  if (AdviseFrom(Root, wrapper)) return true;
  // A pruned root never reaches `GetSuggestion`, so the caller's old content has to be cleared
  // here.
  wrapper = {};
  return false;
}

std::string AdviseGraph::ToString() const {
  std::string nodes;
  // The number is raised before it is printed, so the root appears as number 2.
  int number = 1;
  ListNodes(Root, number, nodes);
  return "[AdviseGraph] " + nodes;
}
