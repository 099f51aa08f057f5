// Every offer against what can happen to it. A new kind of offer adds its rows in a file of its
// own.
#include "commerce/first_pay/first_pay_window.h"
#include "commerce/offers/personal/first_purchase.h"
#include "commerce/offers/personal/unlimited_energy_controller.h"
#include "commerce/piggy_bank/piggy_bank_garage_sync.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "commerce/store/offers/offer_card.h"
#include "garage/right_panel/garage_right_panel.h"
#include "local_server/economy/offers.h"
#include "support/game/offers_test.h"
#include "support/game/reveal.h"

namespace {

// These rows give no functions of their own, so the fixture enters by file and offer, opens by
// title and buys with the common button. The uses must match what the server allows, or the
// purchase loop ends too early or too late.
const OfferRows kSales({
    {.name = "GemRush",
     .file = "remote",
     .offer = "GemRush",
     .title = "Gem rush",
     .forMoney = true,
     .uses = 2},
    {.name = "CoinFlood", .file = "remote", .offer = "CoinFlood", .title = "Coin flood", .uses = 3},
    {.name = "PaintShop",
     .file = "remote",
     .offer = "PaintShop",
     .title = "Paint shop",
     .forMoney = true},
    {.name = "SeasonCrate",
     .file = "specialOffer",
     .offer = "SeasonCrate",
     .title = "Season crate",
     .forMoney = true},
    {.name = "Workshop",
     .file = "specialOffer",
     .offer = "Workshop",
     .title = "Workshop supplies",
     .uses = 2},
});

// Only the pointer is captured, so the name must outlive the row, as a string literal does.
std::function<void(OffersTest&)> TapOnPanel(const char* button) {
  return [button](OffersTest& test) {
    test.ui.Tap(ui::Get<GarageRightPanel>(), button);
    test.Wait(1);
  };
}

// Without a file these rows are skipped by the test of the end of time, and each needs its own
// enter. Their isOffered asks the game's state instead of looking for a carousel cell.
const OfferRows kWithOwnWindows({
    {.name = "DailyDeal",
     .forMoney = true,
     .open = [](OffersTest& test) { test.StoreCard("Deal of the day"); },
     .buy = [](OffersTest& test) { test.ui.Tap(test.StoreCard("Deal of the day"), "_price"); },
     .enter = [](OffersTest& test) { test.Enter(); },
     .isOffered = [](OffersTest&) { return !CollectDailyDeal()->IsTaken(); }},
    {.name = "PiggyBank",
     .forMoney = true,
     .open = TapOnPanel("PiggyBankButton"),
     .enter =
         [](OffersTest& test) {
           test.Enter();
           // The load is read by isOffered, so the sync has to be finished first.
           test.Await(App::PiggyBankManager().PiggyBankServerSync());
         },
     .isOffered =
         [](OffersTest&) { return App::PiggyBankManager().GetCurrentBankInfo()->BankLoad > 0; }},
    {.name = "FirstPay",
     .forMoney = true,
     .open = TapOnPanel("FirstPayButton"),
     .enter =
         [](OffersTest& test) {
           test.Enter({.battles = 8});
           EXPECT_TRUE(test.PlayUntil([] { return App::CanShowFirstPayWindow(); }));
         },
     .isOffered = [](OffersTest&) { return !App::isPaying(); }},
    {.name = "UnlimitedEnergy",
     .forMoney = true,
     .open = TapOnPanel("UnlimitedEnergyButton"),
     .buy = [](OffersTest& test) { test.ui.Tap(test.Stack().Top()->Windows().back(), "_price"); },
     .enter =
         [](OffersTest& test) {
           // It runs together with this offer.
           test.EnterDuring("storeTankShred", "ShredDays");
           ui::Get<GarageRightPanel>()->InitializeBar();
           test.Wait(1);
         },
     .isOffered = [](OffersTest&) { return App::Get<UnlimitedEnergyController>().IsActive(); },
     .isRevealed = false},
});

class OfferTableTest : public OffersTest, public testing::WithParamInterface<OfferRow> {
 public:
  // Entering happens here, so each test body begins with the offer running. A row therefore needs
  // either its own enter or both file and offer.
  OfferTableTest() {
    const OfferRow& row = GetParam();
    row.enter ? row.enter(*this) : EnterDuring(row.file, row.offer);
  }

