/*
 * Lays out a tank's tree as a grid and later fills it with live cells. Generate measures the tree
 * and calls Place for each root, which recurses through the children and leaves one prepared
 * TechTreePanelNode per node. Such a place keeps only the node's id and the cell template. Its
 * Setup then finds the node in the tree of the tank it is given and makes the cell, so one layout
 * serves any tank item of the same data.
 */
#include "garage/tech_tree/tech_tree_panel.h"

#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/toasts/game_events_controller.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TechTreePanelNode);
REGISTER_COMPONENT(TechTreePanel);

void TechTreePanelNode::Defaults() {
  _parentLines.resize(1);
  _progressLines.resize(4);
}

void TechTreePanelNode::Wire(Wiring& w) {
  // The panel is looked up at the tap, not at wiring. Without a panel above, the tap does nothing.
  w.Click(_lockButton, [this] {
    if (auto* panel = Object().GetComponentInParent<TechTreePanel>()) panel->ShowLockSkillTip();
  });
}

void TechTreePanelNode::Prepare(const TechTreeNode& node, const Ref<TechTreeCell>& cellTemplate,
                                const Ref<ui::TreeConnector>& way, bool countsSegment) {
  _nodeId = node.UniqueId();
  _cellTemplate = cellTemplate.Get();
  _way = way.Get();
  // A segment that is counted begins at depth 0, so it covers the whole way from the root. With -1
  // the cell has none, and Setup hides the bar.
  _prepositionNode = countsSegment ? 0 : -1;
  _leftConnector = node.Parent() != nullptr;
  _rightConnector = !node.Children().empty();
}

TechTreeCell& TechTreePanelNode::Setup(const std::shared_ptr<TankItem>& tank,
                                       const TechTreeNode*& node) {
  // Hands the node found back to the caller through the reference.
  node = tank->TechTreeInfo().AllNodes()[_nodeId];
  TechTreeCell& cell = Instantiate(*_cellTemplate, &Object());
  _cellInstance = &cell;
  cell.SetActive(true);
  _segmentBar->SetActive(_prepositionNode >= 0);
  // Later siblings are drawn over earlier ones, so the bar moves to the end once the cell exists.
  _segmentBar->SetAsLastSibling();
  cell.Setup(tank, *node,
             {.way = _way.Get(),
              .parentLines = _parentLines,
              .progressLines = _progressLines,
              .prepositionNode = static_cast<int>(_prepositionNode),
              .progressText = _progressText.Get(),
              .progressTimeText = _progressTimeText.Get(),
              .tankText = _tankText.Get(),
              .lock = _lockButton.Get()});
  cell.SetConnectors(_upConnector, _downConnector, _leftConnector, _rightConnector);
  return cell;
}

void TechTreePanel::Setup(std::shared_ptr<TankItem> tank) {
  // The places hold ids from the tree of _tankData, which another tank's tree need not have. The
  // check comes before the assignment, so a failed call keeps the former tank. A null tank is not
  // allowed.
  if (tank->Data() != _tankData) {
    throw ArgumentError(fmt::format("Tank must be of data {}", _tankData->AssetName()), "tank");
  }
  _tank = std::move(tank);
}

void TechTreePanel::ShowLockSkillTip() {
  App::GameEventsController().UnlockTankSlot(_unOpenSkillKey.GetLocalized());
}

void TechTreePanel::Generate(const Def<TankData>& tank, Vector2 room) {
  _tankData = tank;
  int columns = 1, rows = 0;
  for (const TechTreeNode* node : tank->TechTreeInfo().AllNodes()) {
    columns = std::max(columns, node->Depth() + 1);
    // Only leaves take a row of their own; a node with children shares theirs.
    rows += node->Children().empty();
  }
  const Vector2 steps(columns - 1, std::max(rows - 1, 0));
  // Dividing by at least 1 covers a tree with a single column or row. With the default limits and
  // margins, 4 columns and 3 rows in a room of 800 x 400 give 204 x 126, clamped to 190 x 132.
  // That needs 758 x 412, so the panel becomes 800 x 412 and _root is (81, 60).
  _step = glm::clamp((room - _before - _after) / glm::max(steps, 1.f), _minStep, _maxStep);
  const Vector2 needed = _before + _step * steps + _after, size = glm::max(room, needed);
  _root = (size - needed) / 2.f + _before;
  RectOf(*this).SetSize(size);

  float row = 0, middle = 0;
  for (const TechTreeNode* root : tank->TechTreeInfo().Roots())
    row = Place(*root, row, nullptr, middle);
}

float TechTreePanel::Place(const TechTreeNode& node, float row, const Ref<RectTransform>& parent,
                           float& middle) {
  // Made before the children, since their connectors need its rect as the parent.
  TechTreePanelNode& place = Instantiate(_node, _node->Object().Parent());
  ui::TreeConnector* way = nullptr;
  if (parent) {
    way = &Instantiate(_connector, _connector->Object().Parent());
    way->SetActive(true);
    // All branches turn in the middle of the narrowest gap, which is the one before a skill.
    way->Connect(*parent, RectOf(place),
                 (_step.x - (RectOf(*_cell).Width() + RectOf(*_bigCell).Width()) / 2) / 2);
  }
  float next = row, first = 0, last = 0;
  for (const TechTreeNode* child : node.Children()) {
    // Each child starts at the row the one before it left free, and writes its own middle into
    // last.
    next = Place(*child, next, &RectOf(place), last);
    if (child == node.Children().front()) first = last;
  }
  // A parent stands halfway between its first and last child: with three leaves on rows 0, 1 and 2
  // it gets 1. This is known only after the children are placed.
  middle = node.Children().empty() ? row : (first + last) / 2;

  const Ref<TechTreeCell> cell = node.IsLeaf() ? Ref<TechTreeCell>(_bigCell.Get()) : _cell.Get();
  place.Prepare(node, cell, way, node.IsLeaf());
  // Half the cell's size is taken off so that small and big cells share the same centre lines.
  // Rows grow downwards while y grows upwards, hence the minus.
  RectOf(place).Place(Alignment::UpperLeft,
                      {_root.x + _step.x * node.Depth() - RectOf(*cell).Width() / 2,
                       -(_root.y + _step.y * middle - RectOf(*cell).Height() / 2)},
                      RectOf(*cell).Size());
  place.SetActive(true);
  // A leaf uses up one row, so its next sibling starts at row + 1.
  return std::max(next, row + 1);
}
