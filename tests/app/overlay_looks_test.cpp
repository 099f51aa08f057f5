// The application's own screens with real data, through the inspection.
#include "app/overlays/connecting.h"
#include "app/overlays/processing.h"
#include "app/overlays/session_panels.h"
#include "app/overlays/waiting.h"
#include "platform/localization/localization_key.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"

namespace {

using OverlayLooks = GarageTest;

// Each panel is presented with the values it needs, so that it is inspected filled and not empty.
// The picture of the home comes first, because the garage's windows are switched off right after
// it.
TEST_F(OverlayLooks, EveryPanelPassesTheInspection) {
  ui::Driver ui(world);
  ui.Settle();
  ui.Picture("home");
  // The panels stand on a canvas without the garage's windows.
  for (int i = 0; i < ui.Root().ChildCount(); ++i) ui.Root().Child(i).SetActive(false);

  ui.Present<Connecting>("connecting", [](Connecting& screen) { screen.Show(2, true, false); });
  ui.Present<Waiting>("waiting");
  ui.Present<Processing>("processing", [](Processing& card) {
    card.Show(LocalizationKey("connecting.server").GetLocalized());
  });
  ui.Present<GameKick>(
      "kicked", [](GameKick& panel) { panel.SetReason(App::KickReason::MultipleConnection); });
  // Fifty hours are two days and two hours, a time left that goes beyond a single day.
  ui.Present<BannedPanel>("banned",
                          [](BannedPanel& panel) { panel.SetTimeLeft(TimeSpan::FromHours(50)); });
  ui.Present<MaintenancePanel>("maintenance");
  ui.Present<GameUpdate>("update", [&](GameUpdate& panel) {
    // The links are switched on by hand, so that the inspection covers the panel with the three of
    // them showing together.
    for (const char* link : {"_update", "_facebook", "_discord"})
      ui.Part(panel, link).SetActive(true);
  });
}

}  // namespace
