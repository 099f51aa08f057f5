/*
 * Plays through the garage's tank screens as a player would and compares what they show with the
 * catalogue and the profile. Where a player is needed, the test first signs in a ready one, then
 * opens a screen, taps controls by name and reads texts, visibility or the selected tank. The
 * screens share one profile, so a purchase, an offer or a resync made in one step shows in the
 * next. The final test opens no screen and only does sums on the balance figures.
 */
#include "app/clock.h"
#include "app/services.h"
#include "battle/modes/scores_math.h"
#include "data/activity/activity.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/graphics/screen.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/collection/collection_rows.h"
#include "garage/collection/tank_collection_cells.h"
#include "garage/collection/tank_collection_window.h"
#include "garage/collection/tank_shreds.h"
#include "garage/tank_list/new_tanks.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_filters.h"
#include "garage/tank_list/tank_info_popup.h"
#include "garage/tank_list/tank_item_list.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/tank_list/tank_unlocking_popup.h"
#include "garage/troop_editor/tank_list_window.h"
#include "support/engine/hand.h"
#include "support/game/buyer_test.h"
#include "support/ui/ui_driver.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"

namespace {

class TankListTest : public BuyerTest {
 public:
  // The condition never holds, so the wait ends only at its limit of 5, and that expected timeout
  // is why the result is dropped. It comes before the screen is shown, so the greetings are gone
  // when taps and pictures begin.
  void Open(const ui::ScreenKey& screen) {
    (void)PlayUntil([] { return false; }, 5);  // The toasts that greet the player go.
    App::ScreenManager()->ShowScreen(screen);
    ui.Settle();
    PlayOut();
  }
  Def<TankData> Tank(std::string_view name) { return Named(Catalogue::Current().tanks, name); }

  ui::Driver ui{world};
};

TEST_F(TankListTest, TheGarageListsTheTroopFirstAndTheUnreachableLast) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  // Tier 0 stands for no restriction, which is why the count must equal the whole catalogue, while
  // the call with 2 further down returns that tier alone.
  const CollectionTanks tanks = TanksOfGarage(0);
  EXPECT_EQ(std::ssize(tanks), Catalogue::Current().tanks.Count());
  std::vector<int> places;
  // The numeric order of Standing's values is the order wanted in the list, so rising numbers
  // prove the grouping. Equal neighbours pass: the order inside a group is not checked.
  for (const auto& tank : tanks) places.push_back(static_cast<int>(Standing(tank)));
  EXPECT_TRUE(std::ranges::is_sorted(places));
  // The first places must hold equipped tanks, in whatever order. Equipped places can be empty,
  // hence the null test before Data() is read.
  for (int i = 0; i < Profile().EquippedTankCount(); ++i) {
    EXPECT_TRUE(std::ranges::any_of(Profile().EquippedTanks(), [&](const auto& item) {
      return item && item->Data() == tanks[i];
    }));
  }
  for (const auto& tank : TanksOfGarage(2)) EXPECT_EQ(tank->Tier(), 2);
}

// The page is first laid out at a width of 1680 and then shrunk while it is open, so this checks
// the new layout of existing cards. A card whose right edge lies beyond 1280 would be cut off.
TEST_F(TankListTest, AWindowThatBecomesNarrowHidesNoTank) {
  SignInAs({.battles = 8});
  Service<Screen>().SetSize(1680, 720);
  Open(Screens::TankStore);
  Service<Screen>().SetSize(1280, 720);
  PlayOut();
  for (const TankCollectionItem* card : ui::Get<TankCollectionWindow>()->Cards())
    EXPECT_LE(RectOf(*card).ScreenRect().Max().x, 1280);
}