  bool IsOffered() {
    const OfferRow& row = GetParam();
    return row.isOffered ? row.isOffered(*this) : CarouselHas(row.title);
  }
  // A failed ASSERT leaves only this method, not the test that called it, so further failures may
  // follow the first.
  void OpenOffer() {
    const OfferRow& row = GetParam();
    ASSERT_TRUE(IsOffered()) << "The carousel has " << CellTitles();
    row.open ? row.open(*this) : TapCell(row.title);
  }
  // An offer for the game's own currency asks for consent, which is given here. One for money
  // brings the pay sheet, which the caller answers. A row with its own buy skips both steps and
  // must do all the tapping itself.
  void TapBuy() {
    const OfferRow& row = GetParam();
    if (row.buy) return row.buy(*this);
    ui.Tap(Stack().Top()->Windows().back(), "_buyButton");
    if (!row.forMoney) ui.Agree();
  }
};

TEST_P(OfferTableTest, IsBoughtByTapsUntilItIsUsedUp) {
  const OfferRow& row = GetParam();
  // Coin flood, with three uses, is opened and bought three times. OpenOffer checks before each
  // round that it is still offered, so one that goes too soon fails as well.
  for (int left = row.uses; left > 0; --left) {
    OpenOffer();
    Wait(0.5);
    if (left == row.uses) ui.Picture("offer_" + row.name);
    TapBuy();
    if (row.forMoney) AnswerPaySheet(*this);
    if (row.isRevealed)
      EXPECT_FALSE(CollectRewards(*this).empty());
    else
      Wait(1);
    ui.Settle();
  }
  EXPECT_FALSE(IsOffered());
  ExpectBothSidesAgree();
}

TEST_P(OfferTableTest, IsPaidOnceWhateverHappensMeanwhile) {
  const OfferRow& row = GetParam();
  OpenOffer();
  // Only the payment itself tells the server what is bought.
  if (row.forMoney) server->Next("metagame.storeHandler.savePurchaseInfo", Mishap::Refuse);
  TapBuy();
  if (row.forMoney) {
    // The window is left while the sheet is open, and the line breaks before the payment.
    ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }, 5));
    // The sheet has to be up before this, or there would be no payment under way to disturb.
    Stack().Close(Stack().Top()->Windows().back());
    Resync();
    AnswerPaySheet(*this);
  }
  Settle();
  Wait(1);
  // After one payment an offer with two uses, such as Gem rush, has one left, so only those with a
  // single use must be gone.
  if (row.uses == 1) EXPECT_FALSE(IsOffered());
  ExpectBothSidesAgree();
}

TEST_P(OfferTableTest, GoesWhenItsTimeEnds) {
  const OfferRow& row = GetParam();
  if (row.file.empty()) GTEST_SKIP() << "Its own tests show how it ends";
  OpenOffer();
  const Ref window = Stack().Top()->Windows().back();
  // The offer was entered after its start, so passing its whole length leads beyond its end.
  for (const auto& content : LocalServer::OffersOfType(row.file))
    if (content.name == row.offer) PassTime(content.schedule.lasts);
  // Windows that a row opens in its own way are not required to close by themselves.
  if (!row.open) EXPECT_TRUE(PlayUntil([&] { return !window->ActiveInHierarchy(); }, 5));
  EXPECT_FALSE(IsOffered());
}

// googletest calls this generator when it is initialised in main, after the static rows of every
// linked file have been built, so their order does not matter. Names must be unique and valid as
// parts of a test name.
INSTANTIATE_TEST_SUITE_P(Offers, OfferTableTest, testing::ValuesIn(OfferRows::All()),
                         [](const auto& row) { return row.param.name; });

}  // namespace
