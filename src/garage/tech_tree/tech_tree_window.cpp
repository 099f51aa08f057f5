/*
 * Builds the cells of one tank's tech tree, keeps at most one of them selected and hands that node
 * to the buying panel. The tank is bound first, then the tree is generated, then a cell is
 * selected. Generating replaces the cells and ends the selection, so whatever has to outlive it is
 * carried over as a node or an id. Changes of the profile and of the selected node's state run
 * through the same methods.
 */
#include "garage/tech_tree/tech_tree_window.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "core/utils/scene_objects.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/layout/layout.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_skill_preview_list.h"
#include "garage/tech_tree/controller_tech_tree_move.h"
#include "garage/tech_tree/research/buy_tech_window.h"
#include "garage/tech_tree/research/convert_tech_points_window.h"
#include "garage/tech_tree/research/tank_tech_window.h"
#include "garage/tech_tree/tech_tree_panel.h"
#include "garage/tech_tree/tech_tree_top_bar.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/screens/comes_back.h"
#include "ui/widgets/scrolling/scroll_glides.h"
#include "ui/windows/description_popup.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TechTreeWindow);

namespace {

const ui::Key<DescriptionPopup> kTechTreeRules{"TechTreeRules"};

// Whether the tree was opened with a tank's tech button. In that case no node is selected.
bool ComesFromTechButton() {
  const auto store = ui::Find<CustomsStoreWindow>();
  return store && store->IsTechButtonInter;
}

void ForgetTechButton() {
  if (const auto store = ui::Find<CustomsStoreWindow>()) store->IsTechButtonInter = false;
}

}  // namespace

void TechTreeWindow::Wire(Wiring& w) {
  if (_topBar) w.On(_topBar->ConvertTapped, &TechTreeWindow::ShowConvertTechWindow);
  if (_tankList)
    w.On(_tankList->TankChosen, [this](const std::shared_ptr<TankItem>& tank) {
      SetUp(tank);
      GenerateTree();
      DoInitialSelection();
    });
}

void TechTreeWindow::OnCreated() {
  Window::OnCreated();
  _scrollRect->Object().GetOrAddComponent<ScrollAnimator>();
  App::FollowProfile(this, [this](User::LocalProfile&) {
    if (!_tank) return;
    // Taken before the tree is rebuilt, because `GenerateTree` clears `_selectedCell`.
    const TechTreeNode* chosen = _selectedCell ? _selectedCell->TechNode() : nullptr;
    Refresh();
    // A hidden window rebinds the tank and leaves the cells alone, since `Show` generates them
    // anyway.
    if (!ActiveInHierarchy()) return;
    GenerateTree();
    // The panel beside the tree still shows this node.
    if (chosen) SelectCell(CellOf(*chosen), false);
  });
}

// Also called for a tank that is already bound, so the old listener is removed first and does not
// pile up. The tank must not be null. The tree is not redrawn here; that is up to the caller.
void TechTreeWindow::SetUp(std::shared_ptr<TankItem> tank) {
  if (_tank) _tank->TechTreeState().NodeStateChanged.RemoveAll(this);
  _tank = std::move(tank);
  _topBar->SetUp(_tank);
  if (const auto convert = ui::Find<ConvertTechPointsWindow>()) convert->SetUp(_tank);
  _tankList->Setup(_tank);
  _tank->TechTreeState().NodeStateChanged.Bind(this, &TechTreeWindow::OnNodeStateChanged);
}

void TechTreeWindow::Refresh() {
  if (_tank) SetUp(FirstOrCreate(_tank->Data()));
}

void TechTreeWindow::Show() {
  Window::Show();
  _tank ? Refresh() : SetUp(App::UserProfile().EquippedTank());
  GenerateTree();
  DoInitialSelection();
  // `SelectCell` clears the flag itself, but not if no cell was found to select.
  ForgetTechButton();
}