TEST_F(TankListTest, TheCollectionIsBrowsedByTaps) {
  SignInAs({.battles = 8});
  Open(Screens::TankStore);
  const Ref page = ui::Get<TankCollectionWindow>();
  ui.Picture("tanks_garage");
  // Toggle 1 is the collection. The page opens on the garage, so this tap is what changes the kind
  // of the rows.
  ui.Tap(page, "_tabToggles[1]");
  PlayOut();
  ui.Picture("tanks_collection");
  EXPECT_EQ(page->Rows().front().DataType, CollectionRow::Type::Collection);

  // The buttons count from zero and the tiers from one: at(1) chooses tier 2. The same buttons are
  // used to the end of the tier checks, even after the page was closed and opened again.
  const auto tiers = page->Object().GetComponentsInChildren<TankCollectionTierBtnItem>();
  // A tier tapped in the collection does two things: it goes back to the garage and narrows the
  // rows to that tier.
  Hand(world).Tap(ui.Part(tiers.at(1), "_selfToggle"));
  ui.Settle();
  EXPECT_TRUE(page->IsTankGarage());
  for (const auto& row : page->Rows()) EXPECT_EQ(row.TankData->Tier(), 2);
  // These marks are set by hand on tiers 1 and 3 for the picture; no check depends on them.
  tiers.at(0)->ShowNewUnlockTank(true);
  tiers.at(2)->ShowDisCountObj(true, LocalizationKey("tankList.speedUpSale").GetLocalized());
  ui.Picture("tanks_tier");
  ui.Tap(page, "_tabToggles[1]");
  ui.Settle();
  EXPECT_FALSE(tiers.at(1)->SelfToggle().IsOn()) << "the collection shows every tier";
  EXPECT_FALSE(ui.Get<Toggle>(page, "_allTiersToggle").IsOn());
  Hand(world).Tap(ui.Part(tiers.at(1), "_selfToggle"));
  ui.Settle();
  EXPECT_TRUE(page->IsTankGarage()) << "the tier that was chosen before leads back, too";
  EXPECT_TRUE(tiers.at(1)->SelfToggle().IsOn());
  ui.PressBack();
  ui.Settle();
  Open(Screens::TankStore);
  EXPECT_TRUE(tiers.at(1)->SelfToggle().IsOn()) << "the page keeps the tier";
  for (const auto& row : page->Rows()) EXPECT_EQ(row.TankData->Tier(), 2);
  // Taking the tier off must bring back one row per tank in the catalogue, which also makes the
  // list long enough to scroll.
  ui.Tap(page, "_allTiersToggle");
  EXPECT_EQ(std::ssize(page->Rows()), Catalogue::Current().tanks.Count());
  PlayOut();
  ScrollView& list = ui.Get<ScrollView>(page, "_scrollRectEx");
  EXPECT_GT(list.Content().Height(), list.Viewport().Height());

  Resync();
  ui.Settle();
  // The cards are asked for after the resync, and the loop ends with the click, because that click
  // leaves for the preview.
  for (TankCollectionItem* card : page->Cards()) {
    if (card->Tank()->Data() == Tank("Mudlark")) {
      card->OnClick();
      break;
    }
  }
  ui.Settle();
  ASSERT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::TankPreview));
  EXPECT_EQ(ui::Get<TankPreviewListWindow>()->SelectedTank()->Data(), Tank("Mudlark"));

  ui.PressBack();
  ui.Settle();
  EXPECT_TRUE(page->IsTankGarage());
  // The page is left from the collection this time, so coming back to the garage shows that the
  // tab, unlike the tier, is not kept.
  ui.Tap(page, "_tabToggles[1]");
  ui.Settle();
  page->Cards().back()->OnClick();
  ui.Settle();
  ui.PressBack();
  ui.Settle();
  EXPECT_TRUE(page->IsTankGarage()) << "the page always comes up with the garage";
}

