/*
 * Checks what comes up by itself on the home screen: toasts, reminders, presents, unlocked
 * features and offers, and how often each may come. Most of them wait in a queue until the home
 * screen is free, so the tests leave for the store and return, or close other popups, until the
 * expected one is on top. Where a daily gate or the server's clock decides, the test opens the
 * gate or moves the time itself. Rest brings the stack back to the home screen between attempts,
 * and so also closes a popup that was just seen.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/hosts/hosts.h"
#include "app/menu_flags.h"
#include "app/menus/gate.h"
#include "app/scenes.h"
#include "commerce/first_pay/first_iap_bonus_popup.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "commerce/store/window/store_window.h"
#include "commerce/vip/vip_level_info_window.h"
#include "commerce/vip/vip_notices.h"
#include "data/activity/activity.h"
#include "data/gear/drone_data.h"
#include "data/packs/coupon_data.h"
#include "data/progress/medal_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/canvas_group.h"
#include "events/xmas/xmas_event_manager.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/home/battle_pack_garage_sync.h"
#include "garage/home/daily_popups.h"
#include "garage/home/debt.h"
#include "garage/home/first_pay_conditions.h"
#include "garage/home/home_fixture.h"
#include "garage/rewards/reveal/new_tank.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/unlocks/function_unlock_anim_status.h"
#include "garage/unlocks/function_unlock_popup.h"
#include "garage/unlocks/get_new_tank_window.h"
#include "local_server/world/calendar.h"
#include "profile/inventory/inventory.h"
#include "social/mail/notice_board.h"
#include "support/game/reveal.h"

namespace {

using testing::ElementsAre;

TEST_F(Home, ToastsQueueUpInTheirOrder) {
  Enter();
  GameEventsController& toasts = App::GameEventsController();
  const auto feed = ui::Get<NotificationsController>();
  // Toasts from the sign-in must be gone first, since the whole list is compared below.
  ASSERT_TRUE(PlayUntil([&] { return feed->Notifications().empty(); }));
  // This one is raised first but expected last, so the feed orders toasts by more than their
  // arrival.
  toasts.PlainTextPrompt("Ready");
  toasts.PartyCreated("<b>Eve");
  // The help for something unknown, the filled bank and the discount prompt add no line to the
  // expected list.
  toasts.ClanHelp("Ann", "unknown");
  toasts.PiggyDeposit(PiggyBank::PiggyEvent::Filled, 1);
  toasts.PiggyDeposit(PiggyBank::PiggyEvent::Upgrade, 4);
  toasts.MissionPrompt(GameEventsController::GameEvents::Discount);
  // No toast is asked for here; the change of the points has to raise it.
  Profile().SetVipPoints(Profile().VipPoints() + 30);
  Wait(0.5);
  std::vector<std::string> waiting;
  for (const auto& toast : feed->Notifications()) waiting.push_back(toast.message);
  // The name is <b>Eve. An empty pair of bold tags is put in after its first bracket, so the text
  // shows as typed and does not turn bold.
  EXPECT_THAT(waiting, ElementsAre("<<b></b>b>Eve invites you to a squad", "+4 in your piggy bank",
                                   "VIP points: +30", "Ready"));
  ui.Picture("home_toast");

  // With the energy already full, the reward of 3 fuel is not presented, and only the gems are
  // left to collect.
  Profile().SetEnergy(Profile().MaxEnergy());
  toasts.AppUserProfileADFuelRewerd(3);
  toasts.AppUserProfileADHardRewerd(5);
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Gems x5"));
}

TEST_F(Home, TheVipPointsForTheLoginArriveOnAnyPage) {
  Enter();
  // The flag is set before the points rise, so that the rise counts as the one for the login.
  App::isClainVipPoint() = true;
  Profile().SetVipPoints(Profile().VipPoints() + 5);
  // The player leaves for the store straight away, and the animation must play there without
  // taking him back home.
  ui.Tap(Top(), "_storeButton");
  const auto arrival = ui::Get<VipPointAnimPopup>();
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(arrival, "_arrival"); }, 30));
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::Store));
  ui.Picture("vip_points_arrive");
  EXPECT_TRUE(PlayUntil([&] { return !arrival->ActiveInHierarchy(); }, 5));
}

TEST_F(Home, TheDebtReminderComesOnce) {
  Enter();
  Profile().SetSoftCurrency(-1);
  // The reminder comes on the return to the home screen, so a visit goes to the store and back and
  // then gives the queue two seconds.
  const auto visitStore = [&] {
    ui.Tap(Top(), "_storeButton");
    ui.Settle();
    ui.Tap(Top(), "_backButton");
    Wait(2);
  };
  visitStore();
  // Other popups may come first. Each is closed once the windows stand still, until the reminder
  // is on top.
  ASSERT_TRUE(PlayUntil([&] {
    const bool isOnTop = Stack().IsOnTop(ui::Get<DebtPopUpWindow>());
    if (!isOnTop && Stack().Count() > 1 && !ui.WindowsMove()) Stack().Back();  // Another's turn.
    return isOnTop;
  }));
  ui.Settle();
  ui.Picture("debt");
  ui.Tap(ui::Get<DebtPopUpWindow>(), "Store");
  ui.Settle();
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::Store));
  ui.PressBack();
  ui.Settle();
  // The debt is still there on the second visit. With one page on the stack, nothing has come up
  // over the home screen.
  visitStore();
  EXPECT_EQ(Stack().Count(), 1);
}

TEST_F(Home, TheNoticeBoardOpensByItselfOnceForNewsAndNewNotices) {
  // To the day whose news open it, too. A new player has no new notices yet.
  const LocalServer::Schedule weeks{.every = LocalServer::Days(28)};
  // The clock stops one day before the next 28-day period starts. If that start is ten days away,
  // nine days pass here.
  PassTime(weeks.Next(Time::Device().Utc()).start - Time::Device().Utc() - TimeSpan::FromDays(1));
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  // The days add up from call to call. The five calls look at days 0, 1, 1, 2 and 9 after the
  // sign-in, and the news begin on day 1.
  const auto opensAfter = [this](int days) {
    PassTime(TimeSpan::FromDays(days));
    Resync();
    // The answers must be in before the garage opens, or the popups could be chosen from old data.
    EXPECT_TRUE(PlayUntil([] { return !AwaitsServer(); }));
    App::IsLogin() = true;  // As after a start.
    App::GoToMenus(App::MenusScreen::Garage, false);
    Settle();
    const bool opens = PlayUntil(
        [this] {
          const bool isOpen = Stack().IsOnTop(App::NoticeWindow());
          // Popups ahead of the board are closed one by one, because it comes only when its turn
          // is reached.
          if (!isOpen && Stack().Count() > 1 && !ui.WindowsMove()) Stack().Back();
          return isOpen;
        },
        30);
    // The board is closed again, so the next call cannot mistake it for a new one.
    Rest();
    return opens;
  };
  EXPECT_FALSE(opensAfter(0));
  EXPECT_TRUE(opensAfter(1));
  // On this day it is the news list that must be showing.
  EXPECT_TRUE(ui.Part(App::NoticeWindow(), "_newsList").ActiveSelf());
  EXPECT_FALSE(opensAfter(0));
  EXPECT_FALSE(opensAfter(1));
  EXPECT_TRUE(opensAfter(7));
}

TEST_F(Home, TheVipClubOpensByItselfOnceADay) {
  Enter();
  const App::Gate gate(VipLevelInfoWindow::VipWindowdailyShow);
  // The gate may have been closed during Enter, so it is opened again before the attempt.
  gate.Open();
  ui.Tap(Top(), "_storeButton");
  Wait(2);
  // The gate closes when the page is shown and not when it is queued. Otherwise a page that never
  // got its turn would be lost for the day.
  EXPECT_TRUE(gate.IsOpen()) << "It has only been queued";
  ui.PressBack();
  ASSERT_TRUE(PlayUntil([] { return Stack().IsActiveScreen(Screens::VipLevelInfoScreen); }, 5));
  // The gate stays shut until the next midnight in server time, and not for 24 hours from now.
  EXPECT_EQ(gate.ClosedUntil(), App::ServerTime().Date().AddDays(1));
}

TEST_F(Home, APresentLeftInTheChristmasCalendarOpensItOnceInARun) {
  // Enter is not used here, because its Rest would close the very page that is awaited.
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  const auto comes = [this] {
    return PlayUntil([] { return Stack().IsActiveScreen(Screens::XmasEvent); }, 4);
  };
  EXPECT_TRUE(comes());
  Rest();
  App::GoToMenus(App::MenusScreen::Garage, false);  // As after a battle.
  Settle();
  EXPECT_FALSE(comes());
}

TEST_F(Home, AVisitAtANewLevelPromisesTheFirstPaymentsBonusOnce) {
  Enter({.battles = 10});
  const App::Gate today("FirstIapBonus");
  const auto comes = [&] {
    // The daily gate is opened before each attempt, so that only the level can keep the popup
    // away.
    today.Open();
    Resync();
    const auto popup = ui::Get<FirstIapBonusPopup>();
    const bool came = PlayUntil([&] { return Stack().IsOnTop(popup); }, 4);
    Rest();
    return came;
  };
  EXPECT_FALSE(comes()) << "The level has not changed";
  // The record goes from 10 battles to 15, which is enough for a new level once Resync has fetched
  // it.
  EditPlayer([](Json& record) { record.Set("totalBattles", 15); });
  EXPECT_TRUE(comes());
  EXPECT_FALSE(today.IsOpen());
  // The gate is open again, but the level is the same as at the last visit, so nothing comes.
  EXPECT_FALSE(comes());
}

TEST_F(Home, AWaitingCouponThatEndsSoonIsWarnedOf) {
  Enter();
  const auto coupon = App::HcRewardCoupons()[0]->CreateItem();
  // The coupon must end soon before it is queued, as the warning looks at those that are waiting.
  coupon->SetExpireTime(App::ServerTime().AddDays(1));
  Profile().PendingHcRewardCoupons().Enqueue(coupon);
  App::Get<DailyPopups>().ShowVipRewardExpireWindow();
  EXPECT_TRUE(PlayUntil([] { return Stack().IsOnTop(ui::Find<VipRewardExpireWindow>()); }, 5));
  // Showing the window closes its gate, which keeps it from coming again the same day.
  EXPECT_FALSE(App::Gate("VipRewardExpireWindow").IsOpen());
}

TEST_F(Home, TheBattlePackIsAskedForFiveTimesAndThenAtTheNextVisit) {
  Enter();
  constexpr auto kRoute = "metagame.metagameHandler.getBattlePack";
  const auto visitStore = [&] {
    ui.Tap(Top(), "_storeButton");
    ui.Settle();
    Rest();
  };
  // Earlier requests are forgotten, so the counts below start from zero.
  server->ForgetReceived();
  // Exactly five refusals are prepared, as many as there are attempts. A sixth request is answered
  // as usual.
  server->Next(kRoute, Mishap::Refuse, 5);
  App::Get<BattlePackGarageSync>().Sync(true);
  Wait(7);
  EXPECT_EQ(server->Received(kRoute).size(), 5);
  visitStore();
  // The first visit asks again and gets its answer. The second has nothing left to ask for, so the
  // total is 6 and not 7.
  visitStore();
  EXPECT_EQ(server->Received(kRoute).size(), 6);
}

TEST_F(Home, AShortageAfterTheVictoryGiftStartsTheFirstPurchaseOffer) {
  Enter({.battles = 2});
  // Without the gift among the finished tutorials, the offer must not start.
  Profile().Tutorials().clear();
  App::SetDayDateCondition();
  App::UpdateFirstPayCondition1State();
  EXPECT_FALSE(App::ShowFirstPayCondition2());
  Profile().Tutorials()["VictoryGift"] = {1};
  App::UpdateFirstPayCondition1State();
  Wait(0.5);
  EXPECT_TRUE(App::ShowFirstPayCondition2()) << "The shortage overrides the daily gate";
  // The same two calls are made once more. The offer is not shown a second time, but it still
  // counts as started.
  App::SetDayDateCondition();
  App::UpdateFirstPayCondition1State();
  EXPECT_FALSE(App::ShowFirstPayCondition2());
  EXPECT_TRUE(App::FirstPayStart());
}

TEST_F(Home, TheVipDroneIsGivenOnceAndGoesWithVip) {
  Enter();
  // The event is raised twice, but the drone may be asked for only once.
  for (int i = 0; i < 2; ++i) {
    Profile().GradeChanged.Raise();
    Wait(0.3);
  }
  auto drones = Profile().Inventory().Items<DroneItem>();
  // Only the drones that come free with VIP are kept. The veteran may own others, which would
  // spoil the count.
  std::erase_if(drones, [](const auto& drone) { return !drone->VIPFree(); });
  EXPECT_EQ(server->Received("metagame.userHandler.getFreeDrone").size(), 1);
  ASSERT_EQ(drones.size(), 1);

  // VIP runs out once in the garage and once during a battle. In the second case the drone must be
  // gone after the return.
  for (const bool inBattle : {false, true}) {
    Profile().SetVipEndingDate(App::ServerTime() + TimeSpan::FromSeconds(150));
    Profile().SetEquippedDrone(drones[0]);
    Wait(0.5);
    ASSERT_EQ(Profile().EquippedDrone(), drones[0]);
    if (inBattle) App::GoToBattle(Catalogue::Current().playDatas[0]);
    Settle();
    // VIP has 150 seconds left and 200 pass, so it is over by now.
    PassTime(TimeSpan::FromSeconds(200));
    if (inBattle) App::GoToMenus(App::MenusScreen::Garage, false);
    Settle();
    Wait(0.5);
    EXPECT_EQ(Profile().EquippedDrone(), nullptr) << inBattle;
  }
}

TEST_F(Home, ANewTankIsPresentedInTheHall) {
  Enter();
  const auto& tanks = Catalogue::Current().tanks;
  // A tank with an accessory weapon is chosen, because the panel for that weapon is checked below.
  const Def<TankData> tank = *std::ranges::find_if(tanks, [](const Def<TankData>& each) {
    return each->AccessoryWeaponType() != AccessoryWeapon::Null;
  });
  ui.Tap(Top(), "_storeButton");
  // The tank is presented while the store is open. It has to wait there and come up only after the
  // return home.
  Rewards::PresentNewTank(tank, true);
  Wait(1);
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::Store));
  ui.PressBack();
  ASSERT_TRUE(PlayUntil([] { return Stack().IsActiveScreen(Screens::GetNewTank); }, 5));
  Wait(3);
  const auto window = ui::Get<GetNewTankWindow>();
  EXPECT_EQ(ui.TextOf(window, "_title"), tank->Title());
  EXPECT_TRUE(ui.Visible(window, "_subWeaponPanel"));
  ui.Picture("new_tank");
  ui.Tap(window, "Continue");
  Wait(2);
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::GarageHome));
  ui.Picture("home_after_new_tank");

  // However soon another page follows, the hall gets its own tank back.
  GarageTankSelectController& hall = *App::GarageControllers()->GarageTankSelectController();
  // The name is copied, because the hall swaps the tank instance while another tank is presented.
  const std::string own = hall.TankInstance()->name;
  // The next page opens one, two or three frames after Back, to catch the hall at different stages
  // of putting its own tank back.
  for (const int frames : {1, 2, 3}) {
    window->Inter(tank, false);
    Wait(1);
    Stack().Back();
    Frames(frames);
    Stack().ShowScreen(Screens::Store);
    Rest();
    Wait(1);
    ASSERT_TRUE(hall.TankInstance());
    EXPECT_EQ(hall.TankInstance()->name, own) << frames;
  }
}

TEST_F(Home, ATankWhosePurchaseTheServerRefusedIsNotCelebratedAnyLonger) {
  Enter();
  // Nothing in this test gives the Monolith to the player, so it stands for a purchase that the
  // server did not accept.
  ui::Get<GetNewTankWindow>()->Inter(Catalogue::Current().Find<TankData>("Monolith"), false);
  Wait(1);
  ASSERT_TRUE(Stack().IsActiveScreen(Screens::GetNewTank));
  Resync();
  Wait(1);
  EXPECT_FALSE(Stack().IsActiveScreen(Screens::GetNewTank));

  // This tank belongs to the player also after the Resync, so its window must stay.
  ui::Get<GetNewTankWindow>()->Inter(Profile().EquippedTank()->Data(), false);
  Wait(1);
  Resync();
  Wait(1);
  EXPECT_TRUE(Stack().IsActiveScreen(Screens::GetNewTank));
}

TEST_F(Home, TheUnlockPopupTellsOfSomeFeaturesOnly) {
  Enter({.battles = 4});
  const auto popup = ui::Get<FunctionUnlockPopup>();
  // This is a copy, so its type can be changed below without touching the activity's own data. The
  // popup is given its address, so it has to live as long as the popup uses it.
  User::FunctionUnlockLocalData data = App::Activity().FunctionUnlockData.front();
  int taps = 0;
  Stack().AppendWindow(popup);
  popup->Setup(&data, [&] { ++taps; });
  popup->InitTutorial(TutorialType::Pattern);
  Wait(1);
  ui.Picture("feature_unlocked");
  ui.Tap(popup, "_button");
  ui.Settle();
  EXPECT_EQ(taps, 1);
  EXPECT_FALSE(Stack().IsOnTop(popup));

  // Ammo is not announced. Setup itself must take the window off the stack again, with no tap and
  // no frame in between.
  data.type = User::FunctionUnlockLocalData::Type::Ammo;
  Stack().AppendWindow(popup);
  popup->Setup(&data);
  EXPECT_FALSE(Stack().IsOnTop(popup));

  Profile().Tutorials().erase("skipTutorials");  // He would see every entry at once.
  SceneObject& entry = ui.Root().AddChild("Entry");
  // The group's alpha tells whether the entry can be seen: 0 while it waits for its feature and 1
  // after that.
  CanvasGroup& group = entry.AddComponent<CanvasGroup>();
  entry.AddComponent<FunctionUnlockAnimStatus>();
  Wait(0.5);
  EXPECT_EQ(group.Alpha(), 0);
  FunctionUnlockAnimStatus::TargetAppears().Raise(UnlockType::Chest);
  Wait(0.2);
  EXPECT_EQ(group.Alpha(), 0) << "another feature's";
  // The entry was given no type here, and it answers to this one.
  FunctionUnlockAnimStatus::TargetAppears().Raise(UnlockType::BuyUpgrades);
  Wait(0.2);
  EXPECT_EQ(group.Alpha(), 1);
}

}  // namespace
