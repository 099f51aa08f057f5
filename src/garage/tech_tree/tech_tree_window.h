#pragma once

#include <memory>
#include <vector>

#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/base/ordered_map.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class BuyTechWindow;
class ControllerTechTreeMove;
class TankSkillPreviewList;
class TechTreeCell;
class TechTreeNode;
class TechTreePanel;
class TechTreeTopBar;

// The page of a tank's tech tree, between the list of all tanks and the panel that researches the
// chosen node. Bind a tank with `SetUp`, then show `Screens::TechTreeStore`.
class TechTreeWindow final : public GameScreen::Window, public ITopBarPage {
 public:
  using Nodes = std::vector<const TechTreeNode*>;
  using Cells = OrderedMap<UniqueId, Ref<TechTreeCell>>;

  // A node has been selected, or none any more.
  Event<> _selectedNode, _selectionChanged;

  // The player need not own the tank.
  void SetUp(std::shared_ptr<TankItem> tank);
  void Show() override;
  void Dismiss() override;

  // Selects the node's cell, and scrolls to it.
  void SelectNode(const TechTreeNode& node);
  // Selecting a cell again opens its panel again.
  void SelectCell(TechTreeCell* cell, bool animate);
  void FlashNode(const TechTreeNode& node) { FlashNodes({&node}); }
  void FlashNodes(const Nodes& nodes);
  // Flashes the nodes between the selected one, or else the root, and this one.
  void FlashPath(const TechTreeNode& node);
  void FlashPath(const TechTreeNode& source, const TechTreeNode& target);
  // Highlights the way from the root to this node; null for none.
  void HighlightPath(const TechTreeNode* node);
  void ClearNodeSelection();
  void ClearHighlight() { HighlightPath(nullptr); }
  void ClearAllNodes();

  void ShowConvertTechWindow();
  void OpenRulePopup();
  void CloseRulePopup();

  const std::shared_ptr<TankItem>& SelectTank() const { return _tank; }
  const Cells& Skills() const { return _cells; }
  const Ref<BuyTechWindow>& BuyTech() const { return _buyTechWindow; }

  // From the deeper of the two nodes upwards to the depth of the other.
  static Nodes NodesBetween(const TechTreeNode& source, const TechTreeNode& target);

  void ShowRules() override { OpenRulePopup(); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void Refresh();
  void GenerateTree();
  void CreateNodes();
  void DoInitialSelection();
  void OnNodeStateChanged(const TechTreeNode& node);
  TechTreeCell* CellOf(const TechTreeNode& node) const;

  std::shared_ptr<TankItem> _tank;
  Ref<TechTreeCell> _selectedCell;
  UniqueId _nextNode;
  Cells _cells;
  Ref<TechTreePanel> _panel;

  Ref<ControllerTechTreeMove> _scrollRect;
  Template<TechTreePanel> _panelTemplate;
  Ref<TechTreeTopBar> _topBar;
  Ref<BuyTechWindow> _buyTechWindow;
  Ref<TankSkillPreviewList> _tankList;
  FIELDS_AND(GameScreen::Window, _scrollRect, _panelTemplate, _topBar, _buyTechWindow, _tankList)
};

namespace Screens {
inline const ui::ScreenKey TechTreeStore{
    "TechTreeStore",
    ui::Windows<TechTreeWindow>(),
    {.title = "techTree.title", .hasRuleIcon = true, .fullScreen = true}};
}