TEST_F(TankListTest, ThePreviewStepsThroughTheTanksForSale) {
  SignInAs({.battles = 8});
  Open(Screens::TankPreview);
  const Ref page = ui::Get<TankPreviewListWindow>();
  ASSERT_TRUE(page->SelectedTank());
  EXPECT_FALSE(ui.Visible(page, "_reduceObject"));
  // The button for stepping back is hidden at the first tank, so the method is called directly.
  // The tank is read only afterwards, which makes the step forward count from wherever Reduce left
  // the selection.
  page->Reduce();
  const auto first = page->SelectedTank()->Data();
  ui.Tap(page, "_plusObject");
  EXPECT_NE(page->SelectedTank()->Data(), first);
  PlayOut();
  ui.Picture("tank_preview");

  ui.Tap(page, "Info");
  ui.Settle();
  ui.Picture("tank_info");
  ui.PressBack();
  ui.Settle();
  ui.Tap(page, "Filter");
  ui.Settle();
  ui.Picture("tank_filter");
  // Nothing is chosen in the popup before it is applied, so its starting choice takes effect, and
  // that is tier 1 alone.
  ui.Tap(ui::Get<TankFilterPop>(), "Apply");
  ui.Settle();
  for (const auto& cell : page->TankItems()) EXPECT_EQ(cell->Tank()->Tier(), 1);
}

TEST_F(TankListTest, ACellTellsOfOwnTechPointsOrOfTheRank) {
  SignInAs({.battles = 8});
  const Def<TankData> own = Tank("Thistle"), far = Tank("Anvil");
  TankItemList& cell = ui.Build<TankItemList>();
  cell.Setup(FirstOrCreate(own));
  EXPECT_EQ(ui.TextOf(cell, "_localPointsAmount"),
            fmt::format("{}", FirstOrCreate(own)->TechPoints()));
  EXPECT_FALSE(ui.Visible(cell, "_badgeText"));
  // The cell is not set up again after the resync. It has to follow the tank of the new profile by
  // itself and redraw when that tank's points change.
  Resync();
  FirstOrCreate(own)->SetTechPoints(7);
  EXPECT_EQ(ui.TextOf(cell, "_localPointsAmount"), "7");
  // The same cell now gets a tank the player has not unlocked, so it must hide the points it
  // showed before and put the rank in their place.
  cell.Setup(far->CreateItem());
  EXPECT_EQ(ui.TextOf(cell, "_badgeText"), far->UnlockedRank()->Title());
  EXPECT_TRUE(ui.Visible(cell, "_badge"));
  EXPECT_FALSE(ui.Visible(cell, "_localPointsAmount"));
}

TEST_F(TankListTest, ATankIsBoughtByTaps) {
  SignInAs({.battles = 8});
  Open(Screens::TankPreview);
  const Ref page = ui::Get<TankPreviewListWindow>();
  const Def<TankData> tank = page->SelectedTank()->Data();
  ASSERT_EQ(tank, Tank("Mudlark"));
  PlayOut();
  ui.Picture("tank_for_sale");
  ui.Tap(ui::Get<BuyButtonWindow>(), "_buyButton");
  PlayOut();
  ui.Picture("tank_bought");
  // Ownership is read before the resync, so it comes from the purchase itself and not from a
  // profile loaded afresh.
  EXPECT_TRUE(Profile().HasTank(tank));
  Resync();
  ExpectBothSidesAgree();
}

TEST_F(TankListTest, ThePriceOfATankFollowsTheEndOfASale) {
  SignInAs({.battles = 8});
  for (const ui::ScreenKey* screen : {&Screens::TankPreview, &Screens::TankList}) {
    SCOPED_TRACE(screen->Name());
    // The offer is added in each round because the round before has let it run out. It halves the
    // price: one of 3000 reads as 1500 while the minute lasts.
    Profile().Discounts().AddOffer({.StartDate = App::ServerTime(),
                                    .EndDate = App::ServerTime().AddMinutes(1),
                                    .Discounts = {std::make_shared<SimpleDiscount>(0.5f)},
                                    .ActiveCondition = {{.tankTier = {1, 2}}}});
    // The tank is chosen before the screen opens, so that the buy panel shows the price that is
    // compared below.
    ui::Get<TankListWindow>()->TakeAdvise(Tank("Mudlark"));
    Open(*screen);
    const Ref panel = ui::Get<BuyButtonWindow>();
    const int price = Tank("Mudlark")->BaseStoreInfo().SoftCurrency().OriginalValue();
    EXPECT_EQ(ui.TextOf(panel, "_buyButton/_amount"), Format("{0:N0}", price / 2));
    // Two minutes outlast the offer of one. The screen stays open, so the panel itself must notice
    // the end and return to the full price during RunFor.
    PassTime(TimeSpan::FromMinutes(2));
    RunFor(2);
    EXPECT_EQ(ui.TextOf(panel, "_buyButton/_amount"), Format("{0:N0}", price));
    ui.PressBack();
    ui.Settle();
  }
}

