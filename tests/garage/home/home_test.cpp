/*
 * Takes pictures of the home screen: the veteran's, also while the troop is edited, and a new
 * player's. The condition never holds, so each wait lasts its full second.
 */
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/top_bar/top_bar.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "commerce/store/window/store_window.h"
#include "app/services.h"
#include "ui/screen_manager.h"
TEST_F(VeteranTest, Look) {
  ui::Driver ui{world};
  (void)PlayUntil([] { return false; }, 1);
  ui.Picture("home_veteran");
  ui::Get<GarageBottonBar>()->SetEditing(true);
  ui.Picture("home_edit");
}
TEST_F(GarageTest, Look) {
  ui::Driver ui{world};
  (void)PlayUntil([] { return false; }, 1);
  ui.Picture("home_new");
}
