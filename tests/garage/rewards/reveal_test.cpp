/*
 * Checks the popup that reveals rewards: how bundles become entries, how the cards turn, and how
 * pages queue, merge and close. Entries are gathered in ObtainData and FinishAdd opens the popup,
 * or adds to the page that is open; a list of chests is queued as separate pages instead.
 * CollectRewards then returns the texts of a page and leaves it closed. The tests share the one
 * popup of the fixture, so a page left open would spill into the next step, which is why many of
 * them end by counting a single screen. The later tests go through the App calls that also book
 * the reward.
 */
#include "support/game/reveal.h"

#include <gmock/gmock.h>

#include "app/services.h"
#include "data/progress/medal_data.h"
#include "data/rewards/annexes.h"
#include "engine/canvas/events/event_system.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/rewards/sample_rewards.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

using HandlerResponses::ChestRewards;
using testing::ElementsAre;

struct RevealTest : GarageTest {
  static ChestRewards Coins(int amount) { return {.softCurrency = amount}; }
  // Dealing uses entries up, so the data is taken by value and the caller keeps its own. Only
  // neighbours of the same kind are folded, so a kind that came up again later would appear twice
  // and fail the check.
  static std::vector<ItemType> Dealt(ObtainItemData data) {
    std::vector<ItemType> types;
    while (const auto entry = data.DealNext()) types.push_back(entry->type);
    types.erase(std::unique(types.begin(), types.end()), types.end());
    return types;
  }
  // Makes six cards: coins, gems, three power-up cards and a pattern for 36 hours. Each card's
  // index serves as its count as well. The tests below wait for exactly six faces.
  static ChestRewards FullChest() {
    const Catalogue& all = Catalogue::Current();
    ChestRewards chest{.softCurrency = 1200, .hardCurrency = 15};
    for (const int card : {1, 14, 24}) chest.cards[IdOf(all.powerUpCards[card])] = card;
    chest.specialPrizes.patternDecal = {{IdOf(all.tankPatterns[1]), 36}};
    return chest;
  }
  int FaceUp() const {
    return std::ranges::count_if(popup->Cards(), &ObtainCardRewardItem::IsFaceUp);
  }

  ui::Driver ui{world};
  Ref<ObtainItemPopupView> popup = ui::Get<ObtainItemPopupView>();
  GameScreen::ScreenManager& screens = *App::ScreenManager();
};

