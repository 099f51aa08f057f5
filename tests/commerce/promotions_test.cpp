/*
 * Follows promotions from their source to what the player sees of them: a tag on a button, a
 * popup, a notice or something for sale. Some tests move the clock to a day of the server's
 * calendar and sync again, so that the offers come from the server. Others write dates and
 * conditions straight into the profile or the activity data, and so do not depend on the calendar.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/personal/unlimited_energy_controller.h"
#include "commerce/offers/personal/unlimited_energy_window.h"
#include "commerce/promotions/discount_offer_popup.h"
#include "commerce/promotions/discount_offers_controller.h"
#include "commerce/store/cards/discount_tag.h"
#include "commerce/vip/become_vip_popup.h"
#include "data/activity/activity.h"
#include "data/catalogue.h"
#include "data/tanks/tank_data.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/right_panel/garage_right_panel.h"
#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"
#include "ui/build.h"

namespace {

struct PromotionsTest : ClaimsTest {
  // The server's calendar repeats every eight weeks, and the tests start on its eighth day.
  void GoToDay(double day) {
    // The day is counted from the start of the calendar, not from now: GoToDay(13.5) passes 6
    // days. The 7.5 holds only while the clock still stands where the test began, so call this
    // once in a test, before other time is passed.
    PassTime(TimeSpan::FromDays(day - 7.5));
    Resync();
    Wait(1);
  }
};

TEST_F(PromotionsTest, ADiscountMarksItsButtonIsAnnouncedOnceADayAndEnds) {
  holdsPopups = false;
  Enter();
  const auto bar = ui::Get<GarageBottonBar>();
  EXPECT_FALSE(ui.Visible(bar, "_discountTags[0]/_cloth"));
  GoToDay(13.5);
  EXPECT_TRUE(ui.Visible(bar, "_discountTags[0]/_cloth"));
  EXPECT_FALSE(ui.Visible(bar, "_discountTags[2]/_cloth"));
  const auto popup = Windows::StickerDiscount.Get();
  // Other windows may come before the discount's popup, so each round goes back from whatever is
  // on top. After 30 rounds the loop gives up and the assertion below reports it.
  for (int i = 0; i < 30 && !Stack().IsOnTop(popup); ++i) {
    ui.PressBack();
    Wait(1.5);
  }
  ASSERT_TRUE(Shows(popup));
  Wait(1);
  ui.Picture("discount_popup");
  Stack().Close(popup);
  Wait(1);
  // The popup has been shown today, so another refresh must leave it closed.
  App::Get<DiscountOffersController>().Refresh();
  EXPECT_FALSE(popup->Active());
  Wait(4);
  ui.Picture("home_discount_tags");
  // Two days on from 13.5 is day 15.5, when this discount has ended and its tag must be gone.
  PassTime(TimeSpan::FromDays(2));
  Wait(1);
  App::Get<DiscountOffersController>().Refresh();
  EXPECT_FALSE(ui.Visible(bar, "_discountTags[0]/_cloth"));
}

TEST_F(PromotionsTest, ADiscountIsOnlyMarkedForThoseWhoGetIt) {
  Enter();
  const DateTime now = App::ServerTime();
  DiscountOffer offer{.StartDate = now.AddDays(-1), .EndDate = now.AddDays(1)};
  offer.Alerts = {
      {.type = DiscountOffer::Type::Tank, .discount = std::make_shared<SimpleDiscount>(0.2f)}};
  DiscountCollection& discounts = Profile().Discounts();
  // The offer is the same in both rounds but for the level it asks for: the player meets 1 and
  // does not meet 99.
  for (const auto& [level, marked] : {std::pair(1, true), std::pair(99, false)}) {
    offer.ActiveCondition = DiscountOffer::Condition{.playerLevel = level};
    // Without this the offer of the first round would still be there in the second, and would give
    // a tag where none is expected.
    discounts.ClearOffers([](const DiscountOffer&) { return true; });
    discounts.AddOffer(offer);
    EXPECT_EQ(DiscountOffersController::TagOf(DiscountOffer::Type::Tank) != nullptr, marked);
  }
}

TEST_F(PromotionsTest, ASaleOfTanksIsNotAnnouncedToWhoHasThemAll) {
  Enter();
  // 57.5 is past the 56 days of one round of the calendar, so this is day 1.5 of the next.
  GoToDay(57.5);
  EXPECT_EQ(DiscountOffersController::PresentOffer(), nullptr);
  const Json sold = IdOf(Catalogue::Current().Find<TankData>("Anvil"));
  EditPlayer([&](Json& player) {
    // The tank is taken away in the server's copy of the player, and the client learns of it with
    // the Resync below. With one tank left to buy, the same sale is worth announcing.
    std::erase_if(player.Member("tanks").MakeArray(),
                  [&](const Json& tank) { return tank["tankId"] == sold; });
  });
  Resync();
  Wait(1);
  EXPECT_NE(DiscountOffersController::PresentOffer(), nullptr);
}

TEST_F(PromotionsTest, ATagReadsFreeOnlyWhenNothingIsLeftToPay) {
  Enter();
  auto& tag = ::ui::Build<DiscountTag>(&Stack().Object());
  // The value is the part of the price taken off: 0.3 reads as -30%, and 1.0 leaves nothing to
  // pay.
  for (const auto& [value, text] : {std::pair(0.3f, "-30%"), std::pair(1.0f, "Free")}) {
    const SimpleDiscount discount(value);
    tag.SetUpByFreeKey(&discount);
    EXPECT_EQ(ui.TextOf(&tag, "_label"), text);
  }
}

TEST_F(PromotionsTest, EachPromotionIsAnnouncedAndTellsItsStartAndItsEnd) {
  Enter();
  const DateTime now = App::ServerTime(), start = now.AddMinutes(60), end = now.AddMinutes(120);
  // The soft currency promotion starts in an hour while the hard currency one has run since
  // yesterday, so the two can be told apart at the same moment.
  App::Activity()._doubleActivity = {.discount = 200,
                                     .softDiscount = 150,
                                     .softStartDate = start,
                                     .softEndDate = end,
                                     .hardDiscount = 150,
                                     .hardStartDate = now.AddDays(-1),
                                     .hardEndDate = end};
  auto& promotions = App::Get<DoubleActivityController>();
  std::string heard;
  promotions.SoftDoubleChanged.Bind(&promotions,
                                    [&](bool runs) { heard += runs ? "on " : "off "; });
  promotions.UpdateTimes();
  EXPECT_EQ(heard, "off ");

  DiscountOfferPopup& popup = *Windows::HardDoubleActivity;
  // The popup can be set up only for a promotion that runs: not for an empty id, nor for the soft
  // one that has yet to start.
  EXPECT_FALSE(popup.SetupDoubleActivityEndDate({}));
  EXPECT_FALSE(
      popup.SetupDoubleActivityEndDate(DoubleActivityController::SoftCurrencyDoubleUniqueId()));
  EXPECT_TRUE(
      popup.SetupDoubleActivityEndDate(DoubleActivityController::HardCurrencyDoubleUniqueId()));
  Stack().AppendWindow(&popup);
  Wait(1);
  ui.Picture("promotion_gems");
  ui.Tap(&popup, "_actionButton");
  Wait(1);
  EXPECT_FALSE(popup.Active());

  EXPECT_TRUE(promotions.HasHardSoftNotifition());
  promotions.ClickStoreButton();
  EXPECT_FALSE(promotions.HasHardSoftNotifition());
  PassTime(TimeSpan::FromDays(1));
  EXPECT_TRUE(promotions.HasHardSoftNotifition());
}

TEST_F(PromotionsTest, UnlimitedEnergyIsSoldWhileTheCalendarOffersIt) {
  Enter();
  const auto panel = ui::Get<GarageRightPanel>();
  EXPECT_FALSE(App::Get<UnlimitedEnergyController>().IsActive());
  GoToDay(10);
  // The bar is set up again after the day has changed, before its button is looked for.
  panel->InitializeBar();
  ASSERT_TRUE(App::Get<UnlimitedEnergyController>().IsActive());
  Wait(1);  // A button that has just moved takes no taps.
  ui.Tap(panel, "UnlimitedEnergyButton");
  const auto window = ui::Get<UnlimitedEnergyWindow>();
  ASSERT_TRUE(Shows(window));
  Wait(1);
  ui.Picture("unlimited_energy_offer");
  ui.Tap(window, "_price");
  AnswerPaySheet(*this);
  // The purchase has arrived once energy is free, and from then on the offer must no longer be
  // active.
  EXPECT_TRUE(PlayUntil([&] { return Profile().HasFreeEnergy(); }));
  Wait(1);
  EXPECT_FALSE(App::Get<UnlimitedEnergyController>().IsActive());
  ExpectBothSidesAgree();
}

TEST_F(PromotionsTest, AMailsVipDaysAreCelebrated) {
  Enter();
  Stack().BootScreen().Dismiss();
  ui.Present<BecomeVipPopup>("become_vip", [](BecomeVipPopup& popup) { popup.Setup(7); });
}

}  // namespace
