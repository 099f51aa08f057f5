/*
 * Hides the other listed tabs, then shows the chosen one.
 */
#include "garage/side_panel/tab_manager.h"

void TabManager::OpenTab(SceneObject* tab) {
  if (!tab) return;
  for (const Ref<SceneObject>& other : _allTabs) {
    if (other && other != tab) other->SetActive(false);
  }
  tab->SetActive(true);
}