TEST_F(RevealTest, EachConverterDealsItsKindsInOrder) {
  using enum ItemType;
  LocalAnnex annex = EveryReward();
  annex.tanks.clear();
  EXPECT_THAT(
      Dealt(popup->ChangeToObtainItemData(annex)),
      ElementsAre(PointCurrency, Drone, TankShredCurrency, TankToken, Lottery, Coupon, CashCoupon,
                  Trail, Painting, Fuel_Infinite, Fuel_Point, Props, Ammo, HardCurrency,
                  SoftCurrency, Technology_Public, Technology_Private, Integral, VipPoint));
  ObtainItemData plain;
  // This converter fills the data it is given. It leaves out PointCurrency, CashCoupon, Trail and
  // Fuel_Point, and deals TankShredCurrency only after SoftCurrency.
  popup->SetRewardDisplay(annex, plain);
  EXPECT_THAT(Dealt(plain), ElementsAre(Drone, TankToken, Lottery, Coupon, Painting, Fuel_Infinite,
                                        Props, Ammo, HardCurrency, SoftCurrency, TankShredCurrency,
                                        Technology_Public, Technology_Private, Integral, VipPoint));
  // The third converter leaves out drones, lottery tickets, cash coupons, trails and
  // PointCurrency, and puts Fuel_Point behind the coins. Code that depends on the order must know
  // which converter it uses.
  EXPECT_THAT(Dealt(ObtainItemPopupViewUtils::GetObtainItemData(annex, false)),
              ElementsAre(TankShredCurrency, TankToken, Coupon, Painting, Fuel_Infinite, Props,
                          Ammo, HardCurrency, SoftCurrency, Fuel_Point, Technology_Public,
                          Technology_Private, Integral, VipPoint));

  const auto& chests = Catalogue::Current().chests;
  // The same chest twice becomes one entry with the number 2, so three chests make two entries.
  // The doubled one is found at index 1, behind the single one.
  const auto pool = ObtainItemPopupViewUtils::GetObtainItemData(
      {.chests = {chests[0], chests[1], chests[0]}}, true);
  ASSERT_EQ(pool.ItemCount(), 2);
  EXPECT_EQ(std::pair(pool.Entries()[1].data.Asset(), pool.Entries()[1].num),
            std::pair(chests[0].Asset(), 2));

  // The catalogue does not know this id, so each prize built with it has to be passed over without
  // an entry or a crash.
  const UniqueId unknown = UniqueId::GenerateName({}, "unknown");
  ChestRewards strange{
      .specialPrizes =
          {{{unknown}}, {unknown}, {{unknown, 1}}, {{unknown}}, {{unknown}}, {{unknown, 1}}},
      .championshipMedal = {{unknown, 1}}};
  strange.cards[unknown] = 1;
  ObtainItemData groups;
  popup->SetRewardDisplay(strange, groups);
  groups.Add(ObtainAmmoGroupData(5));
  groups.Add(ObtainAmmoGroupData(7));
  // The one entry proves two things: the unknown prizes added nothing, and the two ammo groups
  // were joined, 5 + 7 = 12.
  ASSERT_EQ(groups.ItemCount(), 1);
  EXPECT_EQ(groups.DealNext()->num, 12);

  popup->ObtainData = popup->ChangeToObtainItemData(annex);
  popup->ObtainData.Add(ObtainChampionshipMedalData(Catalogue::Current().championshipMedals[0], 3));
  popup->ObtainData.Add(ObtainSocialCardData(Catalogue::Current().socialCardItemDatas[0], 1));
  // The converter above dealt no chest although the annex holds one, so the two chests expected
  // below come from this line alone.
  popup->ObtainData.Add(ObtainChestData(chests[2], 2));
  popup->FinishAdd();
  RunFor(2);
  ui.Picture("reveal_everything");
  EXPECT_THAT(CollectRewards(*this),
              testing::IsSupersetOf({"Coins x300K", "Tier III medal", "Gold chest x2"}));
}

TEST_F(RevealTest, CardsTurnOneByOneAndCanBeSkipped) {
  int closed = 0;
  popup->SetRewardDisplay(FullChest(), popup->ObtainData);
  popup->SetupCloseCallback([&] { ++closed; });
  ASSERT_TRUE(popup->FinishAdd(true));
  // The cards lie face down at first. At 1.05 none has turned, and 0.45 later some have, but fewer
  // than four of the six.
  RunFor(1.05);
  EXPECT_EQ(FaceUp(), 0);
  ui.Picture("reveal_backs");
  RunFor(0.45);
  EXPECT_THAT(FaceUp(), testing::AllOf(testing::Gt(0), testing::Lt(4)));
  // Closing is refused while cards are still turning, so no card goes unseen.
  popup->Close();
  EXPECT_TRUE(popup->IsRevealing());
  ui.Tap(popup, "_skipBtn");
  RunFor(0.45);
  EXPECT_EQ(FaceUp(), 6);
  RunFor(1.2);
  ui.Picture("reveal_faces");
  // The pattern is dealt first, and its text ends with its 36 hours.
  EXPECT_THAT(CollectRewards(*this).front(), testing::EndsWith(" 36h"));
  EXPECT_EQ(closed, 1);
  EXPECT_EQ(screens.Count(), 1);
}

