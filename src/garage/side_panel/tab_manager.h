#pragma once

#include <vector>

#include "engine/world/component.h"

// Shows one of several views. For tabs with buttons of their own, use `TabController`.
class TabManager final : public Component {
 public:
  // Null changes nothing.
  void OpenTab(SceneObject* tab);

  std::vector<Ref<SceneObject>> _allTabs;
  Ref<SceneObject> _startingTab;

 private:
  void OnStart() override { OpenTab(_startingTab.Get()); }
};
