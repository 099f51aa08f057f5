/*
 * Drives the popups through which a player buys ammunition, energy, power-ups and chests, and uses
 * coupons. The fixture signs in an experienced player, opens a window on the screen manager and
 * lets a second pass before going on. The tests then tap as a player would, often twice, and
 * compare balances, captions and the window on top. Several also check what happens when the
 * player lacks the currency, when the server refuses, or when time runs out while a window is
 * open.
 */
#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "commerce/coupons/use_member_discounts.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/popups/buy_ammo_popup.h"
#include "commerce/popups/buy_clan_ammo_popup.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "commerce/popups/buy_powerup_popup.h"
#include "commerce/popups/buy_prime_item_popup.h"
#include "commerce/popups/out_of_energy.h"
#include "commerce/popups/point_currency_tip_pop.h"
#include "commerce/popups/warnig_window.h"
#include "commerce/store/powerup_shop_manager.h"
#include "commerce/store/window/store_window.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/activity/activity.h"
#include "data/clans/social_goods.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/coupon_data.h"
#include "engine/device/device.h"
#include "garage/chests/slots/chest_rewards_pop_up.h"
#include "profile/inventory/inventory.h"
#include "support/game/buyer_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "support/ui/ui_driver.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

namespace {

class PurchasePopupsTest : public BuyerTest {
 public:
  // The tests that need a beginner, or a player edited before signing in, use BuyerTest directly,
  // because here the sign-in has already happened.
  PurchasePopupsTest() { SignInAs(LocalServer::ReadyPlayer::Veteran()); }

  void Open(const AnyRef& window) {
    App::ScreenManager()->AppendWindow(window);
    RunFor(1);
  }
  void CloseTop() {
    ui.PressBack();
    RunFor(1);
  }
  static bool IsOnTop(const auto& window) { return App::ScreenManager()->IsOnTop(window); }

