/*
 * Tests what the menus build on: managers and their lifetimes, the refresh after a sync, followers
 * of the profile, claims, feeds, gates and analytics records. Claims and feeds get their answers
 * from tasks that the fixture keeps, so a test decides when and how each request ends. Time has
 * two sides here: RunFor plays frames, while PassServerTime moves just the server's clock, and the
 * feed test needs both.
 */
#include "app/managers.h"
#include "app/menus/claim.h"
#include "app/menus/feed.h"
#include "app/menus/follow_profile.h"
#include "app/menus/gate.h"
#include "app/scenes.h"
#include "app/services.h"
#include "commerce/purchase_analytics.h"
#include "commerce/store/store.h"
#include "core/server_clock.h"
#include "data/catalogue.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/storage/settings.h"
#include "match/captcha/bot_detector_controller.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "support/game/game_test.h"
#include "ui/screen_manager.h"

namespace {

using Framework::ActionTask;
using Framework::MakeTask;

struct MenusTest : GarageTest {
  using Amount = std::optional<int>;

  // Starts a request that stays open until the test ends it through the list, where it keeps its
  // place in the order of asking.
  TaskPtr<Amount> Ask() { return requests.emplace_back(MakeTask<ActionTask<Amount>>()); }
  // Moves the server's clock by synchronising it to a later time, without playing a frame.
  void PassServerTime(TimeSpan span) {
    Service<ServerClock>().Synchronise(ServerClock::Now() + span);
  }

