/*
 * Keeps a scrolling list with a cell for each catalogue tank, marks the cell of the tank in
 * `tankItemDate`, and raises `TankChosen` when a cell of another tank is tapped. Cells are created
 * once and refilled in place, so the tank behind a cell can change while the cell object stays.
 * The filter only switches cells on and off, and opening the page switches them all on again
 * before refilling.
 */
#include "garage/tank_list/tank_skill_preview_list.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/scroll_to_cell.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_filters.h"
#include "garage/tank_list/tank_item_list.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/screens/keys.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankSkillPreviewList);

void TankSkillPreviewList::Wire(Wiring& w) {
  w.Control("Filter", &TankSkillPreviewList::ShowTankFilter);
  w.StartsHidden(_noTankTipgO);
}

void TankSkillPreviewList::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.TankPurchased.Bind(this, &TankSkillPreviewList::FillCells);
    FillCells();
  });
}

// The tanks may have been upgraded, or put into the troop, since the page was last open.
void TankSkillPreviewList::OnEnabled() {
  _noTankTipgO->SetActive(false);
  for (const auto& cell : _tankListInfo) cell->SetActive(true);
  FillCells();
}

TankSkillPreviewList::Tanks TankSkillPreviewList::TankSkillList() {
  Tanks owned, others;
  for (const Def<TankData>& tank : Catalogue::Current().tanks)
    (App::UserProfile().HasTank(tank) ? owned : others).push_back(tank);
  // Owned tanks of one tier keep their catalogue order, since the sort is stable: tiers 3, 1, 3
  // become 1, 3, 3 with the two 3s in their old order. The others are not sorted.
  std::ranges::stable_sort(owned, {}, [](const auto& tank) { return tank->Tier(); });
  owned.insert(owned.end(), others.begin(), others.end());
  return owned;
}

void TankSkillPreviewList::FillCells() {
  const Tanks tanks = TankSkillList();
  while (_tankListInfo.size() < tanks.size()) {
    auto& cell = Utils::InstantiateListItem(*_tankItem, *_content);
    // Bound once for each new cell. The tank is read from the cell at the tap, because a purchase
    // can reorder the list and give this cell another tank.
    cell.EventItemSelected.Bind(this, [this](TankItemList& tapped) {
      if (!tankItemDate || tapped.Tank()->Data() != tankItemDate->Data())
        TankChosen.Raise(FirstOrCreate(tapped.Tank()->Data()));
    });
    _tankListInfo.emplace_back(&cell);
  }
  for (size_t i = 0; i < tanks.size(); ++i) _tankListInfo[i]->Setup(tanks[i]->CreateItem());
  // The marks compare the tanks in the cells, so they are set again after the refill.
  ShowTank();
}

void TankSkillPreviewList::Setup(std::shared_ptr<TankItem> tank) {
  tankItemDate = std::move(tank);
  ShowTank();
}

void TankSkillPreviewList::ShowTank() {
  if (!tankItemDate) return;
  for (const auto& cell : _tankListInfo) {
    const bool shown = cell->Tank() && cell->Tank()->Data() == tankItemDate->Data();
    cell->Selected(shown);
    // A hidden list is marked but not scrolled. `OnEnabled` comes back here through `FillCells`
    // when the page opens.
    if (shown && ActiveInHierarchy()) ScrollToCell(*_scrollRect, RectOf(*cell));
  }
}

void TankSkillPreviewList::ScreenTank(const Tanks& tanks) {
  for (const auto& cell : _tankListInfo)
    cell->SetActive(std::ranges::count(tanks, cell->Tank()->Data()) > 0);
  _noTankTipgO->SetActive(tanks.empty());
}

void TankSkillPreviewList::ShowTankFilter() {
  const Ref popup = ui::Get<TankSkillFilterPop>();
  // Without this, opening the filter again on the same popup would bind a second time, and
  // `ScreenTank` would run twice for one result.
  popup->OnFilterComplete.RemoveAll(this);
  popup->OnFilterComplete.Bind(this, &TankSkillPreviewList::ScreenTank);
  App::ScreenManager()->AppendWindow(popup);
}
