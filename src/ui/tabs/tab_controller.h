#pragma once

#include "ui/tabs/tab_object.h"

namespace Game::Scripts::Util {

// A bar of tabs that switches between the pages of a window. The window's layout lists them:
//   "_tabs": {"set": {"pages": [{"key": "Shapes", "label": "badge.shapes", "page": "_shapes"}]}}
class TabController : public ui::Widget {
 public:
  struct Page {
    std::string key;
    LocalizationKey label;
    Link<SceneObject> page;
    std::string icon;  // A name from assets/ui/icons/, or empty.
    FIELDS(key, label, page, icon)
  };

  // Raised with the previous and the new key, before any tab changes.
  Event<const std::string&, const std::string&> OnTabChanged;

  TabObject& AddTab(const Page& page);
  const std::vector<Link<TabObject>>& Tabs() const { return tabs; }
  // Null for a key that no tab has.
  TabObject* FindTab(std::string_view key) const;

  // If no tab has this key, all tabs become inactive.
  virtual void RawActivateTab(std::string key);
  void ActivateTab(std::string key) { TabController::RawActivateTab(std::move(key)); }
  const std::string& ActiveTabKey() const { return _activeTabKey; }
  const std::string& GetActiveTabKey() const { return _activeTabKey; }

  // Until this is called, a tap switches nothing.
  void RegisterCallbacks();
  void UnregisterCallbacks();
  void RegisterTabActivateCallback(std::string_view tabKey, std::function<void()> callback);
  void SetNotificationState(bool state, std::string_view key);

 protected:
  void OnAssembled() override;
  // Activates the first tab without raising an event.
  void OnCreated() override;

 private:
  std::string _activeTabKey;
  std::vector<Page> pages;
  Template<TabObject> _tabTemplate;
  std::vector<Link<TabObject>> tabs;
  FIELDS(pages, _tabTemplate, tabs)
};

}  // namespace Game::Scripts::Util

using Game::Scripts::Util::TabController;