TEST_F(TankListTest, AnEmptyPreviewTellsWhetherTheFilterIsToBlame) {
  SignInAs({.battles = 8});
  // Gives the player each tank up to the tier. Replacing is allowed, so the second call may cover
  // tanks that the first one already added.
  const auto own = [this](int mostTier) {
    for (const Def<TankData>& tank : Catalogue::Current().tanks)
      if (tank->Tier() <= mostTier) Profile().Inventory().AddOrReplace(tank->CreateItem());
  };
  // With tier 1 owned and the filter set to tier 1 nothing is left to show, although higher tiers
  // are still for sale. Owning all tiers later empties the list without the filter's help, and the
  // text must change.
  own(1);
  Open(Screens::TankPreview);
  const Ref page = ui::Get<TankPreviewListWindow>();
  ui.Tap(page, "Filter");
  ui.Settle();
  ui.Tap(ui::Get<TankFilterPop>(), "Apply");
  ui.Settle();
  EXPECT_FALSE(page->SelectedTank());
  EXPECT_EQ(ui.TextOf(page, "_noTanks/_text"), "No tank fits the filter.");
  ui.Picture("tank_preview_filtered");
  ui.PressBack();
  ui.Settle();

  own(MaxTankTier());
  Open(Screens::TankPreview);
  EXPECT_FALSE(page->SelectedTank());
  EXPECT_EQ(ui.TextOf(page, "_noTanks/_text"), "You own every tank!");
  ui.Picture("tank_preview_empty");
}

TEST_F(TankListTest, TheUnlockingPopupNamesEachRequirementAndThePrice) {
  SignInAs({.battles = 8});
  const Ref popup = ui::Get<TankUnlockingPopup>();
  popup->UnlockingInfo(Tank("Monolith")->CreateItem());
  EXPECT_EQ(ui.TextOf(popup, "_price/_amount"), "120K");
  // The popup is filled a second time without being rebuilt, so the price of the tank before must
  // disappear when this one costs shreds.
  popup->UnlockingInfo(Tank("Crownbreaker")->CreateItem());
  App::ScreenManager()->AppendWindow(popup);
  ui.Settle();
  EXPECT_TRUE(ui.Visible(popup, "_rankCondition"));
  EXPECT_TRUE(ui.Visible(popup, "_vipCondition"));
  EXPECT_FALSE(ui.Visible(popup, "_price"));
  EXPECT_EQ(ui.TextOf(popup, "_shredPrice/_buyNumberTankShared"), "250");
  ui.Picture("tank_unlocking");
  ui.Tap(popup, "_rankCondition/_goButton");
  PlayOut();
  EXPECT_FALSE(popup->Active());
}

TEST_F(TankListTest, ANewTankIsMarkedUntilItIsSeen) {
  SignInAs({.battles = 8});
  const Def<TankData> mudlark = Tank("Mudlark"), galewind = Tank("Galewind");
  NewTanks::Remember(std::array{mudlark, galewind});
  // Being remembered is not enough to be new: the mark also depends on whether the tank can be
  // obtained. Galewind is therefore not new, yet stays in the list after Mudlark was seen.
  EXPECT_EQ(NewTanks::IsNew(*mudlark), IsObtainable(*mudlark));
  EXPECT_FALSE(NewTanks::IsNew(*galewind));
  NewTanks::MarkSeen(*mudlark);
  EXPECT_FALSE(NewTanks::IsNew(*mudlark));
  EXPECT_THAT(NewTanks::Listed(), testing::ElementsAre(galewind->UniqueId()));
}