void TechTreeWindow::Dismiss() {
  // The way back from another page leads to this node.
  const bool comesBack = _selectedCell && ui::ComesBack(Screens::TechTreeStore);
  // Read while the cell is still selected, because `ClearNodeSelection` below drops it. An empty
  // id makes the next `Show` fall back to the other choices of `DoInitialSelection`.
  _nextNode = comesBack ? _selectedCell->TechNode()->UniqueId() : UniqueId();
  Window::Dismiss();
  if (_tank) _tank->TechTreeState().NodeStateChanged.RemoveAll(this);
  ClearNodeSelection();
  _buyTechWindow->Dismiss();
}

void TechTreeWindow::GenerateTree() {
  // This goes first because it calls `SetSelected` on a cell that the next step destroys.
  ClearNodeSelection();
  ClearAllNodes();
  CreateNodes();
}

void TechTreeWindow::ClearAllNodes() {
  _cells = {};
  if (_panel) _panel->Object().DestroyNow();
}

void TechTreeWindow::CreateNodes() {
  const Def<TankData> tank = _tank->Data();
  SceneObject& view = _scrollRect->Object();
  if (const auto drawn = tank->TechTreePanel().Get()) {
    _panel = Instantiate(drawn->Root(), &view).GetComponent<TechTreePanel>();
  } else {
    // The viewport needs its final size before the panel is laid out for it.
    RebuildNow(_scrollRect);
    _panel = &Instantiate(_panelTemplate, &view);
    _panel->Generate(tank, _scrollRect->Viewport().Size());
  }
  _panel->SetActive(true);
  _panel->Setup(_tank);
  RectTransform& content = RectOf(_panel);
  // The size is read before the anchors change. With both anchors at one point the size delta is
  // the full size, so writing the old size back keeps the panel as large as it was. It then starts
  // at the left edge, centred vertically.
  const Vector2 size = content.Size();
  content.SetPivot({0, 0.5f});
  content.SetAnchors({0, 0.5f}, {0, 0.5f});
  content.SetSizeDelta(size);
  content.SetAnchoredPosition({0, 0});
  _scrollRect->SetContent(&content);

  for (TechTreePanelNode* place : _panel->Object().GetComponentsInChildren<TechTreePanelNode>()) {
    const TechTreeNode* node = nullptr;
    TechTreeCell& cell = place->Setup(_tank, node);
    cell.Delegate.Bind(this, [this](TechTreeCell& tapped) { SelectCell(&tapped, true); });
    // The state of one node can decide that of another, for example whether the node below is
    // blocked, so a request from one cell refreshes all of them.
    cell.RefreshCell.Bind(this, [this] {
      for (const auto& [id, other] : _cells) other->Refresh();
    });
    _cells[node->UniqueId()] = &cell;
  }
}

TechTreeCell* TechTreeWindow::CellOf(const TechTreeNode& node) const {
  return _cells.ValueOr(node.UniqueId()).Get();
}

// The first that applies wins: the node that the research window asks for, the node remembered by
// `Dismiss`, the equipped node, then the first leaf. Both requests are emptied as they are read,
// so they count once. A requested node without a cell leads straight to the equipped one.
void TechTreeWindow::DoInitialSelection() {
  if (_selectedCell) return;
  const auto research = ui::Find<TankTechWindow>();
  const TechTreeNode* wanted = research ? std::exchange(research->targetSkill, nullptr) : nullptr;
  const Ref<TechTreeCell> last = _cells.ValueOr(std::exchange(_nextNode, {}));
  if (!wanted && last) return SelectCell(last.Get(), false);
  if (!wanted || !CellOf(*wanted)) wanted = _tank->EquippedTechNode();
  if (wanted) return SelectCell(CellOf(*wanted), false);
  for (const auto& [id, cell] : _cells) {
    if (cell->TechNode()->IsLeaf()) return SelectCell(cell.Get(), false);
  }
}

void TechTreeWindow::SelectNode(const TechTreeNode& node) { SelectCell(CellOf(node), true); }

