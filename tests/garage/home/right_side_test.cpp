#include "app/catalogue.h"
#include "app/clock.h"
#include "commerce/coupons/coupons_list_window.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/coupon_data.h"
#include "data/progress/medal_data.h"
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

TEST_F(Home, TheCouponsAndTheMedalOfTheWeekTellHowLongTheyLast) {
  Enter();
  const auto side = ui::Get<RightSideHomeWindow>();
  const auto shown = [&] {
    std::vector<bool> chips;
    for (const char* chip : {"_discountCoupon", "_gemCoupon", "_weekMedal"})
      chips.push_back(ui.Visible(side, chip));
    return chips;
  };
  EXPECT_EQ(shown(), std::vector({false, false, false}));
  const auto discount = App::IapDiscountCoupons()[0]->CreateItem();
  discount->SetExpireTime(App::ServerTime().AddDays(2));
  Profile().SetDiscountCoupon(discount);
  const auto gems = App::HcRewardCoupons()[0]->CreateItem();
  gems->SetExpireTime(App::ServerTime().AddMinutes(30));
  Profile().SetHcRewardCoupon(gems);
  Profile().AddMedal(
      Catalogue::Current().Find<MedalData>("Challenger")->UniqueId());  // This one is for ever.
  EXPECT_EQ(shown(), std::vector({true, true, false}));
  Profile().AddMedal(Catalogue::Current().Find<MedalData>("WeekSilver")->UniqueId());
  EXPECT_EQ(shown(), std::vector({true, true, true}));
  Wait(0.5);
  ui.Picture("home_countdowns");
  ui.Tap(side, "_gemCoupon");
  ui.Settle();
  EXPECT_TRUE(ui.Visible(ui::Get<CouponsListWindow>(), "_becomeVipButton"));
  ui.PressBack();
  ui.Settle();

  PassTime(TimeSpan::FromMinutes(31));
  Wait(1);
  EXPECT_EQ(shown(), std::vector({true, false, true}));
}

}  // namespace
