#include "garage/customs/decorate_window.h"

#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "garage/customs/customs_list_window.h"
#include "garage/customs/wearing.h"
#include "profile/inventory/inventory.h"
#include "support/game/claims_test.h"
#include "ui/screen_manager.h"

namespace {

struct DecorateWindowTest : ClaimsTest {
  DecorateWindowTest() { Enter(); }
  DecorateWindow& Open() {
    App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
    ui.Settle();
    return *ui::Get<DecorateWindow>();
  }
};

TEST_F(DecorateWindowTest, EachTabShowsItsCustoms) {
  DecorateWindow& page = Open();
  RunFor(1);
  ui.Picture("customs_patterns");
  const char* names[] = {"patterns", "decals", "drones", "trails", "clan_cards", "clan_flags"};
  for (int tab = 1; tab < 6; ++tab) {
    ui.Tap(page, fmt::format("_tabs[{}].button", tab));
    RunFor(1);
    EXPECT_EQ(std::to_underlying(page.GetCustomsWinowActive()), tab);
    ui.Picture(fmt::format("customs_{}", names[tab]));
  }
}

}  // namespace
