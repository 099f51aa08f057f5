#pragma once

#include "garage/tech_tree/tech_tree_cell.h"
#include "ui/kit/pointers.h"

// The place of one node in a panel. It makes the cell that is shown there.
class TechTreePanelNode final : public ui::Widget {
 public:
  // An id that the tank's tree does not have is an error.
  TechTreeCell& Setup(const std::shared_ptr<TankItem>& tank, const TechTreeNode*& node);
  // For a panel that is not laid out by hand.
  void Prepare(const TechTreeNode& node, const Ref<TechTreeCell>& cellTemplate,
               const Ref<ui::TreeConnector>& way, bool countsSegment);

  const Ref<TechTreeCell>& Cell() const { return _cellInstance; }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;

  Ref<TechTreeCell> _cellInstance;

  UniqueId _nodeId;
  Optional<TechTreeCell> _cellTemplate;
  Optional<ui::TreeConnector> _way;
  std::vector<Ref<Image>> _parentLines, _progressLines;
  bool _upConnector = false, _downConnector = false, _leftConnector = false,
       _rightConnector = false;
  float _prepositionNode = -1;
  Ref<SceneObject> _segmentBar;
  Optional<Text> _progressText, _progressTimeText, _tankText;
  Optional<Button> _lockButton;
  FIELDS(_nodeId, _cellTemplate, _way, _parentLines, _progressLines, _upConnector, _downConnector,
         _leftConnector, _rightConnector, _prepositionNode, _segmentBar, _progressText,
         _progressTimeText, _tankText, _lockButton)
};

// The tree of one tank. A definition may name a panel that was laid out by hand; any other tank
// gets its own from `Generate`, with a column for each depth and a row for each branch.
class TechTreePanel final : public ui::Widget {
 public:
  // Spreads the tree over the room, within limits, and puts it into the middle. A tree that needs
  // more makes the panel larger than the room.
  void Generate(const Def<TankData>& tank, Vector2 room);
  // Fails for another tank than the panel's.
  void Setup(std::shared_ptr<TankItem> tank);
  const std::shared_ptr<TankItem>& Tank() const { return _tank; }
  void ShowLockSkillTip();

 private:
  // Places the node and all below it from this row on. Returns the first free row.
  float Place(const TechTreeNode& node, float row, const Ref<RectTransform>& parent, float& middle);

  std::shared_ptr<TankItem> _tank;
  Vector2 _root{0}, _step{0};  // The centre of the first node, and the way to the next.

  Def<TankData> _tankData;
  LocalizationKey _unOpenSkillKey = "techTree.skillLocked";
  // Between the centres of two nodes.
  Vector2 _minStep{144, 132}, _maxStep{190, 176};
  // Around the centres of the outermost nodes: left and top, right and bottom. The lock of a skill
  // stands on its right.
  Vector2 _before{60, 60}, _after{128, 88};
  Template<ui::TreeConnector> _connector;
  Template<TechTreePanelNode> _node;
  Template<TechTreeCell> _cell;
  Template<TechTreeBigCell> _bigCell;
  FIELDS(_tankData, _unOpenSkillKey, _minStep, _maxStep, _before, _after, _connector, _node, _cell,
         _bigCell)
};
