/*
 * Shows one node of a tank's tech tree with the way to it, its price and its state, and tells what
 * has to happen first. `Setup` stores the node, then `UpdateContent` lists the leaves with the
 * same skill and the steps from the root, and `UpdateState` sets the panels. `_nodeData` ties the
 * rest together: it is the nearest open node above `_techNode`, and null when `_techNode` is open
 * itself or no node on the way is. `OnFrame` watches that node and calls `UpdateState` when its
 * state changes, and `GoTechTree` leads to it.
 */
#include "garage/tech_tree/research/tank_tech_window.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "core/analytics/events/progression.h"
#include "core/text/time_texts.h"
#include "core/utils/scene_objects.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tech_tree/research/tank_tech_list_window.h"
#include "garage/tech_tree/tech_tree_cell.h"
#include "garage/tech_tree/tech_tree_content.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankTechWindow);

static const CustomsStoreWindow::TabWindows kTab(CustomsStoreWindow::SelectType::TechTree,
                                                 ui::Windows<TankTechListWindow, TankTechWindow>());

void TankTechWindow::Wire(Wiring& w) {
  ResearchWindow::Wire(w);
  w.Click(_openSkillTreeButton, &TankTechWindow::GoTechTree);
  w.Control("WholeTree", &TankTechWindow::OpenTechTree);
}

void TankTechWindow::Show() {
  ResearchWindow::Show();
  StartTutorial();
}

void TankTechWindow::Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& techNode) {
  FollowTree(std::move(tank));
  _techNode = &techNode;
  _openSkillTreeButton->SetInteractable(true);
  ShowPrice();
  // `UpdateContent` clears `_nodeData` and `UpdateState` finds it again, so the order matters;
  // both need `_techNode` to be set.
  UpdateContent();
  UpdateState();
}

void TankTechWindow::ShowEquippedSkill() {
  // Without the optional title the icon stays as it is too.
  if (!_skillNameTitle) return;
  const Def<SkillData> skill = _tank->EquippedTechSkill();
  _skillNameTitle->SetText(skill ? skill->Title() : _unEquippedKey.GetLocalized());
  _skillIcon->SetSprite(skill ? skill->Thumbnail() : _skillDefaultSprite);
}

void TankTechWindow::UpdateContent() {
  ClearContent();
  _nodeData = nullptr;
  if (!_techNode->IsLeaf()) return;
  ShowSkill(*_techNode);
  // A tree may offer the same skill at the ends of several branches.
  std::vector<const TechTreeNode*> leafs = _techNode->Root()->Leafs();
  std::erase_if(leafs, [&](const auto* leaf) { return leaf->Skill() != _techNode->Skill(); });
  std::ranges::stable_sort(leafs, {}, &TechTreeNode::Depth);
  for (const TechTreeNode* leaf : leafs) AddNodeCell(*_techNode, *leaf);
  ShowWay();
}

void TankTechWindow::ShowWay() {
  const std::vector<const TechTreeNode*> upwards = _techNode->Path();
  while (_steps.size() < upwards.size()) {
    TechTreeCell& step = Utils::InstantiateListItem(*_step, *_way);
    // Bound once when the step is made, the handler asks for the node only at the tap, so a step
    // that is used again leads to its present node.
    step.Delegate.Bind(this, [this](TechTreeCell& tapped) { PointTo(*tapped.TechNode()); });
    _steps.emplace_back(&step);
  }
  for (size_t i = 0; i < _steps.size(); ++i) {
    const bool isUsed = i < upwards.size();
    _steps[i]->SetActive(isUsed);
    if (!isUsed) continue;
    // `Path` starts at the node and ends at the root, so it is read backwards: of four nodes, step
    // 0 gets `upwards[3]`, the root, and step 3 the node itself.
    _steps[i]->Setup(_tank, *upwards[upwards.size() - 1 - i], {});
    _steps[i]->SetConnectors(false, false, i > 0, i + 1 < upwards.size());
  }
}

