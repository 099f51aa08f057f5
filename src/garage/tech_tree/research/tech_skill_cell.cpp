/*
 * Draws one skill of a flat list and follows its research. `Setup` binds the cell to the tank's
 * tree events, and these, as well as a change of tech points, lead to `Refresh`, which works out
 * two states: `_currentState` of the skill's own node, and `_shownState` of `_node`, the nearest
 * node up the tree that isn't blocked. Between these updates `OnFrame` moves the countdown. A tap
 * raises `SelectEvents` and, outside a bounty war, fills the `TankTechWindow`.
 */
#include "garage/tech_tree/research/tech_skill_cell.h"

#include "app/menus/follow_profile.h"
#include "commerce/store/store.h"
#include "core/text/time_texts.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tech_tree/research/tank_tech_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screens/keys.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TechTreeCellNew);

void TechTreeCellNew::Wire(Wiring& w) {
  w.Click(_openSkillTreeButton, &TechTreeCellNew::OpenSkillTree);
  w.StartsHidden(selectGo, _equippedObj, _availableObj, _canDevelopmentObj, _progreesPanelObj);
}

void TechTreeCellNew::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.TechPointsChanged.Bind(this, &TechTreeCellNew::Refresh);
  });
}

// Works on the tank still stored in `_tank`, so `Setup` has to call it before it takes the new
// one. After `OnDisabled`, only another `Setup` binds the tree's events again.
void TechTreeCellNew::Unfollow() {
  if (!_tank) return;
  _tank->TechTreeState().TechSkillNodeChanged.RemoveAll(this);
  _tank->TechTreeState().NodeStateChanged.RemoveAll(this);
}

void TechTreeCellNew::Setup(std::shared_ptr<TankItem> tank, const TechTreeNode& node,
                            bool isBountyWar) {
  Unfollow();
  selectGo->SetActive(false);
  _tank = std::move(tank);
  _techNode = &node;
  _isBountyWar = isBountyWar;
  if (node.Skill()) _skillName->SetText(node.Skill()->Title());
  _tank->TechTreeState().TechSkillNodeChanged.Bind(this, &TechTreeCellNew::Refresh);
  _tank->TechTreeState().NodeStateChanged.Bind(this, &TechTreeCellNew::OnNodeStateChanged);
  Refresh();
}

// Sets neither `_tank` nor `_techNode`, so on a new cell `Refresh` returns at its first check and
// leaves the hidden lock alone.
void TechTreeCellNew::GetNewTankSetUp(const TechTreeNode& node) {
  const Def<SkillData> skill = node.Skill();
  if (!skill) return;
  _skillName->SetText(skill->Title());
  _icon->SetSprite(skill->Thumbnail());
  _lockedObj->SetActive(false);
  _lockProgressContent->SetActive(false);
}

void TechTreeCellNew::OnNodeStateChanged(const TechTreeNode& node) {
  // The cell depends on the nodes from the root to its skill, so changes on other branches are
  // ignored.
  const std::vector<const TechTreeNode*> way = _techNode->Path();
  if (std::ranges::count(way, &node) > 0) Refresh();
}

TechTreeCellNew::NodeState TechTreeCellNew::StateOf(const TechTreeNode& node) const {
  return _isBountyWar ? TechTreeUtils::GetBountyWarTankState(_tank, node)
                      : TechTreeUtils::GetState(_tank, node);
}

void TechTreeCellNew::Refresh() {
  if (!_tank || !_techNode) return;
  _currentOrder = TechTreeUtils::GetOrder(*_techNode);
  _node = _techNode;
  while (_node && StateOf(*_node) == Blocked) _node = _node->Parent();
  // With the whole way blocked, the climb runs past the root to null. The skill's own node then
  // stands in, so the code below can dereference `_node`.
  if (!_node) _node = _techNode;
  _currentState = StateOf(*_techNode);
  _shownState = StateOf(*_node);
  const int researched = _tank->TechTreeState().UpgradeDepth(*_node) + 1;
  const int nodes = _techNode->Depth() + 1;

  const auto isFinished = [](NodeState state) { return state == Done || state == Equipped; };
  _openSkillTreeButton->SetInteractable(true);
  _lockedObj->SetActive(!isFinished(_shownState));
  // The cover shrinks as research goes on: with the skill at depth 3 and an `UpgradeDepth` of 1,
  // two of four nodes are done and the fill is 0.5.
  _lockProgress->SetFillAmount(1 - static_cast<float>(researched) / static_cast<float>(nodes));
  _lockProgressContent->SetActive(!isFinished(_currentState));
  if (const Def<SkillData> skill = _techNode->Skill()) _icon->SetSprite(skill->Thumbnail());
  _icon->SetColor(_currentState == Blocked ? _iconBlockedColor : _iconNormalColor);
  _equippedObj->SetActive(_currentState == Equipped);
  _custdownTimeText->SetActive(_currentState == InProgress);

  _availableObj->SetActive(_shownState == ReadyToClaim);
  _progreesPanelObj->SetActive(_shownState == InProgress);
  _canDevelopmentObj->SetActive(!_isBountyWar && _shownState == Available &&
                                TechTreeUtils::CanBuy(_tank, *_node));
  _custdownProgrees->SetActive(_shownState == InProgress || _shownState == ReadyToClaim);
  _custdownProgrees->SetFillAmount(_currentState == ReadyToClaim ? 1 : 0);
}

void TechTreeCellNew::OnFrame() {
  if (_currentState != InProgress || !_currentOrder) return;
  if (_currentOrder->State() == OrderState::Delivered) return Refresh();
  const TimeSpan left = App::Store().GetOrderRemainingTime(*_currentOrder);
  _custdownTimeText->SetText(Utils::FormatTimeSpanShortestTimeLeft(left));
  const double total = App::Store().GetOrderDeliveryTime(*_currentOrder).TotalSeconds();
  // The check prevents a division by zero. With 150 of 600 seconds left, the fill is 0.75.
  if (total > 0)
    _custdownProgrees->SetFillAmount(static_cast<float>(1 - left.TotalSeconds() / total));
}

void TechTreeCellNew::OpenSkillTree() {
  ui::Sounds().PlaySelectTank();
  SelectEvents.Raise(*_techNode);
  if (!_isBountyWar) Init();
}

void TechTreeCellNew::Init() { ui::Get<TankTechWindow>()->Setup(_tank, *_techNode); }

void TechTreeCellNew::Select(const TechTreeNode& node) {
  // Nodes are told apart by address, so `node` must be the very object given to `Setup`, not a
  // copy.
  select = &node == _techNode;
  selectGo->SetActive(select);
  Object().SetLocalScale(select ? selectVector : Vector3(1));
  if (select && !_isBountyWar) Init();
}
