#include "app/clock.h"
#include "data/customs/tank_customs_data.h"
#include "garage/customs/decorate_window.h"
#include "garage/home/home_fixture.h"
#include "garage/home/right_side_home_window.h"

namespace {

TEST_F(Home, TheTanksPatternAndDecalTellHowLongTheyLast) {
  Enter();
  const auto side = ui::Get<RightSideHomeWindow>();
  EXPECT_FALSE(ui.Visible(side, "_patternExpiration"));
  const auto pattern = std::dynamic_pointer_cast<TankPatternItem>(
      Catalogue::Current().tankPatterns[0]->CreateItem());
  pattern->SetExpireTime(App::ServerTime().AddMinutes(50));
  Profile().SetEquippedPattern(pattern);
  const auto decal =
      std::dynamic_pointer_cast<TankDecalItem>(Catalogue::Current().tankDecals[0]->CreateItem());
  decal->SetExpireTime(App::ServerTime().AddDays(3));
  Profile().SetEquippedDecal(decal);
  Wait(0.5);
  EXPECT_TRUE(ui.Visible(side, "_patternExpiration"));
  ui.Picture("home_worn");

  PassTime(TimeSpan::FromHours(1));
  Wait(1);
  EXPECT_FALSE(ui.Visible(side, "_patternExpiration"));
  ui.Tap(side, "_decalExpiration");
  ui.Settle();
  EXPECT_EQ(ui::Get<DecorateWindow>()->GetCustomsWinowActive(), CustomsKind::Decals);
}

}  // namespace
