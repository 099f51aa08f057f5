// The nodes of a tech tree, as the page of the tree draws them.
//
// If its own node is blocked, a cell shows the state of its frontier: the nearest node above that
// is not blocked. A cell may also have a segment: the nodes from a certain depth down to its own,
// whose progress it shows.
#pragma once

#include <memory>

#include "data/fwd.h"
#include "garage/tech_tree/tech_tree_utils.h"
#include "ui/widget.h"

namespace ui {
class TreeConnector;
}

class TechTreeCell : public ui::Widget {
 public:
  using NodeState = TechTreeUtils::NodeState;
  using enum TechTreeUtils::NodeState;

  // What the panel has laid out beside the cell. Any part may be missing.
  struct Surroundings {
    // The line from the node above. It is lit when that node has been bought.
    Ref<ui::TreeConnector> way;
    // Filled by the share of the segment that is researched.
    std::vector<Ref<Image>> parentLines;
    // The lines for a running research, for a node that can be researched next, for the whole way,
    // and for its end.
    std::vector<Ref<Image>> progressLines;
    // The depth at which the segment begins; below 0 if the cell has no segment.
    int prepositionNode = -1;
    Ref<Text> progressText, progressTimeText, tankText;
    // Tells why a skill is still blocked. Hidden for all other nodes.
    Ref<Button> lock;
  };

  Event<TechTreeCell&> Delegate;  // The cell was tapped.
  Event<> RefreshCell;            // Its node or the one above has been bought.

  virtual void Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& node,
                     Surroundings surroundings);
  void Refresh() { UpdateState(); }
  void SetSelected(bool selected);
  void SetHighlighted(bool highlighted);
  void Flash();
  void SetConnectors(bool up, bool down, bool left, bool right);
  void SetUpTechTreeTutorial(bool shown);

  bool Selected() const { return _selected; }
  const TechTreeNode* TechNode() const { return _techNode; }
  NodeState CurrentState() const { return _currentState; }
  // The state that is shown, which is the frontier's.
  NodeState CurrentStateNodeTemp() const { return _shownState; }
  auto& ParentLines(this auto& self) { return self._around.parentLines; }
  auto& ProgressLines(this auto& self) { return self._around.progressLines; }

 protected:
  virtual void UpdateState();
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;

  Color Colored(NodeState state, bool doneAllNode) const;

  std::shared_ptr<TankItem> _tank;
  const TechTreeNode *_techNode = nullptr, *_frontier = nullptr;
  NodeState _currentState = NodeState::Blocked, _shownState = NodeState::Blocked;
  bool _highlighted = false, _selected = false;

  Ref<SceneObject> _doneEffectGo;

 private:
  // The nodes of the segment: all, the researched ones, and those up to the frontier.
  struct Segment {
    int total = 0, researched = 0, open = 0;
    float Share(int count) const { return total > 0 ? static_cast<float>(count) / total : 0; }
  };

  void OnFrame() override;
  void OnNodeUpgraded(const TechTreeNode& node);
  bool IsAhead() const { return _frontier != _techNode; }
  Segment CountSegment() const;
  Color SegmentColor() const;
  void ShowSegment(const Segment& segment);
  Image* ProgressLine(size_t index) const;
  Routine Sweep(Ref<Image> bar);
  Routine Blink(Ref<Image> bar);

  Surroundings _around;
  RoutineHandle _sweep, _blink;

  Ref<Image> _face, _thumbnail, _border;
  Ref<Image> _upConnector, _downConnector, _leftConnector, _rightConnector;
  Ref<SceneObject> _blockedPanel, _progressPanel, _claimPanel, _selectedPanel, _alertObj,
      _canUpgradeObj, _flashFeedback;
  Optional<SceneObject> _TechTreeCellTutorial;
  Optional<Text> _progressText;
  FIELDS(_face, _thumbnail, _border, _upConnector, _downConnector, _leftConnector, _rightConnector,
         _blockedPanel, _progressPanel, _claimPanel, _selectedPanel, _alertObj, _canUpgradeObj,
         _doneEffectGo, _flashFeedback, _TechTreeCellTutorial, _progressText)
};

// The larger cell of a skill.
class TechTreeBigCell final : public TechTreeCell {
 public:
  void Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& node,
             Surroundings surroundings) override;

 private:
  void UpdateState() override;
  Routine Fill();
  void CelebrateDone();

  NodeState _lastState = NodeState::Blocked;  // At the end of the last `Fill`.
  float _fillSpeed = 0;
  RoutineHandle _filling;

  Ref<Text> _title, _techProgressText;
  Ref<Image> _skillImg, _ProgressFilled;
  Ref<SceneObject> _equippedBgHightLight, _equipPanel, _equippedPanel, _TechPointProgressPanel;
  std::vector<Ref<Image>> _glowImages;
  std::vector<Ref<SceneObject>> _availableBorders, _unavailableBorders;
  void Defaults() override;
  FIELDS_AND(TechTreeCell, _title, _techProgressText, _skillImg, _ProgressFilled,
             _equippedBgHightLight, _equipPanel, _equippedPanel, _TechPointProgressPanel,
             _glowImages, _availableBorders, _unavailableBorders)
};
