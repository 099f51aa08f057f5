/*
 * Tests the alert that appears when a player lacks currency. Depending on the player it offers
 * packs that cover the shortfall, or gives a newcomer a free gift. The fixture raises the alert
 * for a chosen shortfall and reads back the packs in its slots. From there the tests pay, claim
 * gifts and follow the offer that a gift brings, checking the balance after each step.
 */
#include "app/clock.h"
#include "app/services.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/store/cards/store_list_item.h"
#include "commerce/store/packs/new_currency_popup.h"
#include "commerce/store/window/store_window.h"
#include "support/game/buyer_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

class CurrencyAlertTest : public BuyerTest {
 public:
  AlertPopupWindow& Alert() { return *Windows::CurrencyAlertPopup; }
  bool AlertIsOnTop() { return App::ScreenManager()->IsOnTop(Windows::CurrencyAlertPopup); }
  // The alert takes the whole amount needed, not the part that is missing, so the balance is added
  // first: with 100 gems and a shortfall of 41 it is told 141. Any currency other than Soft is
  // measured against the gems.
  void Lack(Currency currency, int shortfall) {
    const int balance =
        currency == Currency::Soft ? Profile().SoftCurrency() : Profile().HardCurrency();
    App::ShowShortage(currency, balance + shortfall, "Test");
    RunFor(1);
  }
  // Keeps one entry per slot and writes an empty string for a hidden card, so that the position of
  // a pack can be checked too.
  std::vector<std::string> Offered() {
    std::vector<std::string> packs;
    for (int slot = 0; slot < 3; ++slot) {
      const auto& card = ui.Get<StoreListItem>(Alert(), fmt::format("_storeListItems[{}]", slot));
      packs.push_back(card.ActiveSelf() ? card.Item()->Data()->AssetName() : "");
    }
    return packs;
  }

  ui::Driver ui{world};
};

TEST_F(CurrencyAlertTest, ItOffersThePacksThatCoverTheShortfall) {
  // Set before signing in, so that the first request already gets an empty answer and no such
  // offer comes up.
  server->Answer("metagame.offersHandler.getUserNotPayOffers", Json::Object{});
  SignIn();
  // The first pack has to cover the shortfall: Gems40 is enough for 0 but not for 41, and Gems1000
  // is enough for exactly 1000. When fewer than three packs fit, the last slot stays hidden. For
  // 99,999 a single pack stands in the middle slot. The row for 41 has to stay last, because the
  // purchase below takes the first slot of that alert and expects 220 gems.
  const std::tuple<Currency, int, std::vector<std::string>> rows[] = {
      {Currency::Hard, 0, {"Gems40", "Gems220", "Gems2700"}},
      {Currency::Hard, 1000, {"Gems1000", "Gems2700", ""}},
      {Currency::Hard, 99'999, {"", "Gems6000", ""}},
      {Currency::Soft, 4501, {"Coins25000", "Coins55000", "Coins320000"}},
      {Currency::Hard, 41, {"Gems220", "Gems480", "Gems2700"}}};
  for (const auto& [currency, shortfall, packs] : rows) {
    Lack(currency, shortfall);
    EXPECT_EQ(Offered(), packs);
    if (shortfall > 4000) ui.Picture(currency == Currency::Soft ? "alert_coins" : "alert_one_pack");
  }
  ui.Picture("alert_gems");

  const int gems = Profile().HardCurrency();
  ui.Tap(Alert(), "_storeListItems[0]/_price");
  AnswerPaySheet(*this);
  CollectRewards(*this);
  // The alert goes away by itself once the purchase has covered the shortfall.
  EXPECT_TRUE(PlayUntil([&] { return !Alert().Active(); }, 10));
  EXPECT_EQ(Profile().HardCurrency(), gems + 220);
  ExpectBothSidesAgree();

  Lack(Currency::Soft, 1);
  ui.Tap(Alert(), "_storeButton");
  RunFor(1);
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::Store));
}

TEST_F(CurrencyAlertTest, ANewcomerIsGivenEachGiftOnce) {
  SignInAs({.battles = 4});
  // An account one day old with few battles is what makes the alert show the gift instead of the
  // packs.
  Become([](Json& player) { player.Set("createdAt", App::ServerTime().AddDays(-1)); });
  const int gems = Profile().HardCurrency();
  Lack(Currency::Hard, 5);
  ASSERT_TRUE(ui.Visible(Alert(), "_noviceWelfarePanel"));
  ui.Picture("alert_gift");
  // The back key closes what the day has laid over the gift, but not the gift.
  for (int presses = 0; presses < 3; ++presses) {
    ui.PressBack();
    RunFor(1);
  }
  EXPECT_TRUE(AlertIsOnTop());

  ui.Tap(Alert(), "_noviceWelfareClaimButton");
  CollectRewards(*this);
  EXPECT_TRUE(
      PlayUntil([] { return App::ScreenManager()->IsOnTop(ui::Get<NewCurrencyPopup>()); }, 5));
  EXPECT_EQ(Profile().HardCurrency(), gems + NewPack("WelcomeGemsFree")->HardCurrencyReward());

  PassTime(TimeSpan::FromHours(2));
  Resync();
  Lack(Currency::Hard, 5);
  // The gift has been used, so the same shortage now brings up the packs.
  EXPECT_TRUE(ui.Visible(Alert(), "_currencyPanel"));
  // Goes straight to the store, since the alert no longer offers the gift. The balance checked
  // afterwards contains it once.
  App::Store().Buy(NewPack("WelcomeGemsFree"));  // The server refuses a second one.
  PlayOut();
  EXPECT_EQ(Profile().HardCurrency(), gems + NewPack("WelcomeGemsFree")->HardCurrencyReward());
}

// The gems that he is short of are a gift too, which brings an offer of its own.
TEST_F(CurrencyAlertTest, AGiftLeavesTheOfferThatItWasNeededFor) {
  SignInAs({.battles = 4});
  // With five gems the player cannot pay for the offer that follows the coin gift, which is what
  // raises the second alert.
  Become([](Json& player) {
    player.Set("createdAt", App::ServerTime().AddDays(-1));
    player.Set("hardCurrency", 5);
  });
  const Ref offer = ui::Get<NewCurrencyPopup>();
  const auto isOffered = [&] { return App::ScreenManager()->IsOnTop(offer); };
  Lack(Currency::Soft, 5);
  ui.Tap(Alert(), "_noviceWelfareClaimButton");
  CollectRewards(*this);
  ASSERT_TRUE(PlayUntil(isOffered, 5));
  ui.Picture("welcome_offer");

  // The gems are missing, so this tap opens the alert with the gem gift instead of buying. After
  // the claim the same offer has to be on top again.
  ui.Tap(offer, "_buyButotn");
  RunFor(1);
  ui.Tap(Alert(), "_noviceWelfareClaimButton");
  CollectRewards(*this);
  ASSERT_TRUE(PlayUntil(isOffered, 5));
  // Read after both gifts, so the difference is the reward of the offer alone.
  const int coins = Profile().SoftCurrency();
  ui.Tap(offer, "_buyButotn");
  CollectRewards(*this);
  EXPECT_EQ(Profile().SoftCurrency(), coins + NewPack("WelcomeCoins")->SoftCurrencyReward());
  // The offer that belongs to the gem gift has waited until the first one was bought, and now
  // takes its place.
  ASSERT_TRUE(PlayUntil(isOffered, 30));
  EXPECT_EQ(ui.TextOf(offer, "_itemAmountText"), "45");
}

}  // namespace
