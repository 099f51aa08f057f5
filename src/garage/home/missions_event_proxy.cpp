/*
 * Passes two events, new missions and loaded menus, through one Refresh that looks up the windows
 * afresh and notifies those it finds.
 */
#include "app/managers.h"
#include "app/scenes.h"
#include "events/missions/missions_manager.h"
#include "events/missions/window/missions_window.h"
#include "garage/left_panel/garage_left_panel.h"
#include "ui/screens/keys.h"

// Tells the windows that show daily missions when the missions have changed.
class MissionsEventProxy final : public Component {
 private:
  void OnCreated() override {
    App::MissionsManager().NewMissionsUpdated.Bind(this, &MissionsEventProxy::Refresh);
    // Missions may arrive before the windows exist, and Refresh then reaches nobody, so it runs
    // again once the menus have loaded.
    App::MenusLoaded().Bind(this, [this] { Refresh(); });
  }

  void Refresh() {
    if (const auto window = ui::Find<MissionsWindow>()) window->OnDailyMissionsUpdated();
    if (const auto panel = ui::Find<GarageLeftPanel>()) panel->OnDailyMissionUpdated();
  }
};

LIVES_WITH_GARAGE(MissionsEventProxy);