TEST_F(RevealTest, WhoHurriesThroughTheCardsStillSeesThem) {
  // A tap on the popup and the back key must behave alike, both with cards that turn and with
  // cards that lie open from the start.
  const std::function<void()> hurries[] = {[&] { EventSystem::Tap(popup->Object()); },
                                           [&] { ui.PressBack(); }};
  for (const auto& hurry : hurries) {
    for (const bool turns : {true, false}) {
      popup->SetRewardDisplay(FullChest(), popup->ObtainData);
      popup->FinishAdd(turns);
      // The comma keeps both steps under the if: only turning cards need to be skipped.
      if (turns) RunFor(0.9), ui.Tap(popup, "_skipBtn");
      ASSERT_TRUE(PlayUntil([&] { return FaceUp() == 6 && popup->CanClose(); }));
      // The first try comes as soon as all six faces are up, and the popup must still be there 0.3
      // later. Only the second, after a further pause, closes it.
      hurry();
      RunFor(0.3);
      EXPECT_TRUE(popup->IsRevealing());
      RunFor(1);
      hurry();
      RunFor(0.5);
      EXPECT_FALSE(popup->IsRevealing());
      EXPECT_EQ(screens.Count(), 1);
    }
  }
}

TEST_F(RevealTest, NoRewardIsLostOrShownTwiceHoweverThePopupIsUsed) {
  // Adds coins to whatever the popup holds and asks it to open, so it can be called with the popup
  // closed, open or about to close.
  const auto show = [&](int coins) {
    popup->ObtainData.Add(CommonData(ItemType::SoftCurrency, coins));
    popup->FinishAdd();
  };
  // With nothing added the popup must not open, and FinishAdd says so by returning false.
  EXPECT_FALSE(popup->FinishAdd());

  // A second reward joins the open page, and a callback opens the popup anew.
  show(1);
  // The callback runs once. If it ran again when its own page closed, another page of 3 coins
  // would come before the 4 below.
  popup->SetupCloseCallback([&] { show(3); });
  Frames(5);
  show(2);
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Coins x1", "Coins x2"));
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Coins x3"));

  // Queued pages replace the collection, empty ones are passed over, and a later reward waits.
  popup->SetRewardDisplay(std::vector{Coins(4), Coins(0), Coins(5)});
  show(0);
  show(6);
  for (const char* page : {"Coins x4", "Coins x5", "Coins x6"})
    EXPECT_THAT(CollectRewards(*this), ElementsAre(page));
  EXPECT_EQ(screens.Count(), 1);

  // It is opened anew while it may not close yet.
  auto guard = screens.ForbidDismiss(screens);
  show(7);
  popup->SetupCloseCallback([&] { show(8); });
  CollectRewards(*this);
  guard.Release();
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Coins x8"));

  // Besides the back key, the popup can be switched off from outside. Either way the callback must
  // run exactly once and no screen may stay behind.
  const std::function<void()> interruptions[] = {[&] { ui.PressBack(); },
                                                 [&] { popup->SetActive(false); }};
  for (const auto& interrupt : interruptions) {
    int closed = 0;
    show(9);
    popup->SetupCloseCallback([&] { ++closed; });
    RunFor(2);
    interrupt();
    RunFor(0.5);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(screens.Count(), 1);
  }
}

