// Every offer against what can happen to it. A new kind of offer adds its rows in a file of its
// own.
#include "support/game/offers_test.h"
#include "support/game/reveal.h"

namespace {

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

class OfferTableTest : public OffersTest, public testing::WithParamInterface<OfferRow> {
 public:
  OfferTableTest() {
    const OfferRow& row = GetParam();
    EnterDuring(row.file, row.offer);
  }

  void OpenOffer() {
    const OfferRow& row = GetParam();
    if (row.open) return row.open(*this);
    ASSERT_TRUE(CarouselHas(row.title));
    TapCell(row.title);
  }
  void TapBuy() {
    const OfferRow& row = GetParam();
    if (row.buy) return row.buy(*this);
    ui.Tap(Stack().Top()->Windows().back(), "_buyButton");
    if (!row.forMoney) Agree();
  }
};

TEST_P(OfferTableTest, IsBoughtByTapsUntilItIsUsedUp) {
  const OfferRow& row = GetParam();
  for (int left = row.uses; left > 0; --left) {
    OpenOffer();
    if (left == row.uses) ui.Picture("offer_" + row.name);
    TapBuy();
    if (row.forMoney) AnswerPaySheet(*this);
    EXPECT_FALSE(CollectRewards(*this).empty());
    ui.Settle();
  }
  EXPECT_FALSE(CarouselHas(row.title));
  ExpectBothSidesAgree();
}

TEST_P(OfferTableTest, IsPaidOnceWhateverHappensMeanwhile) {
  const OfferRow& row = GetParam();
  OpenOffer();
  TapBuy();
  if (row.forMoney) {
    // The window is left while the sheet is open, and the line breaks before the payment.
    ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }, 5));
    Stack().Close(Stack().Top()->Windows().back());
    Resync();
    AnswerPaySheet(*this);
  }
  Settle();
  Wait(1);
  ExpectBothSidesAgree();
}

INSTANTIATE_TEST_SUITE_P(Offers, OfferTableTest, testing::ValuesIn(OfferRows::All()),
                         [](const auto& row) { return row.param.name; });

}  // namespace
