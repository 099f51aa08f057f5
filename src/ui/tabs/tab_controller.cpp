/*
 * Builds tabs from a list of pages and switches between them by key. OnAssembled turns the pages
 * into tabs, and OnCreated activates the first. Once RegisterCallbacks has run, a click on a tab
 * leads back to RawActivateTab, which raises the event and then updates the tabs.
 */
#include "ui/tabs/tab_controller.h"

#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

namespace Game::Scripts::Util {

REGISTER_COMPONENT(TabController);

void TabController::OnAssembled() {
  ui::Widget::OnAssembled();
  // The exchange empties the list, so the same pages are not added twice.
  for (const Page& page : std::exchange(pages, {})) AddTab(page);
}

void TabController::OnCreated() {
  for (const Link<TabObject>& tab : tabs)
    tab == tabs.front() ? tab->ActivateRaw() : tab->DeactivateRaw();
  if (!tabs.empty()) _activeTabKey = tabs.front()->Key();
}

TabObject& TabController::AddTab(const Page& page) {
  TabObject& tab = Instantiate(_tabTemplate, _tabTemplate->Object().Parent());
  tab.Object().name = page.key;
  tab.Setup(page.key, page.label ? page.label : page.key, page.page.Get());
  tab.SetIcon(page.icon);
  tab.SetActive(true);
  tabs.emplace_back(&tab);
  return tab;
}

TabObject* TabController::FindTab(std::string_view key) const {
  const auto found = std::ranges::find_if(tabs, [&](const auto& tab) { return tab->Key() == key; });
  return found == tabs.end() ? nullptr : found->Get();
}

void TabController::RawActivateTab(std::string key) {
  // The old key is passed as a copy because a listener may switch tabs itself and so overwrite
  // _activeTabKey.
  OnTabChanged.Raise(std::string(_activeTabKey), key);
  _activeTabKey = key;
  // Loops over a copy, since a tab's callback may add tabs and invalidate the iterators.
  for (const Link<TabObject>& tab : std::vector(tabs))
    tab->Key() == key ? tab->ActivateRaw() : tab->DeactivateRaw();
}

void TabController::RegisterCallbacks() {
  for (const Link<TabObject>& tab : tabs) {
    // The Ref is tested at the click, as a tab may outlive this object. Tabs added later need
    // another registration, but registering a tab twice makes one click switch twice.
    tab->RegisterOnClickCallback([bar = Ref(this)](const std::string& key) {
      if (bar) bar->RawActivateTab(key);
    });
  }
}

void TabController::UnregisterCallbacks() {
  for (const Link<TabObject>& tab : tabs) {
    if (tab) tab->UnregisterOnClickCallback();
  }
}

void TabController::RegisterTabActivateCallback(std::string_view tabKey,
                                                std::function<void()> callback) {
  if (TabObject* tab = FindTab(tabKey)) tab->RegisterOnActivateCallback(std::move(callback));
}

void TabController::SetNotificationState(bool state, std::string_view key) {
  if (TabObject* tab = FindTab(key)) tab->SetNotificationBadgeState(state);
}

}  // namespace Game::Scripts::Util