void TankTechWindow::UpdateState() {
  if (!_tank || !_techNode) return;
  _nodeData = _techNode;
  // With the root `Done`, its child `InProgress` and two blocked nodes below that, the climb from
  // the last one stops at the child.
  const auto isOpen = [&](const TechTreeNode& node) {
    const NodeState state = TechTreeUtils::GetState(_tank, node);
    return state == InProgress || state == ReadyToClaim || state == Available;
  };
  while (_nodeData && !isOpen(*_nodeData)) _nodeData = _nodeData->Parent();
  if (_nodeData == _techNode) _nodeData = nullptr;

  ShowEquippedSkill();
  ShowStatePanels();
  ShowPrice();
  const bool canBuy = TechTreeUtils::CanBuy(_tank, *_techNode);
  _costPanel->SetActive(canBuy);
  _noCostPanel->SetActive(!canBuy);
  // A player who can pay but still can't buy reads `_busyKey`, one who can't pay reads
  // `_notEnoughTitle`.
  _noCostPanel->SetText((CanPay() ? _busyKey : _notEnoughTitle).GetLocalized());
  SetStateText();
  const bool tellsOfNodes =
      _nodeData || CurrentState() == Blocked || (CurrentState() == ReadyToClaim && !canBuy);
  nodeContent->SetActive(tellsOfNodes);
  _noNodeShowContent->SetActive(!tellsOfNodes);
  _nodePregressPanel->SetActive(_nodeData != nullptr);
  if (_nodeData) {
    // Remembered so that `OnFrame` can tell a change from the state shown here.
    _nodeState = TechTreeUtils::GetState(_tank, *_nodeData);
    _nodeInProgressText->SetText(GetNodeStateText(
        _nodeState, _necessaryConditionKey.GetLocalized(_nodeData->Type()->Title())));
  }
  if (const auto list = ui::Find<TankTechListWindow>()) list->SetTechButtonExhibition(_tank);
}

void TankTechWindow::SetStateText() {
  _lockedTextGo->SetActive(CurrentState() == Blocked);
  const LocalizationKey text = CurrentState() == Done           ? _equip
                               : CurrentState() == Equipped     ? _equipped
                               : CurrentState() == ReadyToClaim ? _completeKey
                                                                : LocalizationKey();
  _skillStateText->SetActive(static_cast<bool>(text));
  if (text) _skillStateText->SetText(text.GetLocalized());
}

// These indices fix the order of `_nodeStatesKey`, which needs at least three entries.
std::string TankTechWindow::GetNodeStateText(NodeState nodeState, const std::string& name) const {
  switch (nodeState) {
    case Available:
      return _nodeStatesKey[0].GetLocalized(name);
    case InProgress:
      return _nodeStatesKey[1].GetLocalized(name);
    case ReadyToClaim:
      return _nodeStatesKey[2].GetLocalized(name);
    default:
      return {};
  }
}

OrderPtr TankTechWindow::NodeOrder() const {
  return _nodeData ? TechTreeUtils::GetOrder(*_nodeData) : nullptr;
}

void TankTechWindow::OnFrame() {
  ResearchWindow::OnFrame();
  if (!_nodeData) return;
  if (const OrderPtr order = NodeOrder()) {
    _nodePregressTimeText->SetText(
        Utils::FormatTimeSpanShortestTimeLeft(App::Store().GetOrderRemainingTime(*order)));
  }
  const NodeState state = TechTreeUtils::GetState(_tank, *_nodeData);
  if (std::exchange(_nodeState, state) != state) UpdateState();
  // Reads the field and not `state`, since `UpdateState` may have moved on to another node and
  // stored that one's state.
  _nodeStateTimeContent->SetActive(_nodeState == InProgress);
}

void TankTechWindow::OpenTechTree() {
  if (!_tank) return;
  ui::Get<CustomsStoreWindow>()->IsTechButtonInter = true;
  ShowTree();
}

void TankTechWindow::GoTechTree() {
  if (!_tank || !_techNode || !_openSkillTreeButton->Interactable()) return;
  _openSkillTreeButton->SetInteractable(false);
  const TechTreeNode* target = _nodeData ? _nodeData : FindPrerequisite();
  // Must be set before `ShowTree`, as the tree picks it up when it opens.
  targetSkill = _techNode;
  ShowTree();
  if (target) {
    const Ref tree = ui::Get<TechTreeWindow>();
    tree->FlashPath(*target);
    // Without an open node above, the prerequisite is selected as well as flashed.
    if (!_nodeData) tree->SelectNode(*target);
  }
  _openSkillTreeButton->SetInteractable(true);
}