  ui::Driver ui{world};
};

TEST_F(PurchasePopupsTest, AmmunitionIsBoughtInMultiplesUpToItsLimit) {
  const auto shells = NewPack("PiercingShells")->Data()->FirstFactory<AmmoFactoryData>();
  const int batch = shells->Amount(), limit = shells->Ammo()->Limit();
  Become([&](Json& player) {
    player.Set("vipEndingDate", Json());
    // Leaves room for three batches and one more shell. With batches of 10 and a limit of 100 the
    // player would own 69, so 31 would fit but only 30 can be bought. The VIP status is removed
    // because it would lower the price.
    player.Member("ammoCollection").Set(IdOf(shells->Ammo()).ToString(), limit - 3 * batch - 1);
  });
  const Ref popup = ui::Get<BuyAmmoPopup>();
  ASSERT_TRUE(popup->Setup(shells->Ammo()));
  Open(popup);
  ui.Tap(popup, "_addButton");
  ui.Picture("buy_ammo");
  ui.Tap(popup, "_maxButton");
  // The amount is already at its maximum, so this tap must not change it.
  ui.Tap(popup, "_addButton");
  EXPECT_EQ(ui.TextOf(popup, "_currentMultipleText"),
            fmt::format("{}/{}", 3 * batch, 3 * batch + 1));

  const int coins = Profile().SoftCurrency();
  ui.Tap(popup, "_buyButton");
  // The second tap must not buy again. The three batches cost 1200 together, and one reward is
  // shown.
  ui.Tap(popup, "_buyButton");
  EXPECT_THAT(CollectRewards(*this),
              testing::ElementsAre(testing::HasSubstr(std::to_string(3 * batch))));
  RunFor(1);
  ui.Picture("buy_ammo_full");
  ui.Tap(popup, "_buyButton");  // Nothing fits any more.
  PlayOut();
  EXPECT_EQ(Profile().SoftCurrency(), coins - 1200);
  ExpectBothSidesAgree();

  // The player changes while the popup stays open, and the popup has to follow. Ten coins are too
  // few, so the purchase ends in the alert, which also records the popup that raised it.
  Become([&](Json& player) {
    player.Set("vipEndingDate", App::ServerTime().AddDays(1));
    player.Set("softCurrency", 10);
    player.Member("ammoCollection").Set(IdOf(shells->Ammo()).ToString(), 5);
  });
  RunFor(5);
  ui.Picture("buy_ammo_vip");
  ui.Tap(popup, "_buyButton");
  RunFor(1);
  EXPECT_TRUE(IsOnTop(Windows::CurrencyAlertPopup));
  EXPECT_EQ(Windows::CurrencyAlertPopup->Source(), "BuyAmmoPopup");
}

TEST_F(PurchasePopupsTest, APromotionThatEndsIsNoLongerPromised) {
  // Opening the two windows takes two of the four seconds, so the captions are first read while
  // the promotion runs. The later wait then passes its end.
  const DateTime start = App::ServerTime(), end = start.AddSeconds(4);
  // The value is a percentage of the usual contents: 200 means double, which the tag shows as
  // +100%.
  App::Activity()._doubleActivity = {.discount = 200,
                                     .chestStartDate = start,
                                     .chestEndDate = end,
                                     .ammoStartDate = start,
                                     .ammoEndDate = end};
  // The controller has to take over the new dates before the popups are set up.
  App::Get<DoubleActivityController>().UpdateTimes();
  const auto shells = NewPack("PiercingShells");
  const Ref ammo = ui::Get<BuyAmmoPopup>();
  const Ref chest = ui::Get<ChestRewardsPopUp>();
  ammo->Setup(shells);
  chest->Init(NewPack("DiamondChest"));
  Open(ammo);
  Open(chest);
  const auto caption = [&] { return ui.TextOf(ammo, "_buyButton/_caption"); };
  const std::string twice = caption();
  EXPECT_EQ(ui.TextOf(chest, "_discountTag"), "+100%");

  RunFor(4);
  EXPECT_FALSE(ui.Visible(chest, "_discountTag/_cloth"));
  EXPECT_FALSE(ui.Visible(ammo, "_discountTag/_cloth"));
  EXPECT_NE(caption(), twice);
}

TEST_F(PurchasePopupsTest, TheBattlesAlertRetriesOnceAfterItHasClosed) {
  AlertPopupWindow& alert = *Windows::ServerErrorWindow;
  int plain = 0, championship = 0;
  alert.SetOnStartBattleAction([&] { ++plain; });
  // Counts only the calls that come with true, which is how a retry differs from a first start.
  alert.SetOnStartChampionshipBattleAction([&](bool again) { championship += again; });
  alert.SetRetryButtonStatus(false);
  Open(&alert);
  ui.Picture("alert_no_battle");
  ui.Tap(alert, "Dismiss");
  RunFor(1);

  alert.SetRetryButtonStatus(true);
  Open(&alert);
  ui.Picture("alert_retry");
  // The action waits until the alert has closed, so the count is still zero right after both
  // calls. They lead to a single retry, and the plain action is not called by the retry or by the
  // earlier dismissal.
  alert.Retry();
  alert.Retry();
  EXPECT_EQ(championship, 0);
  RunFor(1);
  EXPECT_EQ(std::pair(plain, championship), std::pair(0, 1));
}

TEST_F(PurchasePopupsTest, EnergyIsRefilledOrMadeUnlimited) {
  Become([](Json& player) {
    player.Set("energy", 1);
    player.Set("paying", false);
  });
  const int gems = Profile().HardCurrency();
  const Ref popup = ui::Get<OutOfEnergy>();
  Open(popup);
  ui.Picture("energy_low");
  ui.Tap(popup, "_paidButton");
  // The second tap must not pay again, and 10 gems are gone in total.
  ui.Tap(popup, "_paidButton");
  PlayOut();
  EXPECT_TRUE(ui.Visible(popup, "_fullGroup"));
  EXPECT_EQ(Profile().HardCurrency(), gems - 10);
  ui.Picture("energy_full");

  ui.Tap(popup, "_unlimited3HoursButton");
  EXPECT_EQ(CollectRewards(*this).size(), 1);
  Resync();
  // The tolerance of 0.05 hours is three minutes, which allows for the time that passes during the
  // test.
  EXPECT_NEAR(Profile().FreeEnergyTimeLeft().TotalHours(), 3, 0.05);
  Open(popup);
  ui.Picture("energy_unlimited");
  EXPECT_FALSE(ui.Visible(popup, "_unlimitedEnergyOfferButton")) << "it would open nothing";

  // A longer pass is not cut short.
  Become([](Json& player) { player.Set("freeEnergyEndingDate", App::ServerTime().AddDays(1)); });
  App::Store().Buy(NewPack("UnlimitedEnergy3h"));
  PlayOut();
  Resync();
  EXPECT_GT(Profile().FreeEnergyTimeLeft().TotalHours(), 23);
}

TEST_F(BuyerTest, ShellsThatOpenLaterTellTheirLevelBeforeTheyAreBought) {
  SignInAs({.battles = 8});
  ui::Driver ui{world};
  App::ScreenManager()->ShowScreen(Screens::Store);
  RunFor(1);
  // The tabs are numbered like the sections, so the value of the section serves as the index.
  ui.Tap(ui::Get<StoreWindow>(), fmt::format("_tabs[{}]", std::to_underlying(StoreSection::Ammo)));
  RunFor(1);
  ui.Picture("store_shells_newcomer");
  const Ref popup = ui::Get<BuyAmmoPopup>();
  popup->Setup(NewPack("ShockShells"));
  App::ScreenManager()->AppendWindow(popup);
  RunFor(1);
  // For shells that the player cannot use yet, this text names the level they need.
  EXPECT_THAT(ui.TextOf(popup, "_maxText"), testing::HasSubstr("level 10"));
  ui.Picture("buy_ammo_early");
}

TEST_F(PurchasePopupsTest, WhoLacksGemsComesBackFromTheAlert) {
  Become([](Json& player) {
    player.Set("energy", 1);
    player.Set("hardCurrency", 1);
  });
  // The chest window gets its contents before the loop opens it.
  ui::Get<ChestRewardsPopUp>()->Init(NewPack("DiamondChest"));
  const std::pair<Ref<GameScreen::Window>, const char*> rows[] = {
      {ui::Get<OutOfEnergy>(), "_unlimited3HoursButton"},
      {ui::Get<ChestRewardsPopUp>(), "_buyButton"}};
  for (const auto& [popup, button] : rows) {
    Open(popup);
    ui.Tap(popup, button);
    RunFor(1);
    EXPECT_TRUE(IsOnTop(Windows::CurrencyAlertPopup.Get())) << button;
    // The first back press closes the alert and must reveal the popup beneath it. The second
    // closes the popup, so that the next row starts without it.
    CloseTop();
    EXPECT_TRUE(IsOnTop(popup)) << button;
    CloseTop();
  }
}

TEST_F(BuyerTest, TheFirstRanksRefillTheirEnergyForNothing) {
  // Edited before signing in, so the player arrives with no energy.
  EditPlayer([](Json& player) { player.Set("energy", 0); });
  SignIn();
  const auto before = Holdings(Profile());
  const Ref popup = ui::Get<OutOfEnergy>();
  App::ScreenManager()->AppendWindow(popup);
  RunFor(1);
  ui::Driver(world).Tap(popup, "_freeButton");
  PlayOut();
  // Fetches the state anew, so the full energy is what the server has stored and not just what the
  // client assumed. Equal holdings show that the refill cost nothing.
  Resync();
  EXPECT_TRUE(Profile().IsEnergyFull());
  EXPECT_EQ(Holdings(Profile()), before);
}

// Each switch keeps its own mode, and the one activated last decides for the whole app. A new
// switch starts in the normal mode and so turns the point mode off. When it is deactivated, the
// earlier one decides again, and with no active switch left the mode is normal.
TEST_F(PurchasePopupsTest, TheLatestSwitchDecidesThePointMode) {
  BuyModeUiController& below = ui.Build<BuyModeUiController>();
  ui.Tap(below, "_modeButton");
  EXPECT_TRUE(App::PointModeActive());
  BuyModeUiController& above = ui.Build<BuyModeUiController>();
  EXPECT_FALSE(App::PointModeActive());
  above.SetActive(false);
  EXPECT_TRUE(App::PointModeActive());

  // In the point mode, a pack is paid with points after a question.
  const auto buy = [&] {
    App::Purchase(&below, {.item = NewPack("Coins25000"), .ask = Ask::FreeItem});
    RunFor(1);
  };
  const int points = Profile().PointCurrency();
  buy();
  ui.Tap(world.FindFirst<PopUpBuilder>(), "_buttons[1]");
  PlayOut();
  RunFor(1);
  EXPECT_EQ(Profile().PointCurrency(), points - 500);
  ExpectBothSidesAgree();
  // This needs a player whose points pay for one pack of 500 but not for two. The second attempt
  // leads to the tip instead of the question.
  buy();  // Whoever lacks the points is not asked first.
  below.SetActive(false);
  EXPECT_FALSE(App::PointModeActive());

  const Ref tip = ui::Get<PointCurrencyTipPop>();
  ASSERT_TRUE(IsOnTop(tip));
  ui.Picture("points_not_enough");
  std::string opened;
  Service<Device>().UrlOpened.Bind(&Profile(), [&](const std::string& url) { opened = url; });
  ui.Tap(tip, "_discordButton");
  EXPECT_EQ(opened, server->HttpUrl("/links/discord.html"));
  CloseTop();
  ui.Present<BuyModeUiController>("buy_mode_normal");
  ui.Present<BuyModeUiController>("buy_mode_points", [](auto& mode) { mode.ChangeBuyMode(); });
}

TEST_F(PurchasePopupsTest, APowerUpIsSoldUntilItsAllowanceIsUsedUp) {
  PowerupShopManager& shop = App::PowerupShopManager();
  // The items arrive after signing in, and asking for the first one before that would fail.
  ASSERT_TRUE(PlayUntil([&] { return shop.HasLoaded(); }));
  const auto card = shop.Items().at(0);
  const Ref popup = ui::Get<BuyPowerupPopup>();
  int bought = 0;
  popup->Setup(card, [&] { ++bought; });
  Open(popup);
  ui.Picture("buy_powerup");
  const int allowance = shop.GetMaxBuyAmount(card->UniqueId());
  // Taps once more than the allowance permits. The extra tap must not buy anything, and the popup
  // closes by itself after the last sale.
  for (int taps = 0; taps <= allowance; ++taps) ui.Tap(popup, "_getItButton");
  RunFor(1.5);
  PlayOut();
  EXPECT_EQ(bought, allowance);
  EXPECT_FALSE(IsOnTop(popup));
  ExpectBothSidesAgree();
}

TEST_F(PurchasePopupsTest, APowerUpThatTheServerHasNotSoldCountsNoLonger) {
  PowerupShopManager& shop = App::PowerupShopManager();
  ASSERT_TRUE(PlayUntil([&] { return shop.HasLoaded(); }));
  const Ref popup = ui::Get<BuyPowerupPopup>();
  popup->Setup(shop.Items().at(0));
  Open(popup);
  const std::string before = ui.TextOf(popup, "_purchases");
  // Applies to the next such request alone, so it has to be set right before the tap.
  server->Next("metagame.storeHandler.buyPowerup", LocalServer::Mishap::Refuse);
  ui.Tap(popup, "_getItButton");
  // The popup counts the purchase at once, without waiting for the server. When the refusal
  // arrives, the count has to go back to what it was.
  EXPECT_NE(ui.TextOf(popup, "_purchases"), before);
  EXPECT_TRUE(PlayUntil([&] { return ui.TextOf(popup, "_purchases") == before; }));
}

TEST_F(PurchasePopupsTest, TheOtherQuestionsAndCoupons) {
  const Def<PackItemData> pack = Named(App::Packs(), "Gems480");
  BuyableInfo price = pack->BaseStoreInfo();
  price._primeExclusive = true;
  price._quantity = 1;
  pack->SetBaseStoreInfo(price);
  Become([](Json& player) { player.Set("vipEndingDate", Json()); });
  // Set once more after the change of player, so that the purchase certainly meets this price.
  pack->SetBaseStoreInfo(price);
  App::Purchase(&App::GetInstance(), {.item = pack->CreatePackItem(), .ask = Ask::Subscriber});
  RunFor(1);
  ui.Picture("buy_prime_item");
  ui.Tap(ui::Get<BuyPrimeItemPopup>(), "_buyButton");
  AnswerPaySheet(*this, LocalBilling::Choice::Cancel);

  const Def<SocialLimitItemData> item = MakeDefinition<SocialLimitItemData>();
  const auto shells = NewPack("DartShells")->Data()->FirstFactory<AmmoFactoryData>();
  item->SetReward(LocalAnnex{.ammos = {{shells->Ammo(), 2}}});
  item->SetPrice(15);
  item->SetBuyLimit(5);
  // Two of five purchases are used up and three remain. At two shells each that makes six, hence
  // 6/6 after the tap on the maximum. The popup is given the address of this record, so it has to
  // live as long as the popup uses it.
  const BuyClanAmmoPopup::ItemInfo record{.buyNum = 2};
  const Ref clan = ui::Get<BuyClanAmmoPopup>();
  clan->Setup(item, &record);
  Open(clan);
  ui.Tap(clan, "_maxButton");
  EXPECT_EQ(ui.TextOf(clan, "_currentMultipleText"), "6/6");
  ui.Picture("buy_clan_ammo");
  // Shells that arrive while the popup is open set the choice back to one purchase of two. The
  // upper figure depends on the purchases left and stays at six.
  Profile().Inventory().Add(shells->Ammo()->CreateItem(), 2);
  EXPECT_EQ(ui.TextOf(clan, "_currentMultipleText"), "2/6");
  CloseTop();
  ui.Present<WarnigWindow>("free_item_question");

  const Ref coupon = ui::Get<UseMemberDiscounts>();
  coupon->SetupCashCoupon(*Named(App::IapDiscountCashCoupons(), "CashCoupon")->CreateItem(),
                          {.expiresAt = App::ServerTime().AddDays(2)});
  Open(coupon);
  ui.Picture("coupon_cash");
  // Reaches the moment at which the coupon expires. The open window has to notice this and close
  // by itself.
  PassTime(TimeSpan::FromDays(2));
  RunFor(2);
  EXPECT_FALSE(IsOnTop(coupon));

  // The same window is set up again for the other kind of coupon, and using that one leads to the
  // premium screen.
  coupon->SetupDiscount(*Named(App::IapDiscountCoupons(), "GemDiscount")->CreateItem(), false);
  Open(coupon);
  ui.Picture("coupon_discount");
  ui.Tap(coupon, "_useButton");
  RunFor(1);
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::PremiumScreen));
}

}  // namespace