void TechTreeWindow::SelectCell(TechTreeCell* cell, bool animate) {
  if (!cell) return;
  const bool again = _selectedCell == cell;
  if (_selectedCell && !again) _selectedCell->SetSelected(false);
  if (!again) {
    auto& scroller = *_scrollRect->GetComponent<ScrollAnimator>();
    animate ? scroller.AnimateTo(RectOf(*cell)) : scroller.SnapTo(RectOf(*cell));
  }
  _buyTechWindow->Setup(_tank, *cell->TechNode());
  if (!_buyTechWindow->ActiveInHierarchy()) _buyTechWindow->Show();
  // The panel now shows the node, yet no cell stays selected, and the content returns to its
  // start.
  if (ComesFromTechButton()) {
    RectOf(_panel).SetAnchoredPosition({0, 0});
    ForgetTechButton();
    return ClearNodeSelection();
  }
  if (again) return;
  _selectedCell = cell;
  cell->SetSelected(true);
  HighlightPath(cell->TechNode());
  if (animate) ui::Sounds().PlaySelectUpgrade();
  _selectedNode.Raise();
}

// Raises the event even if nothing was selected, but after `_selectedCell` is emptied, so that
// listeners see the new state.
void TechTreeWindow::ClearNodeSelection() {
  if (_selectedCell) _selectedCell->SetSelected(false);
  _selectedCell = nullptr;
  _selectionChanged.Raise();
  ClearHighlight();
}

void TechTreeWindow::HighlightPath(const TechTreeNode* node) {
  const Nodes way = node ? node->Path() : Nodes();
  for (const auto& [id, cell] : _cells)
    if (cell) cell->SetHighlighted(std::ranges::count(way, cell->TechNode()) > 0);
}

TechTreeWindow::Nodes TechTreeWindow::NodesBetween(const TechTreeNode& source,
                                                   const TechTreeNode& target) {
  // Between depths 1 and 4 this takes the path of the deeper node and drops what lies above depth
  // 1, which leaves depths 1 to 4. At equal depth only the target remains. Nodes on different
  // branches are not joined: the way follows the branch of the deeper one.
  const bool sourceIsDeeper = source.Depth() > target.Depth();
  Nodes way = (sourceIsDeeper ? source : target).Path();
  const int end = (sourceIsDeeper ? target : source).Depth();
  std::erase_if(way, [end](const TechTreeNode* node) { return node->Depth() < end; });
  return way;
}

void TechTreeWindow::FlashNodes(const Nodes& nodes) {
  for (const TechTreeNode* node : nodes)
    if (TechTreeCell* cell = CellOf(*node)) cell->Flash();
}

void TechTreeWindow::FlashPath(const TechTreeNode& node) {
  FlashPath(_selectedCell ? *_selectedCell->TechNode() : *node.Root(), node);
}

void TechTreeWindow::FlashPath(const TechTreeNode& source, const TechTreeNode& target) {
  FlashNodes(NodesBetween(source, target));
}

// The next step lights up after a research.
void TechTreeWindow::OnNodeStateChanged(const TechTreeNode& node) {
  if (!_selectedCell || _selectedCell->TechNode() != &node ||
      TechTreeUtils::GetState(_tank, node) != TechTreeUtils::NodeState::Done) {
    return;
  }
  FlashNodes(node.Children());
  // With a single child the selection moves on to it; at a fork the player chooses.
  if (node.Children().size() == 1) SelectNode(*node.Children().front());
}

void TechTreeWindow::ShowConvertTechWindow() {
  const Ref convert = ui::Get<ConvertTechPointsWindow>();
  convert->SetUp(_tank);
  App::ScreenManager()->AppendWindow(convert);
}

void TechTreeWindow::OpenRulePopup() {
  ui::Sounds().PlayPopUpOpen();
  kTechTreeRules->SetDescriptionKeys({"techTree.rules", "techTree.rules.research",
                                      "techTree.rules.points", "techTree.rules.skill",
                                      "techTree.rules.wait"});
  App::ScreenManager()->AppendWindow(kTechTreeRules);
}

void TechTreeWindow::CloseRulePopup() {
  // Asking first avoids building a popup just to close it.
  if (kTechTreeRules.IsBuilt()) App::ScreenManager()->Close(kTechTreeRules);
}