TEST_F(RevealTest, ABundleIsBookedOnceAndBeforeItIsShown) {
  const Def<AmmoData> ammo = Catalogue::Current().ammo[1];
  const auto shells = [&] { return Profile().Inventory().GetAmount(ammo->CreateItem()); };
  const int coins = Profile().SoftCurrency(), held = shells();
  LocalAnnex annex{.ammos = {{ammo, 10}}};
  annex.softCurrency = 100;
  ChestRewards chest = Coins(20);
  chest.specialPrizes.ammo = {{IdOf(ammo), 5}};
  // Both sources hold the same shell, so they are merged: 10 + 5 = 15 shells and 100 + 20 = 120
  // coins.
  popup->AddEmailAnnexMergeRewards(annex, std::vector{chest});
  // Checked before a frame runs: the shells are in the inventory before the popup shows them, so
  // closing the game early loses nothing.
  EXPECT_EQ(shells(), held + 15);
  EXPECT_THAT(CollectRewards(*this), ElementsAre(ammo->Title() + " x15", "Coins x120"));

  HandlerResponses::Email::Annex mail;
  mail.softCurrency = 30;
  // Energy and VIP points are shown as banners, not as cards, so the popup waits for both and then
  // holds only the coins.
  mail.energy = mail.vipPoints = 2;
  App::ClaimEmailAnnexRewards(mail);
  EXPECT_EQ(Profile().SoftCurrency(), coins + 150);
  RunFor(2.5);
  EXPECT_FALSE(popup->IsRevealing()) << "The two banners come first";
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Coins x30"));
  // The balance is the same as before the cards, 120 + 30 = 150 more than at the start, so showing
  // a reward books nothing.
  EXPECT_EQ(Profile().SoftCurrency(), coins + 150);

  // The coins add up to 20 + 1 + 20 = 41, and equal shells fall into one entry of 5 + 5 = 10.
  const ChestRewards sum = App::ChestRewardsCumulative(std::vector{chest, Coins(1), chest});
  EXPECT_EQ(sum.softCurrency, 41);
  EXPECT_EQ(sum.specialPrizes.ammo.at(0).amount, 10);
}

TEST_F(RevealTest, ABundleShowsEachOfItsChestsOnceAndLeavesNoWindowOpen) {
  const Def<ChestData> chest = Catalogue::Current().chests[0];
  using Pages = std::vector<std::vector<std::string>>;
  struct Case {
    bool isLocal;
    int gems, chests;
    Pages pages;
  };
  // The two forms differ in the gems: from a server annex they get a page of their own, while a
  // local annex puts them on the page of the first chest.
  const Case cases[] = {{false, 0, 1, {{"Coins x1"}}},
                        {false, 0, 3, {{"Coins x1"}, {"Coins x2"}, {"Coins x3"}}},
                        {false, 9, 2, {{"Gems x9"}, {"Coins x1"}, {"Coins x2"}}},
                        {true, 9, 2, {{"Gems x9", "Coins x1"}, {"Coins x2"}}}};
  for (const auto& [isLocal, gems, chests, pages] : cases) {
    SCOPED_TRACE(fmt::format("{} gems and {} chests", gems, chests));
    HandlerResponses::Email::Annex annex;
    annex.hardCurrency = gems;
    std::vector<ChestRewards> contents;
    // Chest number n holds n coins, so the pages show whether a chest was left out, repeated or
    // shown out of order.
    for (int number = 1; number <= chests; ++number) {
      annex.chests.push_back(IdOf(chest));
      contents.push_back({.softCurrency = number, .chestId = IdOf(chest)});
    }
    const int coins = Profile().SoftCurrency();
    isLocal ? App::ClaimEmailAnnexRewards(Utils::ConvertLocalAnnex(annex), contents)
            : App::ClaimEmailAnnexRewards(annex, contents);
    for (const auto& page : pages) EXPECT_EQ(CollectRewards(*this), page);
    EXPECT_TRUE(PlayUntil([&] { return screens.Count() == 1; }, 3));
    // The chests hold 1 + 2 + ... coins, so three of them must add exactly 3 * 4 / 2 = 6.
    EXPECT_EQ(Profile().SoftCurrency(), coins + chests * (chests + 1) / 2);
  }
}

TEST_F(RevealTest, ABundleWithAChestWaitsForTheOpenPopup) {
  popup->ObtainData.Add(CommonData(ItemType::SoftCurrency, 1));
  popup->FinishAdd();
  LocalAnnex annex;
  annex.hardCurrency = 9;
  // A bundle with a chest must not join the page that is already open. It waits until the single
  // coin is closed, then shows the gems and the chest's coins together.
  App::ShowAnnex(annex, {{.softCurrency = 2, .chestId = IdOf(Catalogue::Current().chests[0])}});
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Coins x1"));
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Gems x9", "Coins x2"));
}

}  // namespace
