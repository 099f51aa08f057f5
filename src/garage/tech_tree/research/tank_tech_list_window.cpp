/*
 * Builds a list with one cell for each node that holds a skill in the equipped tank's tree, and
 * keeps track of the chosen one. `SetUp` sorts the nodes, fills the cells and ends by selecting
 * the first, so `Show` and the profile callback save `_chosen` before it and hand it to
 * `TrySelectCell` after. A tap on a cell comes back through `SelectEvents` to `Select`, which
 * passes the node on to the active cells so that each can mark or unmark itself.
 */
#include "garage/tech_tree/research/tank_tech_list_window.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "core/utils/scene_objects.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tech_tree/research/tech_skill_cell.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/screens/comes_back.h"

REGISTER_COMPONENT(TankTechListWindow);

void TankTechListWindow::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile&) {
    if (!ActiveInHierarchy()) return;
    const UniqueId chosen = _chosen;
    SetUp();
    TrySelectCell(chosen);
  });
}

void TankTechListWindow::Show() {
  if (App::GarageControllers())
    App::GarageControllers()->GarageTankSelectController()->HideAllHightlightPart();
  Window::Show();
  const UniqueId chosen = _chosen;
  SetUp();
  TrySelectCell(chosen);
}

void TankTechListWindow::SetUp() {
  tank = FirstOrCreate(App::UserProfile().EquippedTank()->Data());
  std::vector<const TechTreeNode*> nodes;
  for (const TechTreeNode* node : tank->TechTreeInfo().AllNodes())
    if (node->Skill()) nodes.push_back(node);
  // The stable sort keeps nodes of the same state in the order in which the tree lists them.
  std::ranges::stable_sort(nodes, &TechTreeNodesSort);

  while (techCellList.size() < nodes.size()) {
    auto& cell = Utils::InstantiateListItem(*_cell, *_content);
    cell.SelectEvents.Bind(this, &TankTechListWindow::Select);
    techCellList.emplace_back(&cell);
  }
  // Cells beyond the nodes are only hidden, to be used again: with five cells and three nodes, the
  // last two go inactive.
  for (size_t i = 0; i < techCellList.size(); ++i) {
    techCellList[i]->SetActive(i < nodes.size());
    if (i < nodes.size()) techCellList[i]->Setup(tank, *nodes[i], false);
  }
  SetTechButtonExhibition(tank);
  if (!nodes.empty()) Select(*nodes.front());
}

void TankTechListWindow::Select(const TechTreeNode& node) {
  _chosen = node.UniqueId();
  for (const auto& cell : techCellList)
    if (cell->ActiveSelf()) cell->Select(node);
}

int TankTechListWindow::GetTechTreeSortWeight(const TechTreeNode& node) {
  using enum TechTreeUtils::NodeState;
  // The position in this array is the weight: `Equipped` gives 0 and comes first, `Blocked` gives
  // 5 and comes last.
  constexpr std::array kOrder{Equipped, Done, ReadyToClaim, InProgress, Available, Blocked};
  const auto state = TechTreeUtils::GetState(App::UserProfile().EquippedTank(), node);
  return static_cast<int>(std::ranges::find(kOrder, state) - kOrder.begin());
}

bool TankTechListWindow::TechTreeNodesSort(const TechTreeNode* x, const TechTreeNode* y) {
  return GetTechTreeSortWeight(*x) < GetTechTreeSortWeight(*y);
}

SceneObject* TankTechListWindow::TrySelectCell(UniqueId techNodeId) {
  for (const auto& cell : techCellList) {
    // A hidden cell still holds the node of an earlier `SetUp`, so inactive cells must be passed
    // over.
    if (!cell->ActiveSelf() || cell->TechNode()->UniqueId() != techNodeId) continue;
    Select(*cell->TechNode());
    return &cell->Object();
  }
  return nullptr;
}

void TankTechListWindow::SetTechButtonExhibition(const std::shared_ptr<TankItem>& tank) {
  const Def<SkillData> skill = tank->EquippedTechSkill();
  _skillTitle->SetText(skill ? skill->Title() : _unEquippedKey.GetLocalized());
  _skillIcon->SetSprite(skill ? skill->Thumbnail() : _skillDefaultSprite);
}

void TankTechListWindow::OnDisabled() {
  Window::OnDisabled();
  if (!ui::ComesBack(Screens::CustomsStore)) _chosen = {};
  // Emptying the member first lets the next `SetUp` start with new cells.
  for (const auto& cell : std::exchange(techCellList, {}))
    if (cell) cell->Object().Destroy();
}
