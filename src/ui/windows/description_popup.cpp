/*
 * Turns keys into lines of text whenever it is shown; keys set later need a call to Refresh.
 */
#include "ui/windows/description_popup.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "ui/screen_hooks.h"

REGISTER_COMPONENT(DescriptionPopup);

void DescriptionPopup::SetDescriptionKeys(const std::vector<LocalizationKey>& list) {
  if (list.empty()) return;
  const bool titled = list.size() > 1;
  _title->SetActive(titled);
  _title->SetText(list.front().GetLocalized());
  // `titled` counts as 0 or 1: three keys give a title and two lines, a single key stays a line.
  _keys.assign(list.begin() + titled, list.end());
}

void DescriptionPopup::Show() {
  Window::Show();
  Refresh();
  Service<ui::ScreenHooks>().ShowTopBarWithBack();
}

void DescriptionPopup::Refresh() {
  // Lines are reused: with five items and three keys, the last two are hidden, not destroyed.
  while (_items.size() < _keys.size())
    _items.emplace_back(&Instantiate(_template, _content.Get()));
  for (size_t i = 0; i < _items.size(); ++i) {
    _items[i]->SetActive(i < _keys.size());
    if (i < _keys.size()) SetText(*_items[i], _keys[i]);
  }
}

void DescriptionPopup::SetText(SceneObject& line, const LocalizationKey& key) {
  if (auto* text = line.GetComponentInChildren<Text>()) text->SetText(key.GetLocalized());
}
