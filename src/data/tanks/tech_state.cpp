/*
 * Tracks which nodes of a tech tree one tank has bought and which skill node it uses. `Upgrade`
 * buys a node when its parent is bought and raises an event, while the inject method for a single
 * id adds it directly. The skill node is chosen from the bought ones.
 */
#include "data/tanks/tech_state.h"

#include <fmt/ranges.h>

bool TankTechState::IsUpgraded(const Node& node) const {
  // Compares addresses, so the node must be the tree's own object; a copy with the same id does
  // not count.
  return std::ranges::find(_upgradedNodes, &node) != _upgradedNodes.end();
}

// Climbs until it meets a bought node: from depth 3 with only the node at depth 1 bought, the
// result is 1.
int TankTechState::UpgradeDepth(const Node& node) const {
  if (IsUpgraded(node)) return node.Depth();
  return node.Parent() ? UpgradeDepth(*node.Parent()) : -1;
}

std::vector<const TechTreeNode*> TankTechState::UpgradableNodes() const {
  std::vector<const Node*> nodes = _techTree->AllNodes().Items();
  std::erase_if(nodes, [this](const Node* node) { return !CanUpgrade(*node); });
  return nodes;
}

std::vector<const TechTreeNode*> TankTechState::MissingNodes() const {
  std::vector<const Node*> nodes = _techTree->AllNodes().Items();
  std::erase_if(nodes, [this](const Node* node) { return IsUpgraded(*node); });
  return nodes;
}

bool TankTechState::Upgrade(const Node& node) {
  // Both tests are needed, since `CanUpgrade` stays true for a bought node, which would otherwise
  // be listed twice.
  if (!CanUpgrade(node) || IsUpgraded(node)) return false;
  _upgradedNodes.push_back(&node);
  NodeStateChanged.Raise(node);
  return true;
}

void TankTechState::InjectAllNodeUpgraded() {
  // One pass is enough because parents come first: buying each one opens the way to its children.
  for (const Node* node : _techTree->AllNodes()) Upgrade(*node);
}

void TankTechState::SetTechSkillNode(const Node* node) {
  // Null passes the tests below and clears the choice.
  if (node == _techSkillNode) return;
  if (node && !Contains(*node)) throw InvalidOperationError("Node not in tank tree");
  if (node && !IsUpgraded(*node)) throw InvalidOperationError("Node not upgraded");
  if (node && !node->Skill()) throw InvalidOperationError("Node must contain a skill");
  _techSkillNode = node;
  TechSkillNodeChanged.Raise();
}

void TankTechState::InjectNodeUpgraded(UniqueId id) {
  const Node* node = _techTree->AllNodes().Get(id);
  // The parent is not tested, so ids may arrive in any order; a repeated id is added once.
  if (node && !IsUpgraded(*node)) _upgradedNodes.push_back(node);
}

std::string TankTechState::ToString() const {
  std::vector<std::string> names;
  for (const Node* node : _upgradedNodes) names.push_back(node->Name());
  return fmt::format("State [UpgradedNodes=[{}], TechSkill={}]", fmt::join(names, ","),
                     TechSkill().ToString());
}
