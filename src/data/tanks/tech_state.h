#pragma once

#include <vector>

#include "data/tanks/tech_tree.h"
#include "engine/world/event.h"

// `TankData::TechTree::State`: the nodes that one owned tank has bought, and the one whose skill it
// uses.
class TankTechState {
 public:
  using Node = TechTreeNode;

  explicit TankTechState(const TankTechTree& tree) : _techTree(&tree) {}

  bool Contains(const Node& node) const { return _techTree->AllNodes().Contains(node.UniqueId()); }
  bool IsUpgraded(const Node& node) const;
  bool MissingUpgrade(const Node& node) const { return !IsUpgraded(node); }
  // True for a root, and for a node whose parent has been bought, even if it is bought itself.
  bool CanUpgrade(const Node& node) const {
    return node.Parent() ? IsUpgraded(*node.Parent()) : Contains(node);
  }
  bool CanUpgrade() const { return !UpgradableNodes().empty(); }
  // The depth of the nearest bought node from this one upwards, or -1.
  int UpgradeDepth(const Node& node) const;
  std::vector<const Node*> UpgradableNodes() const;
  std::vector<const Node*> MissingNodes() const;

  // False when the way is not open, or the node is bought.
  bool Upgrade(const Node& node);
  void InjectAllNodeUpgraded();

  const Node* TechSkillNode() const { return _techSkillNode; }
  // Null, or a bought node of this tree that has a skill; any other is an error.
  void SetTechSkillNode(const Node* node);
  Def<SkillData> TechSkill() const { return _techSkillNode ? _techSkillNode->Skill() : nullptr; }

  // What the server says is taken without tests and events. An unknown id is ignored.
  void InjectNodeUpgraded(UniqueId id);
  void InjectTechSkillNode(UniqueId id) {
    _techSkillNode = _techTree->AllNodes().Get(id, _techSkillNode);
  }

  std::string ToString() const;

  Event<const Node&> NodeStateChanged;
  Event<> TechSkillNodeChanged;

 private:
  const TankTechTree* _techTree;
  std::vector<const Node*> _upgradedNodes;
  const Node* _techSkillNode = nullptr;
};
