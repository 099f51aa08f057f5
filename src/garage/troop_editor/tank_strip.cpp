/*
 * Builds a row of list items from the given tanks and keeps the index of the selected one. Taps
 * and calls of `Select` go to the scroll view, whose event brings an index back to `OnSelected`,
 * where the marks change and `Selected` is raised. The items and the places given to the scroll
 * view have the same order, so one index fits both. `TankOfTier` is independent of the row and
 * reads the profile and the catalogue.
 */
#include "garage/troop_editor/tank_strip.h"

#include "app/session.h"
#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_item_list.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/widgets/scrolling/scroll_view_selection.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankStrip);

std::shared_ptr<TankItem> TankOfTier(int tier, bool last) {
  auto owned = App::UserProfile().Inventory().Items<TankItem>();
  std::erase_if(owned, [=](const auto& tank) { return tank->Tier() != tier; });
  if (!owned.empty()) return last ? owned.back() : owned.front();
  const auto& tanks = Catalogue::Current().tanks;
  const auto found =
      std::ranges::find_if(tanks, [=](const Def<TankData>& tank) { return tank->Tier() == tier; });
  return found == tanks.end() ? nullptr : FirstOrCreate(*found);
}

void TankStrip::Wire(Wiring& w) {
  w.On(_scrollSelection->EventTankSelected, &TankStrip::OnSelected);
}

void TankStrip::Show(const std::vector<TankPtr>& tanks, const TankPtr& current) {
  Utils::RemoveAllChildren(*_content);
  _items.clear();
  std::vector<Ref<RectTransform>> places;
  for (const TankPtr& tank : tanks) {
    TankItemList& item = Utils::InstantiateListItem(*_listItem, *_content);
    item.Setup(tank);
    item.EventItemSelected.Bind(this,
                                [this](TankItemList& tapped) { Select(*tapped.Tank()->Data()); });
    _items.push_back(&item);
    places.push_back(&RectOf(item));
  }
  // `IndexOf` gives -1 for a tank that is not in the row, and `max` turns that into 0, the first
  // tank.
  _current = current ? std::max(IndexOf(*current->Data()), 0) : 0;
  _scrollSelection->SetUp(std::move(places), _current);
  // Tells the listeners about the starting tank at once. An empty row raises nothing, so its owner
  // must handle that case itself.
  if (!_items.empty()) OnSelected(_current);
}

int TankStrip::IndexOf(const TankData& tank) const {
  // Compared by id, so another item object of the same tank still matches.
  const auto found = std::ranges::find_if(
      _items, [&](const auto& item) { return item->Tank()->UniqueId() == tank.UniqueId(); });
  return found == _items.end() ? -1 : static_cast<int>(found - _items.begin());
}

bool TankStrip::Select(const TankData& tank) {
  const int index = IndexOf(tank);
  if (index < 0) return false;
  // `_current` is left alone here and follows in `OnSelected`.
  _scrollSelection->SelectedOnClick(index);
  return true;
}

// The report comes a frame late, so the row may have become shorter.
void TankStrip::OnSelected(int index) {
  if (index >= std::ssize(_items)) return;
  _current = index;
  for (int i = 0; i < std::ssize(_items); ++i) _items[i]->Selected(i == index);
  Selected.Raise(Current());
}

TankItemList* TankStrip::CurrentItem() const {
  // In an empty row `_current` is 0 and so is the size, which gives null.
  return _current < std::ssize(_items) ? _items[_current].Get() : nullptr;
}

TankStrip::TankPtr TankStrip::Current() const {
  const TankItemList* item = CurrentItem();
  return item ? FirstOrCreate(item->Tank()->Data()) : nullptr;
}
