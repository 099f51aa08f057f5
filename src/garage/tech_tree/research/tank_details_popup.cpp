/*
 * Shows a tank's attributes and skills and lets the player equip or remove one skill. TakeAdvise
 * must set the tank before Show, which draws it and selects a node; selecting a node rebuilds the
 * description lines and the button. For the player's own tank the choice is set directly on the
 * item. For another tank it goes through the championship manager in the Equip routine, which
 * undoes it if the request fails.
 */
#include "garage/tech_tree/research/tank_details_popup.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "core/utils/scene_objects.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_data.h"
#include "events/championship/championship_manager.h"
#include "garage/attributes/attributes_info_window.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_info_popup.h"
#include "garage/tech_tree/research/tech_skill_cell.h"
#include "garage/tech_tree/tech_tree_content.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankDetailsPopup);

void TankDetailsPopup::Wire(Wiring& w) { w.Click(_equipButton, &TankDetailsPopup::EquipClick); }

void TankDetailsPopup::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile&) {
    // A tank that is not the player's does not depend on the profile, so it stays. An own tank is
    // replaced by the new profile's item, and a hidden popup leaves the drawing to the next Show.
    if (!_isOwn) return;
    _tank = FirstOrCreate(_tank->Data());
    if (ActiveInHierarchy()) ShowTank();
  });
}

void TankDetailsPopup::TakeAdvise(const Def<TankData>& tank) { TakeAdvise(tank->CreateItem()); }

void TankDetailsPopup::TakeAdvise(std::shared_ptr<TankItem> tank) {
  _tank = std::move(tank);
  // Ownership is decided by object identity, not by id alone. A separate item that carries the
  // same id as one in the inventory still counts as not owned.
  _isOwn = App::UserProfile().Inventory().Find<TankItem>(_tank->UniqueId()) == _tank;
}

void TankDetailsPopup::Show() {
  Window::Show();
  if (_tank) ShowTank();
}

void TankDetailsPopup::ShowTank() {
  _tankIcon->SetSprite(_tank->Data()->Thumbnail());
  _attributesInfoWindow->SetupTankAlone(*_tank);
  ShowCells();
  // The skill in use is selected first. Without one, the first skill node is taken.
  if (const TechTreeNode* used = _tank->EquippedTechNode())
    OnSelectNode(*used);
  else if (const auto nodes = SkillNodesOf(*_tank); !nodes.empty())
    OnSelectNode(*nodes.front());
}

void TankDetailsPopup::ShowCells() {
  const std::vector<const TechTreeNode*> nodes = SkillNodesOf(*_tank);
  // Cells are reused and their number only grows: after a tank with 5 skills, one with 3 leaves 2
  // cells hidden. The handler is bound once at creation, so reuse does not make a click count
  // twice.
  while (_skillCells.size() < nodes.size()) {
    auto& cell = Utils::InstantiateListItem(*_cellTemplates, *_container);
    cell.SelectEvents.Bind(this, &TankDetailsPopup::OnSelectNode);
    _skillCells.emplace_back(&cell);
  }
  for (size_t i = 0; i < _skillCells.size(); ++i) {
    _skillCells[i]->SetActive(i < nodes.size());
    if (i < nodes.size()) _skillCells[i]->Setup(_tank, *nodes[i], true);
  }
}

void TankDetailsPopup::OnSelectNode(const TechTreeNode& node) {
  _currentSelectNode = &node;
  for (const auto& line : std::exchange(_cells, {})) line->Object().DestroyNow();
  if (const Def<SkillData> skill = node.Skill()) {
    for (const std::string& text : skill->DescriptionBullets()) {
      auto& line = Utils::InstantiateListItem(*_skillCellTemplate, *_scrollViewSkill);
      line.SetUp(text);
      _cells.emplace_back(&line);
    }
  }
  ShowButton();
  // Every visible cell is told the selected node, so the previous one can drop its mark.
  for (const auto& cell : _skillCells)
    if (cell->ActiveSelf()) cell->Select(node);
}

bool TankDetailsPopup::HasSelectedSkill() const {
  return _currentSelectNode && _currentSelectNode->Skill() &&
         _tank->TechTreeState().IsUpgraded(*_currentSelectNode);
}

void TankDetailsPopup::ShowButton() {
  // The null check matters: with nothing selected and nothing equipped, two null pointers would
  // compare equal and the button would offer to unequip.
  const bool inUse = _currentSelectNode && _tank->EquippedTechNode() == _currentSelectNode;
  _equipText->SetText((inUse ? _unequipKey : _equipKey).GetLocalized());
  _equipButton->SetInteractable(HasSelectedSkill());
  ui::Theme::Apply(*_equipButton,
                   inUse ? ui::Theme::ButtonStyle::Secondary : ui::Theme::ButtonStyle::Primary);
}

void TankDetailsPopup::EquipClick() {
  ui::Sounds().PlaySelectTank();
  if (!HasSelectedSkill()) return;
  // The button is a toggle: pressing it for the equipped node passes null, which removes the
  // skill.
  const TechTreeNode* chosen =
      _tank->EquippedTechNode() == _currentSelectNode ? nullptr : _currentSelectNode;
  if (_isOwn) {
    _tank->SetEquippedTechNode(chosen);
  } else {
    const auto entry = App::ChampionshipManager().BountyWarChampionshipEntry();
    // Without a sign-up or an entry nothing changes, and listeners are not told.
    if (!App::ChampionshipManager().IsBountyWarPlayerSigned() || !entry) return;
    Start(Equip(entry->championship, chosen));
  }
  ShowButton();
  EquippedTechNodeChanged.Raise();
}

Routine TankDetailsPopup::Equip(std::shared_ptr<ChampionshipData> championship,
                                const TechTreeNode* chosen) {
  // The popup may be given another tank while the request is under way, so the routine keeps the
  // one it started with, and its former node for the way back.
  const std::shared_ptr<TankItem> tank = _tank;
  const TechTreeNode* before = tank->EquippedTechNode();
  tank->SetEquippedTechNode(chosen);

  // The server keeps one node's type for each tank of the round, in their order.
  const std::vector<UniqueId> tanks = championship->ActivateTankIds();
  std::vector<UniqueId> types = championship->Slots(HandlerResponses::BountyItemType::Tech);
  // The list may be shorter than the tanks. With 3 tanks and 1 stored type it grows to 3, the new
  // places holding empty ids, so types[i] is valid for each tank. It is never cut.
  types.resize(std::max(types.size(), tanks.size()));
  for (size_t i = 0; i < tanks.size(); ++i)
    if (tanks[i] == tank->UniqueId()) types[i] = chosen ? chosen->Type()->UniqueId() : UniqueId();

  const auto request = App::ChampionshipManager().UpdateEquipTechIds(championship->id, types);
  co_await request;
  // An exception and an empty result are both treated as failure.
  const auto answer = request->Exception() ? nullptr : request->Result();
  if (answer) {
    // A refresh may have replaced the record.
    if (const auto current = App::ChampionshipManager().GetById(championship->id))
      current->SetBattleInfo(*answer);
    co_return;
  }
  // The node was set before the server answered, so a failure restores the former one. The button
  // and the listeners were already updated and need to be told again.
  tank->SetEquippedTechNode(before);
  ShowButton();
  EquippedTechNodeChanged.Raise();
}

void TankDetailsPopup::OnDisabled() {
  Window::OnDisabled();
  // Listeners last only until the popup is disabled, so they have to bind again each time it is
  // opened.
  EquippedTechNodeChanged.Clear();
}