  std::vector<std::shared_ptr<ActionTask<Amount>>> requests;
};

TEST_F(MenusTest, AManagerLivesAsLongAsItSays) {
  // One manager of each kind: the store must be the same object after the change of scene, while
  // the detector must be gone and replaced by a new one.
  const Ref store = &App::Store();
  const Ref detector = &App::Get<BotDetectorController>();
  App::GoToMenus();
  Settle();
  EXPECT_EQ(store.Get(), &App::Store());
  EXPECT_FALSE(detector);
  ASSERT_NE(App::Find<BotDetectorController>(), nullptr);

  // Once the manager is destroyed, Find answers with null and Get throws. For a type that is no
  // manager at all, as the button below, Find throws too.
  App::Get<BotDetectorController>().Object().DestroyNow();
  EXPECT_EQ(App::Find<BotDetectorController>(), nullptr);
  EXPECT_THROW(App::Get<BotDetectorController>(), InvalidOperationError);
  EXPECT_THROW(App::Find<Button>(), InvalidOperationError);
}

TEST_F(MenusTest, TheFeaturesRefreshOnceAfterASyncAndInTheirOrder) {
  // Drops the lines written during the set-up, so that the count below covers a single sync.
  log.Clear();
  Resync();
  std::vector<std::string> lines = log.Lines();
  std::erase_if(lines, [](const std::string& line) { return !line.contains("Refreshing "); });
  // Gives the position of the first matching line. The positions are iterators into the same
  // vector, so comparing them compares the order of the refreshes.
  const auto place = [&](std::string_view what) {
    return std::ranges::find_if(lines, [&](const auto& line) { return line.contains(what); });
  };
  EXPECT_EQ(log.Count("Refreshing user offers"), 1);
  EXPECT_TRUE(place("championships") < place("remote offers") &&
              place("remote offers") < place("free item") &&
              place("free item") < place("gashapon"));
}

TEST_F(MenusTest, AFollowerBindsOnceToEachProfile) {
  auto owner = std::make_unique<Tracked>();
  int binds = 0, heard = 0;
  App::FollowProfile(owner.get(), [&](User::LocalProfile& profile) {
    ++binds;
    profile.HardCurrencyChanged.Bind(owner.get(), [&] { ++heard; });
  });
  // The sync is announced while the profile is still the same, so the follower must not be bound a
  // second time.
  App::ServerSyncDone().Raise();
  EXPECT_EQ(binds, 1);
  Resync();
  // The new sync may have raised the event already, so counting starts afresh. A single call
  // afterwards shows that just one binding listens to the new profile.
  heard = 0;
  Profile().SetHardCurrency(Profile().HardCurrency() + 1);
  EXPECT_EQ(heard, 1);
  // With the owner gone, the next profile must not reach the follower: the count stays at two, one
  // for each profile it lived to see.
  owner.reset();
  Resync();
  EXPECT_EQ(binds, 2);
}

// Each case ends the request in its own way: with a good amount, none, a refused one, an error, a
// cancellation, or after the window has gone. Whatever happens, the button, the right to dismiss
// and the claim's id must be free again.
TEST_F(MenusTest, AClaimPaysOnceAndUndoesEverythingOnEveryPath) {
  const struct {
    std::function<void(ActionTask<Amount>&, Button&)> end;
    std::string outcome;
  } cases[] = {
      {[](auto& request, auto&) { request.Complete(5); }, "paid revealed "},
      {[](auto& request, auto&) { request.Complete(std::nullopt); }, "failed "},
      {[](auto& request, auto&) { request.Complete(-1); }, "failed "},
      {[](auto& request, auto&) { request.Throw(Error("The line is cut")); }, "failed "},
      {[](auto& request, auto&) { request.Cancel(); }, "failed "},
      {[](auto& request, Button& window) {
         // The window goes before the answer comes. The player is still paid, but there is nothing
         // left to reveal it on.
         window.Object().DestroyNow();
         request.Complete(5);
       },
       "paid "},
  };
  for (const auto& [end, expected] : cases) {
    const Ref button = &Add<Button>();
    std::string outcome;
    const App::ClaimSteps<Amount> steps{.id = "gift",
                                        .button = button,
                                        .forbidDismiss = true,
                                        .request = [&] { return Ask(); },
                                        .accepts = [](Amount amount) { return *amount > 0; },
                                        .pay = [&](Amount) { outcome += "paid "; },
                                        .reveal = [&](Amount) { outcome += "revealed "; },
                                        .failed = [&] { outcome += "failed "; }};
    EXPECT_TRUE(App::Claim(button.Get(), steps));
    // The second attempt is refused while the first is under way and sends no request, which the
    // count after the loop confirms.
    EXPECT_FALSE(App::Claim(button.Get(), steps));
    EXPECT_FALSE(button->Interactable() || App::ScreenManager()->CanDismiss());
    end(*requests.back(), *button);
    EXPECT_EQ(outcome, expected);
    EXPECT_TRUE(App::ScreenManager()->CanDismiss() && !App::IsClaiming("gift"));
    // In the last case the reference to the destroyed button is empty, so there is nothing to
    // check.
    EXPECT_TRUE(!button || button->Interactable());
  }
  EXPECT_EQ(requests.size(), std::size(cases));
}

TEST_F(MenusTest, AFeedKeepsItsDataAndRunsOnceMore) {
  App::Feed<Amount> feed{{.request = [&] { return Ask(); }}};
  int changes = 0;
  feed.Changed.Bind(&feed, [&] { ++changes; });
  // The first call sends a request. The other two come while it runs and share a single further
  // run, so there are two requests and not three.
  const auto first = feed.Refresh(), second = feed.Refresh(), third = feed.Refresh();
  ASSERT_EQ(requests.size(), 1u);
  // The answer ends the first refresh and starts the waiting one at once, without a frame in
  // between.
  requests[0]->Complete(7);
  ASSERT_EQ(requests.size(), 2u);
  EXPECT_TRUE(first->Result() && !second->IsFinished());
  // The failure ends both waiting refreshes without a result. The feed keeps the 7, reports no
  // second change and does not try again by itself.
  requests[1]->Throw(Error("The line is cut"));
  EXPECT_FALSE(second->Result() || third->Result() || feed.IsRefreshing());
  RunFor(6);
  EXPECT_EQ(requests.size(), 2u);
  EXPECT_EQ(feed.Data(), 7);
  EXPECT_EQ(changes, 1);
}

TEST_F(MenusTest, AFeedWaitsLongerWhileItsDateStaysInThePast) {
  DateTime served = ServerClock::Now().AddHours(1);
  int asked = 0;
  App::Feed<DateTime> feed{{.request =
                                [&] {
                                  ++asked;
                                  return Framework::CompletedTask(served);
                                },
                            .expires = [](DateTime date) { return date; },
                            .firstPause = 0.25}};
  feed.Refresh();
  RunFor(1);
  EXPECT_EQ(asked, 1);
  // The date has now run out while the server goes on giving the same one, so the feed asks again
  // and doubles its pause each time.
  PassServerTime(TimeSpan::FromHours(1));
  RunFor(3);  // At once, then after 0.25, 0.5 and 1 s.
  EXPECT_EQ(asked, 5);
  served = served.AddHours(1);
  RunFor(2);
  // The fifth request came 1.75 s after the expiry and its pause of 2 s ends at 3.75 s, which
  // falls within this run. The sixth answer is in the future, so the asking stops.
  EXPECT_EQ(asked, 6);
  PassServerTime(TimeSpan::FromHours(1));
  RunFor(0.5);
  // One request at once and one after 0.25 s: the good date has set the pause back to its first
  // length.
  EXPECT_EQ(asked, 8);
  // What runs out soon after a refresh is not kept for a pause.
  served = served.AddHours(1);
  feed.Refresh();
  PassServerTime(TimeSpan::FromHours(1));
  RunFor(0.1);
  EXPECT_EQ(asked, 10);
}

TEST_F(MenusTest, GatesOpenAtMidnightOrNever) {
  const App::Gate daily("Daily"), once("Once");
  EXPECT_TRUE(daily.PassOnceADay() && once.PassOnce());
  // Goes to one second before midnight: a full day less the time already passed today, less one
  // second. The two seconds added below cross into the next day.
  PassServerTime(TimeSpan::FromDays(1) - ServerClock::Now().TimeOfDay() - TimeSpan::FromSeconds(1));
  EXPECT_FALSE(daily.PassOnceADay());
  PassServerTime(TimeSpan::FromSeconds(2));
  EXPECT_TRUE(daily.PassOnceADay());
  EXPECT_FALSE(daily.IsOpen() || once.IsOpen());

  // The gate's date is stored under its name and the player's public id. A stored date far ahead
  // leaves the gate open, so it does not shut the player out until then.
  Service<Settings>().SetString("Daily_" + App::Env().PublicGUID(), "05.01.2099 0:00");
  EXPECT_TRUE(daily.IsOpen());
  // Another player has other keys, so a gate that the first one has passed is open again.
  App::Env().SetGUID("another");
  EXPECT_TRUE(App::Gate("Once").IsOpen());
}

TEST_F(MenusTest, EverythingOnSaleBecomesAnAnalyticsRecord) {
  using Goods = Analytics::Goods;
  const auto tank = Profile().EquippedTank();
  EXPECT_EQ(Analytics::GoodsOf(*tank).kind, Goods::Kind::Tank);
  EXPECT_EQ(Analytics::GoodsOf(BuyablePartUpgrade(tank, TankPartName{}, 1)).kind,
            Goods::Kind::PartUpgrade);
  int products = 0, energyPacks = 0;
  for (const Def<PackItemData>& pack : Catalogue::Current().packs) {
    // Dynamic packs are left out, and the checks below apply to the remaining ones.
    if (pack.As<PackDynamicItemData>()) continue;
    const auto item = pack->CreatePackItem();
    const Goods goods = Analytics::GoodsOf(*item);
    EXPECT_EQ(goods.id, pack->UniqueId());
    // Adds one for each pack with a product that has a price. The product is tested first because
    // it may be missing.
    products += goods.product && goods.product->expectedPriceDollars > 0;
    energyPacks += goods.packCategory == Goods::PackCategory::EnergyPack;
    // Nothing is checked about the record. The call must simply get through for each kind of pack,
    // here with a refused order.
    Analytics::ItemPurchased(*MakeTask<StoreOrder>(item, Currency::Hard), false, "Refused");
  }
  EXPECT_GT(products, 0);
  EXPECT_GT(energyPacks, 0);
}

}  // namespace