TEST_F(TankListTest, ATankMayCostGemsAndShredsTogether) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  const Def<TankData> tank = Tank("Crownbreaker");
  // Meets the rank and the VIP condition and supplies gems, so that the number of shreds alone
  // decides whether the purchase goes through.
  const auto hold = [&](int shreds) {
    Become([&](Json& player) {
      player.Set("vipEndingDate", App::ServerTime().AddDays(3));
      player.Set("hardCurrency", 1000);
      player.Set("tankShredCurrency", shreds);
      player.Set("rankId", IdOf(tank->UnlockedRank()));
    });
  };
  // The tank costs 250 shreds, so 10 lead to the popup for getting more, and the later 300 leave
  // 50.
  hold(10);
  Open(Screens::TankStore);
  ui::Get<TankCollectionWindow>()->OnSortChanged(4);
  ui.Settle();
  ui.Picture("tanks_shreds");
  for (TankCollectionItem* card : ui::Get<TankCollectionWindow>()->Cards()) {
    if (card->Tank()->Data() != tank) continue;
    EXPECT_TRUE(ui.Visible(card, "_hardTankShardItem"));
    card->OnClick();
    break;
  }
  ui.Settle();
  PlayOut();
  ui.Picture("tank_for_shreds");
  // Confirms a question if one is open and passes on if there is none, so the same steps serve the
  // refused and the successful purchase.
  const auto buy = [&] {
    ui.Tap(ui::Get<BuyButtonWindow>(), "_buyButton");
    ui.Settle();
    for (PopUpBuilder* question : world.FindAll<PopUpBuilder>())
      if (question->ActiveInHierarchy()) ui.Tap(question, "_buttons[1]");
    ui.Settle();
  };
  buy();
  EXPECT_TRUE(ui::Get<TokenAcquisitionPopup>()->Active());
  ui.Picture("tank_shreds");
  ui.PressBack();
  ui.Settle();

  hold(300);
  ui.Settle();
  buy();
  PlayOut();
  EXPECT_TRUE(Profile().HasTank(tank));
  EXPECT_EQ(Profile().TankShredCurrency(), 50);
  ExpectBothSidesAgree();
}

// Half of the battles won, nothing bought and nothing paid.
TEST_F(TankListTest, TenBattlesPayForTheSecondTankAndTheFirstSkill) {
  constexpr int kBattles = 10;
  const LeagueData& league = *App::Leagues()[0];
  // Five wins and five losses: with 100 coins for a win and 60 for a loss this gives 5 * 160 =
  // 800. The number of battles must stay even, or the halving would lose one.
  const int coins = kBattles / 2 * (league.RewardWin() + league.RewardLose());
  const int points = kBattles / 2 * (league.TechPointsWin() + league.TechPointsLose());
  // Starts at the largest int, so that finding no tank of tier 1 fails the comparison instead of
  // passing it.
  int cheapest = INT_MAX;
  for (const auto& tank : Catalogue::Current().tanks)
    if (tank->AssetName() != "Thistle" && tank->Tier() == 1)
      cheapest = std::min(cheapest, tank->BaseStoreInfo().SoftCurrency().Value());
  EXPECT_GE(coins, cheapest);

  // One kill a battle also opens the second stand, and the first tank that is for sale.
  const int score = kBattles * ScoresMath::KillScore(false, 1);
  const auto& stand = User::Activity::Current().BuildFactoryData->equipTanks.front();
  EXPECT_GE(score, stand.rank->ScoreNeeded());
  EXPECT_GE(kBattles, stand.battleTotal);
  EXPECT_GE(score, Tank("Skitter")->UnlockedRank()->ScoreNeeded());

  for (const TechTreeNode* node : Tank("Thistle")->TechTreeInfo().AllNodes()) {
    if (node->Name() != "Hardened") continue;
    // A skill can't be had without the steps before it, so the points must cover the sum along its
    // path: steps of 20, 30 and 50 would need 100.
    int price = 0;
    for (const TechTreeNode* step : node->Path())
      price += step->BaseStoreInfo().TechPoints().Value();
    EXPECT_GE(points, price);
  }
}

}  // namespace
