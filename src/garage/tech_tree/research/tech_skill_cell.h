#pragma once

#include <memory>

#include "data/fwd.h"
#include "garage/tech_tree/tech_tree_utils.h"
#include "ui/widget.h"

// One skill of a tank in a flat list: how far its research is, and whether the tank uses it. Like
// the tree's cells, it shows what can be done on the way to a skill that is still blocked.
class TechTreeCellNew final : public ui::Widget {
 public:
  using NodeState = TechTreeUtils::NodeState;
  using enum TechTreeUtils::NodeState;

  Event<const TechTreeNode&> SelectEvents;  // The cell was tapped.

  // With `isBountyWar` the player need not own the tank.
  void Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& node, bool isBountyWar);
  // Shows only the skill's name and picture.
  void GetNewTankSetUp(const TechTreeNode& node);
  // Marks the cell if it is this node's, and fills the `TankTechWindow` with it.
  void Select(const TechTreeNode& node);
  void OpenSkillTree();
  // Only fills the `TankTechWindow`.
  void Init();

  const std::shared_ptr<TankItem>& Tank() const { return _tank; }
  const TechTreeNode* TechNode() const { return _techNode; }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override { Unfollow(); }
  void Unfollow();
  void Refresh();
  void OnNodeStateChanged(const TechTreeNode& node);
  NodeState StateOf(const TechTreeNode& node) const;

  std::shared_ptr<TankItem> _tank;
  const TechTreeNode *_techNode = nullptr, *_node = nullptr;
  NodeState _currentState = Blocked, _shownState = Blocked;
  OrderPtr _currentOrder;
  bool _isBountyWar = false, select = false;

  Ref<Image> _icon, _lockProgress, _custdownProgrees;
  Ref<Text> _skillName, _custdownTimeText;
  Ref<SceneObject> _equippedObj, _lockedObj, _lockProgressContent, _availableObj,
      _canDevelopmentObj, _progreesPanelObj, selectGo;
  Ref<Button> _openSkillTreeButton;
  Color _iconNormalColor, _iconBlockedColor{0.55f, 0.6f, 0.65f, 1};
  Vector3 selectVector{1.05f, 1.05f, 1};
  FIELDS(_icon, _lockProgress, _custdownProgrees, _skillName, _custdownTimeText, _equippedObj,
         _lockedObj, _lockProgressContent, _availableObj, _canDevelopmentObj, _progreesPanelObj,
         selectGo, _openSkillTreeButton, _iconNormalColor, _iconBlockedColor, selectVector)
};
