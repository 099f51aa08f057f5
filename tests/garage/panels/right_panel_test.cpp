/*
 * Drives the garage's right-hand bar, and the popups that it brings up, in a running test world,
 * and checks what a player would see. The fixture adds plain test buttons whose news, rewards and
 * priority a test sets at will. The bar reacts over the following frames, so a test first changes
 * something, then lets frames or seconds pass, and only then looks. Popups are observed through
 * one shared window that takes the place of whichever popup a test declares.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/hosts/hosts.h"
#include "app/services.h"
#include "app/shared/show_rules.h"
#include "commerce/offer_buttons/offer_buttons.h"
#include "commerce/offer_buttons/value_pack.h"
#include "commerce/store/window/store_window.h"
#include "core/device/region.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/device/device.h"
#include "engine/graphics/particle_system.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "events/event_state.h"
#include "events/passport/passport_window.h"
#include "garage/home/home_fixture.h"
#include "garage/right_panel/garage_right_panel.h"
#include "metagame/records/events/timed_events.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

using testing::ElementsAre;

// A button whose answers are plain fields, so that a test can change them while the bar is
// running. It counts the syncs that reach it.
struct NewsButton final : RightBarButton {
  bool HasNews() override { return news; }
  bool HasReward() override { return reward; }
  void OnServerSyncDone() override { ++syncs; }

  bool news = false, reward = false;
  int syncs = 0;
};

struct RightPanelTest : GarageTest {
  RightPanelTest() { ui.Settle(); }

  // Puts a showable button of 228 by 80 into the bar. The size is set on the rectangle and on the
  // layout element alike, so it holds whichever of them is measured. Priority and visibility are
  // set before the insertion, so the bar sees them from the start.
  NewsButton& Insert(std::string name, int priority) {
    SceneObject& object = world.Create(std::move(name));
    RectOf(object).SetSize({228, 80});
    object.AddComponent<LayoutElement>().SetPreferredSize({228, 80});
    auto& button = object.AddComponent<NewsButton>();
    button.SetPriority(priority);
    button.SetCanShow(true);
    panel.InsertRightBarButton(&button);
    return button;
  }
  // The names of the inserted buttons that show, from the top.
  std::vector<std::string> Shown() {
    // The bar sorts and hides its buttons over some frames, so the names are read only after
    // thirty of them. They come in the order of the hierarchy, and hidden buttons are left out.
    Frames(30);
    std::vector<std::string> names;
    for (auto* button : panel.Object().GetComponentsInChildren<NewsButton>())
      names.push_back(button->Object().name);
    return names;
  }

  void Declare(RightPanelPopup kind) {
    // Every kind that is declared hands out the same window, so PopupComes can watch for any of
    // them.
    Service<RightPanelPopups>().windows[kind] = [this] { return AnyRef(&popup); };
  }
  bool PopupComes() {
    RunFor(2);
    const bool came = App::ScreenManager()->IsOnTop(&popup);
    // The window is closed whether it came or not, so that the next call starts without it and
    // cannot count an earlier popup again.
    App::ScreenManager()->Close(&popup);
    ui.Settle();
    return came;
  }

  ui::Driver ui{world};
  GarageRightPanel& panel = *ui::Get<GarageRightPanel>();
  ValuePackWindow& popup = *ui::Get<ValuePackWindow>();
};

TEST_F(RightPanelTest, ButtonsStandByPriorityAndThenInTheirOrderOfArrival) {
  // A lower number stands higher up: -3 comes before the two buttons of 5, and the largest int
  // comes last. The two with equal priority keep the order in which they were inserted.
  NewsButton& last = Insert("last", std::numeric_limits<int>::max());
  NewsButton& a = Insert("a", 5);
  Insert("b", 5);
  NewsButton& first = Insert("first", -3);
  // Inserting null adds nothing, so the list below still has four names.
  panel.InsertRightBarButton(nullptr);
  EXPECT_THAT(Shown(), ElementsAre("first", "a", "b", "last"));

  int changes = 0;
  a.EventChange.Bind(&a, [&] { ++changes; });
  // Setting the value that a button already has must not raise its change event, as each event
  // makes the bar do work.
  a.SetCanShow(true);
  a.SetPriority(5);
  EXPECT_EQ(changes, 0);
  // Now a is hidden, last moves from the end to 0 and so above b with its 5, and first is gone
  // altogether. Two names remain.
  a.SetCanShow(false);
  last.SetPriority(0);
  first.Object().DestroyNow();
  EXPECT_THAT(Shown(), ElementsAre("last", "b"));

  // A change in the frame in which the panel closes is not lost with its routine.
  a.SetCanShow(true);
  panel.Dismiss();
  ui.Settle();
  panel.Show();
  EXPECT_TRUE(a.ActiveSelf());
  // The content is set by hand, so that its absence after the sync shows that the sync has dropped
  // it.
  App::SetEventContent(std::make_shared<HandlerResponses::Metagame::EventContent>());
  Resync();
  EXPECT_EQ(a.syncs, 1);
  EXPECT_FALSE(App::EventContent());
}

TEST_F(RightPanelTest, ATapMeantForAButtonThatHasJustMovedIsNotTaken) {
  // The button is inserted once, when the lambda is made, and not at each call. What is captured
  // is the group that holds the buttons, which the bar locks as a whole.
  const auto takesTaps = [&group = *Insert("lower", 5).Object().Parent()] {
    return group.GetComponent<CanvasGroup>()->Interactable();
  };
  RunFor(1);
  EXPECT_TRUE(takesTaps());
  Insert("upper", -100);
  // Three frames after an insertion the lock must still hold. The second that passes in the other
  // steps is long enough for it to end.
  Frames(3);
  EXPECT_FALSE(takesTaps());
  // Closing the panel while taps are locked must not leave them locked for good.
  panel.Dismiss();
  RunFor(1);
  EXPECT_TRUE(takesTaps());
}

TEST_F(RightPanelTest, TheHintPointsAtNewsThatAreOutOfView) {
  std::vector<NewsButton*> buttons;
  // The priorities run from -100 to -92, so index 0 is the topmost of the nine and index 8 the
  // lowest. At 80 each they need 720 units of height, which is more than the view shows.
  for (int i = 0; i < 9; ++i) buttons.push_back(&Insert("row", -100 + i));
  // This row is in view at the top, so its reward needs no hint yet.
  buttons[1]->reward = true;
  RunFor(10);
  EXPECT_FALSE(ui.Visible(panel, "_topAnim") || ui.Visible(panel, "_bottomAnim"));

  buttons[8]->news = true;
  RunFor(9);
  EXPECT_TRUE(ui.Visible(panel, "_bottomAnim"));
  EXPECT_EQ(ui.TextOf(panel, "_bottomTip"), "Something new");

  // At the bottom the second row has left the view upwards, and the upper hint now names its
  // reward.
  ui.Get<ScrollView>(panel, "_scrollRect").ScrollToBottom();
  RunFor(9);
  EXPECT_TRUE(ui.Visible(panel, "_topAnim"));
  EXPECT_EQ(ui.TextOf(panel, "_topTip"), "A reward waits");
}

// Otherwise a player who follows the hint finds nothing that it could have meant.
TEST_F(Home, WhatTheHintCallsNewIsMarkedUntilItHasBeenOpened) {
  Enter({.battles = 12});
  const std::pair<const char*, const ui::ScreenKey*> rows[] = {
      {"PassportButton/_passportAlert", &Screens::MilitaryMerit},
      {"BattlePackButton/_alert", &Screens::Store}};
  for (const auto& [mark, screen] : rows) {
    SCOPED_TRACE(mark);
    // Looks the panel up at each call, since the screen changes in between.
    const auto isMarked = [&] { return ui.Visible(ui::Get<GarageRightPanel>(), mark); };
    EXPECT_TRUE(isMarked());
    Stack().ShowScreen(*screen);
    Wait(1);
    Rest();
    EXPECT_FALSE(isMarked());
  }
}

TEST_F(RightPanelTest, ParticlesRestWhileTheirButtonIsOutOfView) {
  std::vector<SceneObject*> sparks;
  for (int i = 0; i < 9; ++i) {
    SceneObject& spark = world.Create("spark");
    // The spark hangs below its row, so its own active state tells whether the bar has switched it
    // off.
    spark.SetParent(&Insert("row", -100 + i).Object());
    spark.AddComponent<ParticleSystem>();
    sparks.push_back(&spark);
  }
  Frames(30);
  auto& bar = ui.Get<ScrollView>(panel, "_scrollRect");
  bar.ScrollToBottom();
  Frames(2);
  EXPECT_FALSE(sparks.front()->ActiveSelf());
  EXPECT_TRUE(sparks.back()->ActiveSelf());
  bar.ScrollToTop();
  Frames(2);
  EXPECT_TRUE(sparks.front()->ActiveSelf());
  EXPECT_FALSE(sparks.back()->ActiveSelf());
}

TEST_F(RightPanelTest, ATipComesOnceForEachSignInWhileItsGateIsOpen) {
  Declare(RightPanelPopup::ChampionshipTip);
  // A closed gate shows nothing. With the gate open, two calls in a row still bring one popup, and
  // a later call brings none until the next sign-in.
  panel.ActiveChamionShipTip(false);
  EXPECT_FALSE(PopupComes());
  panel.ActiveChamionShipTip(true);
  panel.ActiveChamionShipTip(true);
  EXPECT_TRUE(PopupComes());
  panel.ActiveChamionShipTip(true);
  EXPECT_FALSE(PopupComes());

  App::SetDayDate(RightPanelPopups::kChampionshipGate, 1);
  // The stored 1 together with a gate date of today keeps the tip away even after a new sign-in.
  // After a little more than a day it comes again, and the stored value is back at 0.
  Service<Settings>().SetInt(App::ChampionshtipTipSaveKey(), 1);
  Resync();
  panel.ActiveChamionShipTip(true);
  EXPECT_FALSE(PopupComes());
  PassTime(TimeSpan::FromDays(1.01));
  panel.ActiveChamionShipTip(true);
  EXPECT_TRUE(PopupComes());
  EXPECT_EQ(Service<Settings>().GetInt(App::ChampionshtipTipSaveKey()), 0);
}

TEST_F(RightPanelTest, TheAnnouncementKeepsToItsRegionItsLevelAndItsCountForADay) {
  Declare(RightPanelPopup::Announcement);
  const auto announces = [&] {
    // The login flag is raised before each try, so that a refusal can only come from the region,
    // the level or the count.
    App::IsLoginToAnnouncementPopup() = true;
    panel.ShowPlayerAnnouncementPopup();
    return PopupComes();
  };
  // Two showings a day are allowed. The first try fails on the region, the next two use up the
  // count, and the fourth is refused until a day has passed.
  App::PlayerAnnouncementContditon() = {._timesOfDay = 2, ._levelLimit = 1};
  EXPECT_FALSE(announces());
  Service<Device>().region = "ru";
  ZRV::Region::UpdateInfo();
  EXPECT_TRUE(announces());
  EXPECT_TRUE(announces());
  EXPECT_FALSE(announces());
  PassTime(TimeSpan::FromDays(1.01));
  App::ProvideScreenHooks();  // As at the start of another visit.
  EXPECT_TRUE(announces());
  App::PlayerAnnouncementContditon()._levelLimit = 2;
  EXPECT_FALSE(announces());
}

TEST_F(RightPanelTest, OfferButtonsShowTheirOffersUntilTheTimeIsOver) {
  const auto pack = *std::ranges::find_if(
      App::Packs(), [](const auto& one) { return !one->OriginalTitle().empty(); });
  pack->SetExpirationTime(TimeSpan::FromHours(2));
  const auto item = pack->CreatePackItem();
  auto& rank = ui.Build<RightBarRankOfferButton>();
  Service<Settings>().DeleteKey("kLastRankChange");
  rank.SetUpInfo(item.get());
  EXPECT_FALSE(rank.CanShow());
  Service<Settings>().SetString("kLastRankChange", App::ServerTime().ToString());
  rank.SetUpInfo(item.get());

  auto& gems = ui.Build<DynamicOfferButton>();
  const auto usual = *std::ranges::find_if(App::Packs(), [](const auto& one) {
    return one->Category() == PackCategory::HardCurrency && one->BaseStoreInfo().IapId();
  });
  // Four times the gems under the same store id cost a quarter per gem, hence the 75% off below.
  gems.SetPack({.hard = 4 * usual->CreatePackItem()->HardCurrencyReward(),
                .purchaseInfo = {.iap = usual->BaseStoreInfo().IapId()->ToString()}});
  EXPECT_EQ(ui.TextOf(gems, "_discountText"), "-75%");
  // 7 instead of 8 is 12.5% off, and the fraction is dropped.
  EXPECT_EQ(SpecialOfferUtils::CalculateDiscount(7, 8), "12");
  gems.Setup();
  gems.SetExpirationDate(App::ServerTime().AddDays(2));
  EXPECT_EQ(gems.GetAvailableAmount(), std::numeric_limits<int>::max());
  auto& streak = ui.Build<OfferStreakButton>();
  streak.SetExpirationDate(App::ServerTime().AddHours(9));
  for (RightBarButton* button : std::initializer_list<RightBarButton*>{&rank, &gems, &streak}) {
    button->SetCanShow(true);
    panel.InsertRightBarButton(button);
  }
  RunFor(1);
  ui.Picture("right_panel_offers");

  // The pack was given two hours, so its button must leave the bar by itself.
  PassTime(TimeSpan::FromHours(2));
  Frames(30);
  EXPECT_FALSE(rank.ActiveSelf());

  // The line falls from 1 to 0. At one hour of two it stands at one half, which is 50 of 100, and
  // the expected 47 is 3 below that. Past the end the stock is 0 and not negative.
  const SpecialOfferQuantity stock{Curve::Linear(0, 1, 1, 0)};
  EXPECT_EQ(stock.GetAvailable(100, TimeSpan::FromHours(1), TimeSpan::FromHours(2), 3), 47);
  EXPECT_EQ(stock.GetAvailable(100, TimeSpan::FromHours(3), TimeSpan::FromHours(2), 3), 0);
  EXPECT_GT(SpecialOfferQuantity().GetAvailable(500, 0.5f), 0) << "An offer on sale is in stock";

  ui.Present<ValuePackWindow>("value_pack");
  auto& hint = ui.Build<ExtraFuelSlotOffers>();
  EXPECT_TRUE(hint.ActiveSelf());
  Profile().SetPaying(true);
  Frames();
  EXPECT_FALSE(hint.ActiveSelf());
}

}  // namespace
