// Every claim against everything that can happen to it. A new claim is one more row of `Claims`.
#include <gmock/gmock.h>

#include <valarray>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/requests/check_in.h"
#include "app/requests/exchanges.h"
#include "commerce/billing/billing_sheet.h"
#include "commerce/store/free/free_list_item.h"
#include "commerce/store/window/store_window.h"
#include "commerce/vip/vip_level_info_window.h"
#include "data/catalogue.h"
#include "data/missions/new_mission_data.h"
#include "data/packs/coupon_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "events/check_in/check_in_popup.h"
#include "events/event_state.h"
#include "events/gashapon/gashapon_chest_node.h"
#include "events/gashapon/gashapon_window.h"
#include "events/integral_shop/integral_shop_lottery_window.h"
#include "events/integral_shop/integral_shop_store_window.h"
#include "events/integral_shop/integral_shop_window.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/missions/missions_manager.h"
#include "events/missions/window/main_mission_item.h"
#include "events/missions/window/missions_window.h"
#include "events/missions/window/progress_bar_list_item.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_window.h"
#include "events/pve/commander_replica_manager.h"
#include "events/social_follow/follow_fackbook_popup.h"
#include "events/xmas/xmas_event_manager.h"
#include "events/xmas/xmas_event_window.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "garage/battle_pack/battle_pack_window.h"
#include "garage/chests/slots/chest_opening_pop_up.h"
#include "garage/chests/slots/chests_controller.h"
#include "garage/commanders/commander_manager.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "garage/rewards/claims/reward_coupon_claimer.h"
#include "garage/rewards/claims/vip_login_points_manager.h"
#include "garage/rewards/daily/check_in_pack_popup.h"
#include "garage/rewards/daily/daily_login.h"
#include "garage/rewards/daily/daily_login_window.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/lucky_wheel/lucky_wheel.h"
#include "local_server/world/calendar.h"
#include "metagame/records/events/integral_war.h"
#include "metagame/records/events/missions.h"
#include "metagame/records/events/pve.h"
#include "metagame/records/events/timed_events.h"
#include "metagame/records/game_data/store.h"
#include "metagame/session/metagame_handler_client.h"
#include "support/game/buyer_test.h"
#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"
#include "ui/popups/popup_builder.h"

namespace {

// One claim, described as data for ClaimMishapsTest. A round calls offer, connects anew, and then
// runs open and the claim twice, the second time always with a plain tap. The callbacks are stored
// and run much later, so they may capture by value only what is still valid then, such as string
// literals.
struct ClaimRow {
  // The name becomes part of the test's name, so it must be unique and consist of letters, digits
  // or underscores. The route is the one at which the mishaps are aimed, so it must be that of the
  // request which tap sends.
  std::string name, route;
  // Makes the same reward due on the server, however often it has been claimed before. The client
  // then connects anew.
  std::function<void(ClaimsTest&)> offer;
  // Optional. It fetches what the claim needs after a connect, and opens its window.
  std::function<void(ClaimsTest&)> open;
  // Does nothing when nothing is offered.
  std::function<void(ClaimsTest&)> tap;
  // Takes away whatever waits for the answer.
  std::function<void(ClaimsTest&)> close;
  // The player with whom the test signs in. A claim whose feature opens later asks for more
  // battles or for a veteran.
  LocalServer::ReadyPlayer player{.battles = 3};
  // What the server has paid so far, by the player's record. A reward with a chest needs a measure
  // that is not random.
  std::function<std::valarray<int>(const Json&)> paid = [](const Json& user) {
    // The values are subtracted one by one between two moments, so each row may count as many
    // things as it likes, in any fixed order.
    return std::valarray{user["softCurrency"].AsInt(), user["hardCurrency"].AsInt(),
                         user["vipPoints"].AsInt()};
  };
};

// GoogleTest prints the parameter with this to name the test.
void PrintTo(const ClaimRow& row, std::ostream* out) { *out << row.name; }

// Replaces a feature's stored state of the player on the server.
template <class State>
void PutState(ClaimsTest& test, State state) {
  // The state is replaced as a whole, so fields that a caller does not set return to their
  // defaults. The client learns of it only when it next connects.
  test.server->Transact([&](LocalServer::Transaction& transaction) {
    transaction.State<State>(test.kPlayer) = state;
  });
}

// A controller goes with the garage, as when a battle begins. The next `Get` makes a new one.
template <class Controller>
void DestroyController(ClaimsTest& test) {
  // The step of no time lets the destruction happen without moving the clock, so that a delayed
  // answer finds its controller gone.
  App::Get<Controller>().Destroy();
  test.world.Step(0);
}

// This and the other Stored types below have the shape in which the server keeps a feature's
// state. kKey names the record, and FIELDS lists what is written.
struct StoredLogins {
  static constexpr char kKey[] = "dailyLogin";
  int cycle = 0;
  DateTime start;
  std::vector<int> collected{-1};
  FIELDS(cycle, start, collected)
};

// The cycle decides which window the daily login opens, so the Window type has to fit it: 0 goes
// with the first week and 1 with the month. The cycle starts today with nothing collected.
template <class Window>
ClaimRow DailyLoginRow(std::string name, int cycle) {
  return {
      name,
      "metagame.metagameHandler.getDailyCheckinResponse",
      [=](ClaimsTest& test) { PutState(test, StoredLogins{cycle, App::ServerTime().Date(), {}}); },
      [](ClaimsTest& test) {
        // The window shows what the last refresh has fetched, so the refresh must be complete
        // before it opens.
        test.Await(App::Get<DailyLogin>().Refresh());
        DailyLogin::ShowWindow();
        EXPECT_TRUE(test.Shows(ui::Get<Window>()));
      },
      [](ClaimsTest& test) {
        // On the second try the reward has been collected and the button may be gone. Nothing is
        // tapped then.
        if (test.ui.Visible(ui::Get<Window>(), "_receiveButton"))
          test.ui.Tap(ui::Get<Window>(), "_receiveButton");
      },
      [](ClaimsTest& test) { test.ui.PressBack(); }};
}

struct StoredGift {
  static constexpr char kKey[] = "victoryGift";
  HandlerResponses::NovicePeriod period;
  FIELDS(period)
};

// The single claim has one step left, and the claim of all has four.
ClaimRow VictoryGiftRow(std::string name, bool claimAll) {
  return {
      name,
      "metagame.userHandler.claimNoviceReward",
      [=](ClaimsTest& test) {
        // The period runs from yesterday to tomorrow, so it is open now, whatever the time of day.
        StoredGift gift{{App::ServerTime().AddDays(-1), App::ServerTime().AddDays(1)}};
        // With steps 0, 1 and 3 collected, only step 2 can still be claimed. Otherwise the list
        // stays empty and all four wait.
        if (!claimAll) gift.period.rewardCollected = {0, 1, 3};
        PutState(test, gift);
        // Enough kills for each of the steps, so that only the collected list decides what is due.
        test.EditPlayer([](Json& user) { user.Set("totalKills", 50); });
      },
      [](ClaimsTest& test) { test.Await(App::GetMetagameHandlerClient().ClaimNoviceReward(-1)); },
      [=](ClaimsTest&) {
        // Called on the controller directly, without a window. That is why closing means to
        // destroy the controller.
        App::Get<GarageHomeClaimRewardController>().TryClaimNoviceReward(claimAll);
      },
      DestroyController<GarageHomeClaimRewardController>};
}

struct StoredKillTask {
  static constexpr char kKey[] = "killTask";
  int round = 0;
  HandlerResponses::Metagame::EventProgress info;
  FIELDS(round, info)
};

// The single reward of the kill task, claimed without a window like the victory gift.
ClaimRow KillTaskRow() {
  return {"KillTask",
          "metagame.eventHandler.claimEventReward",
          [](ClaimsTest& test) {
            // Read once, so that both ends of the period are measured from the same moment.
            const DateTime now = App::ServerTime();
            PutState(test, StoredKillTask{0, {now.AddDays(-1), now.AddDays(1)}});
            // The kills are the player's total, which a new round leaves in place. What makes the
            // reward due again is the fresh task record.
            test.EditPlayer([](Json& user) { user.Set("totalKills", 10); });
          },
          [](ClaimsTest& test) { test.Await(App::GetMetagameHandlerClient().GetEvents()); },
          [](ClaimsTest&) { App::Get<GarageHomeClaimRewardController>().TryClaimKillReward(); },
          DestroyController<GarageHomeClaimRewardController>};
}

// Has no key of its own, as it is stored only within StoredPasses.
struct StoredPass {
  HandlerResponses::MilitaryMerit record;
  FIELDS(record)
};

struct StoredPasses {
  static constexpr char kKey[] = "battlePasses";
  std::vector<StoredPass> held;
  FIELDS(held)
};

// The first level's coins wait in the season that runs.
ClaimRow PassRow() {
  return {"BattlePassLevels",
          "metagame.metagameHandler.claimMilitaryMerit",
          [](ClaimsTest& test) {
            // Starts from a copy of the season that runs, so that its id and dates are right, and
            // changes only the score and the rewards received. A running season is required here.
            HandlerResponses::MilitaryMerit pass = *PassportManager::RunningPass(0);
            pass.totalScores = 100;
            pass.receivedRewards.clear();
            PutState(test, StoredPasses{{{pass}}});
          },
          [](ClaimsTest& test) {
            // The window needs the new pass, so it is fetched before the screen is shown.
            test.Await(App::Get<PassportManager>().Refresh(0));
            test.Stack().ShowScreen(Screens::Passport);
            EXPECT_TRUE(test.Shows(ui::Get<PassportWindow>()));
          },
          [](ClaimsTest&) { ui::Get<PassportWindow>()->CollectAllReward(); },
          [](ClaimsTest& test) { test.ui.PressBack(); },
          {.battles = 8}};
}

ClaimRow VipCouponRow() {
  return {"VipCoupon",
          "metagame.storeHandler.claimHcRewardCoupon",
          [](ClaimsTest& test) {
            // The end is computed before the edit and captured by value, so both dates are the
            // same.
            test.EditPlayer([end = App::ServerTime().AddDays(3)](Json& user) {
              for (const char* key : {"vipEndingDate", "activeVipHcRewardExpiringDate"})
                user.Set(key, end);
              // A last login in the past would make login points due as well, as LoginPointsRow
              // shows. Their payment would then mix with that of the coupon.
              for (const char* key : {"lastLoginDate", "lastVipLoginDate"})
                user.Set(key, App::ServerTime());
              // Puts the first coupon of the catalogue back into the record, which makes it
              // claimable however often it was claimed before.
              user.Set("activeVipHcRewardId", IdOf(App::HcRewardCoupons()[0]));
            });
          },
          [](ClaimsTest& test) { test.PassTime(TimeSpan::FromSeconds(3)); },
          [](ClaimsTest&) { App::Get<RewardCouponClaimer>().ClaimHcRewardCoupon(); },
          DestroyController<RewardCouponClaimer>};
}

// After two battles, a player who takes the tutorials also gets the first login bonus.
ClaimRow LoginPointsRow(std::string name, int battles) {
  // There is nothing to open for this claim, so that step stays empty and GainOf skips it.
  return {name,
          "metagame.storeHandler.askForVipPointsLogin",
          [=](ClaimsTest& test) {
            test.EditPlayer([=](Json& user) {
              // Two days back lies on an earlier day at any hour, so the points for today are due.
              user.Set("lastLoginDate", App::ServerTime().AddDays(-2));
              // The points start from zero in each round. This does not disturb the gain, which is
              // measured from after the offer.
              user.Set("vipPoints", 0);
              if (battles == 2)
                user.Set("tutorials", Json::Object{{"TutorialRewards", Json::Array{1}}});
            });
          },
          {},
          [](ClaimsTest&) { App::Get<VipLoginPointsManager>().VippointReceive(); },
          DestroyController<VipLoginPointsManager>,
          {.battles = battles}};
}

// Its chests also fill the player's shells up to their limit.
ClaimRow CheckInPackRow() {
  return {
      .name = "CheckInPack",
      .route = "metagame.storeHandler.savePurchaseInfo",
      .offer =
          [](ClaimsTest& test) {
            // An empty list of bought offers makes the pack available again in the same cycle.
            test.EditPlayer(
                [](Json& user) { user.Member("extendRecord").Set("offerPacks", Json::Array{}); });
          },
      .open =
          [](ClaimsTest& test) {
            test.Await(App::GetCheckinInfo(false));
            test.Stack().AppendWindow(ui::Get<CheckInPackPopup>());
            EXPECT_TRUE(test.Shows(ui::Get<CheckInPackPopup>()));
          },
      .tap =
          [](ClaimsTest& test) {
            const auto popup = ui::Get<CheckInPackPopup>();
            const auto& button = test.ui.Get<Button>(popup, "_purchaseButton");
            // After the purchase the button is hidden or locked. The second try then goes past it
            // to BuyItem, which must not sell the pack again. No pay sheet is awaited in that
            // case.
            if (!button.ActiveInHierarchy() || !button.Interactable()) return popup->BuyItem();
            test.ui.Tap(popup, "_purchaseButton");
            ASSERT_TRUE(test.PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }));
            TestBilling().Sheet()->Choose(LocalBilling::Choice::Pay);
          },
      .close = [](ClaimsTest& test) { test.ui.PressBack(); },
      .paid =
          [](const Json& user) {
            // Counts the purchases on record, because what the chests add to the shells depends on
            // how many the player already had.
            return std::valarray{
                static_cast<int>(user["extendRecord"]["offerPacks"].Items().size())};
          }};
}

// Taps the button if the player could.
template <class Window>
auto TapIfShown(const char* button) {
  // The pointer is captured and not the text, so the name must be a literal that outlives the row.
  // Visibility is asked at the time of the tap, which lets the second try pass without doing
  // anything.
  return [=](ClaimsTest& test) {
    if (test.ui.Visible(ui::Get<Window>(), button)) test.ui.Tap(ui::Get<Window>(), button);
  };
}

// Used as the close step by rows that show a window: the player leaves it while the answer is on
// its way.
void PressBackKey(ClaimsTest& test) { test.ui.PressBack(); }

// One chest in the first slot, either ready or still locked. The early one uses another button and
// the route openChestEarlier instead of openChest.
ClaimRow SlotChestRow(std::string name, bool early) {
  return {.name = name,
          .route = fmt::format("metagame.metagameHandler.openChest{}", early ? "Earlier" : ""),
          .offer =
              [=](ClaimsTest& test) {
                // The early chest has ten minutes to go, and the ready one has been due for a
                // minute.
                const DateTime end = App::ServerTime().AddMinutes(early ? 10 : -1);
                // The opening takes fifteen minutes in all, so the early chest was started five
                // minutes ago and the ready one sixteen. Both delivery times are equal, so it
                // makes no difference whether the player has VIP.
                const Json chest = Json::Object{{"itemId", IdOf(App::UserProfile().GetChest(1))},
                                                {"rarity", "Common"},
                                                {"timeOpened", end.AddMinutes(-15)},
                                                {"deliverTime", end},
                                                {"deliverTimeNoVip", end}};
                test.EditPlayer([&](Json& user) {
                  // The other three slots are null, which stands for empty, so that only slot 0
                  // can be opened.
                  user.Set("chestSlots", Json::Array{chest, Json(), Json(), Json()});
                });
              },
          .open =
              [](ClaimsTest& test) {
                // The popup belongs to slot 0, the only one that the offer has filled.
                App::Get<ChestsController>().ShowChestPopUp(0);
                test.ui.Settle();
              },
          .tap = TapIfShown<ChestOpeningPopUp>(early ? "_openNowButton" : "_openButton"),
          .close = PressBackKey,
          .paid =
              [](const Json& user) {
                // The kinds of the cards are random, so all amounts are added up and only their
                // number counts.
                int cards = 0;
                for (const auto& [id, amount] : user["cardCollection"].Members())
                  cards += amount.AsInt();
                return std::valarray{cards};
              }};
}

// The stored state is the response record itself, to which only the key is added.
struct StoredBattlePack : HandlerResponses::BattlePack {
  static constexpr char kKey[] = "battlePack";
};

ClaimRow BattlePackRow() {
  return {
      .name = "BattlePack",
      .route = "metagame.metagameHandler.openBattlePack",
      .offer =
          [](ClaimsTest& test) {
            // A new id in each round makes this another pack, even if the last one was opened. It
            // starts with enough points to be opened.
            PutState(test, StoredBattlePack{{.id = UniqueId::Generate().ToString(),
                                             .level = 1,
                                             .startedAt = App::ServerTime(),
                                             .pointsAccumulated = 400}});
          },
      .open = [](ClaimsTest& test) { test.Await(App::BattlePackManager().BattlePackServerSync()); },
      .tap =
          [](ClaimsTest&) {
            // After the first claim the current pack has no points to open it with, and this check
            // turns the second try into nothing.
            if (App::BattlePackManager().CurrentPack()->CanBeOpened())
              ui::Get<BattlePackWindow>()->OpenBattlePack();
          },
      .close = [](ClaimsTest&) { ui::Get<BattlePackWindow>()->CloseView(); },
      .player = {.battles = 6},
      .paid = [](const Json& user) { return std::valarray{user["techTreePoints"].AsInt()}; }};
}

struct StoredWeek {
  static constexpr char kKey[] = "checkInWeek";
  int cycle = -1;
  FIELDS(cycle)
};

// A fresh record stands for a player who has not checked in yet, so the first day's reward is due
// again in each round.
ClaimRow CheckInRow() {
  return {"CheckIn",
          "metagame.metagameHandler.getCheckinInfo",
          [](ClaimsTest& test) { PutState(test, StoredWeek()); },
          [](ClaimsTest& test) {
            test.Await(App::GetCheckinInfo(false));
            test.Stack().AppendWindow(ui::Get<CheckInPopup>());
            EXPECT_TRUE(test.Shows(ui::Get<CheckInPopup>()));
          },
          TapIfShown<CheckInPopup>("_buyButton"),
          PressBackKey};
}

ClaimRow FollowRow() {
  return {"Follow",
          "metagame.metagameHandler.giveConcernFbReward",
          [](ClaimsTest& test) {
            // The reward has not been taken and can still be had for a day.
            test.EditPlayer([end = App::ServerTime().AddDays(1)](Json& user) {
              user.Set("concernFb", false);
              user.Set("concernFbRewardEndDate", end);
            });
          },
          [](ClaimsTest& test) {
            const auto popup = ui::Get<FollowFackbookPopup>();
            test.Stack().AppendWindow(popup);
            EXPECT_TRUE(test.Shows(popup));
            // The reward is collected with another button, which comes only some time after the
            // first has been tapped. TapIfShown returns a function, which is called here at once.
            // When the reward has been taken already, neither tap finds its button.
            TapIfShown<FollowFackbookPopup>("_goFackBookButton")(test);
            test.Wait(2.1);
          },
          TapIfShown<FollowFackbookPopup>("_collectRewardButton"),
          PressBackKey};
}

ClaimRow VipBoxRow() {
  return {
      .name = "VipBox",
      .route = "metagame.storeHandler.askForVipChestClaim",
      .offer =
          [](ClaimsTest& test) {
            // VIP must be running and the last chest must lie on an earlier day. Both login dates
            // are now, so that no login points become due beside the chest.
            test.EditPlayer([now = App::ServerTime()](Json& user) {
              user.Set("vipEndingDate", now.AddDays(3));
              user.Set("lastVipChestClaimDate", now.AddDays(-2));
              for (const char* key : {"lastLoginDate", "lastVipLoginDate"}) user.Set(key, now);
            });
          },
      .open =
          [](ClaimsTest& test) {
            test.Stack().ShowScreen(Screens::VipLevelInfoScreen);
            EXPECT_TRUE(test.Shows(ui::Get<VipLevelInfoWindow>()));
          },
      .tap = [](ClaimsTest& test) { test.ui.Tap(ui::Get<VipLevelInfoWindow>(), "_claimButton"); },
      .close = [](ClaimsTest& test) { test.ui.PressBack(); },
      .paid = [](const Json& user) { return std::valarray{user["techTreePoints"].AsInt()}; }};
}

// The default edition of -1 matches no edition of the item, so a fresh record means that the
// current one has not been claimed.
struct StoredFreeItem {
  static constexpr char kKey[] = "freeItem";
  int64_t edition = -1;
  FIELDS(edition)
};

ClaimRow FreeItemRow() {
  return {.name = "FreeItem",
          .route = "metagame.storeHandler.claimFreeItem",
          .offer = [](ClaimsTest& test) { PutState(test, StoredFreeItem()); },
          .open =
              [](ClaimsTest& test) {
                // The section is chosen before the screen appears, so the store opens on the one
                // that holds the free item.
                ui::Get<StoreWindow>()->ShowChests();
                test.Stack().ShowScreen(Screens::Store);
                EXPECT_TRUE(test.Shows(ui::Get<StoreWindow>()));
                test.Settle();
                test.Wait(0.1);
              },
          .tap =
              [](ClaimsTest&) {
                ui::Get<StoreWindow>()
                    ->Object()
                    .GetComponentsInChildren<FreeListItem>()
                    .at(0)
                    ->ClaimItem();
              },
          .close = [](ClaimsTest& test) { test.ui.PressBack(); },
          // The time of day decides the kind of the item.
          .paid =
              [](const Json& user) {
                // Adds up every kind that the item may be. The unit does not matter, as only the
                // difference between two moments is used.
                int sum = user["softCurrency"].AsInt() + user["hardCurrency"].AsInt();
                for (const char* goods : {"ammoCollection", "cardCollection"}) {
                  for (const auto& [id, amount] : user[goods].Members()) sum += amount.AsInt();
                }
                return std::valarray{sum};
              }};
}

// Three rows share this record. Each sets the day to today and fills only the list that it needs,
// so the missions of the other lists do not wait at the same time.
struct StoredMissions {
  static constexpr char kKey[] = "missions";
  int zoneMinutes = 0;
  DateTime day;
  std::vector<HandlerResponses::NewMissionState> missions;
  std::vector<HandlerResponses::DailyMissionState> daily;
  FIELDS(zoneMinutes, day, missions, daily)
};

// Shows the missions on a tab where nothing waits.
void OpenMissions(ClaimsTest& test) {
  // The missions come after the connect, so the window must not be opened before they are there.
  EXPECT_TRUE(test.PlayUntil([] { return App::MissionsManager().DailyMissions() != nullptr; }));
  test.Wait(0.3);
  // Chosen before the window opens. On the tab of the new missions, opening alone would collect
  // the reward before a mishap could be arranged.
  ui::Get<MissionsWindow>()->SetEnterPaging(MissionsWindow::MissionToggleType::SeniorMission);
  test.Stack().ShowScreen(Screens::MissionsScreen);
  EXPECT_TRUE(test.Shows(ui::Get<MissionsWindow>()));
}

// Entering the tab collects what waits there, once the rows have celebrated.
ClaimRow NewMissionRow() {
  return {"NewMission",
          "metagame.metagameHandler.claimNewMission",
          [](ClaimsTest& test) {
            // The mission is looked up in the catalogue by its asset name and has to exist there.
            const auto ready = *std::ranges::find(App::NewMissions(), "DailyFreeForAll",
                                                  [](const auto& one) { return one->AssetName(); });
            // Progress 2 of target 2 makes the mission complete, so it waits to be collected.
            PutState(test, StoredMissions{.day = App::ServerTime().Date(),
                                          .missions = {{.type = "NEWADDPERSONA",
                                                        .target = 2,
                                                        .refresh = true,
                                                        .progress = 2,
                                                        .missionId = IdOf(ready),
                                                        .category = "normal"}}});
          },
          OpenMissions,
          [](ClaimsTest& test) {
            if (!test.ui.Visible(ui::Get<MissionsWindow>(), "_tabs[0].button")) return;
            test.ui.Tap(ui::Get<MissionsWindow>(), "_tabs[0].button");
            // The claim starts a while after the tap, so time is moved on in steps of 0.1 until it
            // has begun. On the second try nothing is left to claim, and the limit of 2.2 seconds
            // ends the loop.
            const RealTime end = test.world.clock.Real() + 2.2;
            while (!App::MissionsManager().IsClaimNewMission() && test.world.clock.Real() < end)
              test.world.Step(0.1);
          },
          PressBackKey};
}

ClaimRow DailyMissionRow() {
  return {"DailyMission",
          "metagame.metagameHandler.claimDailyMissionReward",
          [](ClaimsTest& test) {
            // As with the new missions, the step is found by name and must be in the catalogue.
            const auto step = *std::ranges::find(App::Missions(), "completeMission1",
                                                 [](const auto& one) { return one->AssetName(); });
            PutState(test, StoredMissions{.day = App::ServerTime().Date(),
                                          .daily = {{2, IdOf(step), 2}}});
          },
          OpenMissions,
          [](ClaimsTest& test) {
            const auto steps =
                ui::Get<MissionsWindow>()->Object().GetComponentsInChildren<MissionStepItem>();
            // The list can be empty or the step already collected, and in both cases there is
            // nothing to tap.
            if (!steps.empty() && test.ui.Visible(steps[0], "_collectButton"))
              test.ui.Tap(steps[0], "_collectButton");
          },
          PressBackKey};
}

struct StoredMainChain {
  static constexpr char kKey[] = "mainMissions";
  int claimed = 0;
  FIELDS(claimed)
};

ClaimRow MainMissionRow() {
  return {"MainMission",
          "metagame.userHandler.claimMainMission",
          [](ClaimsTest& test) {
            // Sets the chain back to its beginning. The second record has no missions, so that no
            // other reward waits in the window.
            PutState(test, StoredMainChain());
            PutState(test, StoredMissions{.day = App::ServerTime().Date()});
          },
          [](ClaimsTest& test) {
            // The chain has a request of its own, which must be answered before the window is
            // shown.
            test.Await(App::GetMetagameHandlerClient().GetMainMissionTask());
            OpenMissions(test);
          },
          [](ClaimsTest& test) {
            const auto item =
                ui::Get<MissionsWindow>()->Object().GetComponentsInChildren<MainMissionItem>();
            if (!item.empty() && test.ui.Visible(item[0], "_collectButton"))
              test.ui.Tap(item[0], "_collectButton");
          },
          PressBackKey};
}

// The names of the collected rewards are the numbers of the days, and big_0 to big_2 for the big
// ones.
struct StoredXmas {
  static constexpr char kKey[] = "xmasEvent";
  int64_t edition = -1;
  std::vector<std::string> collected;
  FIELDS(edition, collected)
};

// Everything but one of the three big rewards has been collected.
void OfferBigXmasReward(ClaimsTest& test, int offered) {
  // The visits count only for the edition in which they were made, so the number is taken from the
  // same schedule of 28 days at the server's present time.
  const LocalServer::Schedule schedule{.every = TimeSpan::FromDays(28)};
  StoredXmas visits{schedule.Latest(App::ServerTime()).number};
  // Writes 0 to 27, and then the big rewards other than the offered one. With offered at 0 these
  // are big_1 and big_2, so big_0 is the single reward left.
  for (int day = 0; day < 28; ++day) visits.collected.push_back(std::to_string(day));
  for (int big = 0; big < 3; ++big)
    if (big != offered) visits.collected.push_back(fmt::format("big_{}", big));
  PutState(test, visits);
}

ClaimRow XmasRow() {
  return {
      "ChristmasGift",
      "metagame.storeHandler.xmasEventCollectBigReward",
      [](ClaimsTest& test) { OfferBigXmasReward(test, 0); },
      [](ClaimsTest& test) {
        // The event's data arrive some time after the connect, and the screen needs them.
        EXPECT_TRUE(test.PlayUntil([] { return App::Get<XmasEventManager>().Data() != nullptr; }));
        test.Wait(0.3);
        test.Stack().ShowScreen(Screens::XmasEvent);
        EXPECT_TRUE(test.Shows(ui::Get<XmasEventWindow>()));
      },
      [](ClaimsTest& test) {
        const auto cells =
            ui::Get<XmasEventWindow>()->Object().GetComponentsInChildren<XmasBigCell>();
        // The first cell belongs to the reward number 0 that the offer has left open.
        if (!cells.empty() && test.ui.Visible(cells[0], "_collectPanel"))
          test.ui.Tap(cells[0], "_collectPanel");
      },
      PressBackKey,
      {.battles = 8}};
}

// A season in which so much has been drawn and bought.
struct StoredWarShop {
  static constexpr char kKey[] = "pointsWarShop";
  // Season and refill are computed when the record is made, from the server's clock at that time.
  // A row must therefore create it within its offer step and not when the rows are listed.
  int64_t season =
      LocalServer::Schedule{.every = TimeSpan::FromDays(14), .offset = TimeSpan::FromDays(14)}
          .Latest(Now())
          .number;
  int64_t refill = LocalServer::Schedule{.every = TimeSpan::FromDays(3)}.Latest(Now()).number;
  int luck = 0;
  std::vector<int> drawn;
  IdMap<int> boughtInSeason;
  FIELDS(season, refill, luck, drawn, boughtInSeason)

  static DateTime Now() { return App::ServerTime(); }
};

// The id under which the war points are kept in the player's token collection.
constexpr char kWarPoints[] = "b9b3c3cf-335f-8839-b0b9-1ea30edf1b40";

// Gives a full purse, and says what has been spent since.
void FillPurse(ClaimsTest& test, int warPoints = 1000) {
  // The amounts are set and not added, so each round begins with the same purse whatever the last
  // one has cost.
  test.EditPlayer([=](Json& user) {
    user.Member("tokenCollection").Set(kWarPoints, warPoints);
    user.Set("hardCurrency", 1000);
    user.Set("pointCurrency", 1000);
  });
}
// The balances are negated so that spending counts as a positive gain. If gems fall from 1000 to
// 900, the values are -1000 and -900, and the difference is 100.
std::valarray<int> SpentOf(const Json& user) {
  return std::valarray{-user["tokenCollection"][kWarPoints].AsInt(), -user["hardCurrency"].AsInt(),
                       -user["pointCurrency"].AsInt()};
}

void OpenWarShop(ClaimsTest& test) {
  // The shop can be shown only some time after a connect, when its data have come.
  EXPECT_TRUE(test.PlayUntil([] { return App::IntegralShopManager().CanShow(); }));
  test.Wait(0.3);
  // Without the animation the result of a draw shows at once, so the waiting times do not depend
  // on it.
  App::IntegralShopManager().IsSkipLotteryAni = true;
  App::IntegralShopManager().ShowIntegralWindow();
  EXPECT_TRUE(test.Shows(ui::Get<IntegralShopWindow>()));
}

// The prize is random, so the price is what is counted.
ClaimRow PointsLotteryRow() {
  return {.name = "PointsLottery",
          .route = "metagame.integralStoreHandler.lottery",
          .offer =
              [](ClaimsTest& test) {
                // A new record in each round, with no prizes drawn. The purse holds only 30 war
                // points, which limits how often the claim and the second try can draw.
                PutState(test, StoredWarShop());
                FillPurse(test, 30);
              },
          .open = OpenWarShop,
          .tap =
              [](ClaimsTest& test) {
                const auto lottery = ui::Get<IntegralShopWindow>()->LotteryWindow();
                if (test.ui.Visible(lottery, "_playOnce")) test.ui.Tap(lottery, "_playOnce");
              },
          .close = PressBackKey,
          .player = LocalServer::ReadyPlayer::Veteran(),
          .paid =
              [](const Json& user) {
                return std::valarray{-user["tokenCollection"][kWarPoints].AsInt()};
              }};
}

ClaimRow PointsRefillRow() {
  return {.name = "PointsRefill",
          .route = "metagame.integralStoreHandler.buyResetlottery",
          .offer =
              [](ClaimsTest& test) {
                // Two prizes have been drawn, so there is something to refill. A fresh lottery
                // would not need it.
                PutState(test, StoredWarShop{.drawn = {2, 3}});
                FillPurse(test);
              },
          .open = OpenWarShop,
          .tap =
              [](ClaimsTest& test) {
                const auto lottery = ui::Get<IntegralShopWindow>()->LotteryWindow();
                // After a refill the button is gone. Returning here also avoids waiting for a
                // question that will not come.
                if (!test.ui.Visible(lottery, "_resetButton")) return;
                test.ui.Tap(lottery, "_resetButton");
                // The refill costs something, so the game asks first, and the request is sent only
                // after the answer.
                test.ui.Agree();
              },
          .close = PressBackKey,
          .player = LocalServer::ReadyPlayer::Veteran(),
          .paid = SpentOf};
}

struct StoredWarBattles {
  static constexpr char kKey[] = "pointsWarBattles";
  HandlerResponses::IntegralWarData counts;
  FIELDS(counts)
};

// One more purchase is left today.
ClaimRow WarBattlesRow() {
  return {.name = "PointsWarBattles",
          .route = "metagame.userHandler.buyIntegralWar",
          .offer =
              [](ClaimsTest& test) {
                // The counts are set for the present moment, so they belong to today and are not
                // started afresh by a new day.
                PutState(test, StoredWarBattles{{2, 4, App::ServerTime()}});
                FillPurse(test);
              },
          .open =
              [](ClaimsTest& test) {
                test.Stack().ShowScreen(Screens::SelectionMode);
                // Asks for the counts explicitly, as the purchase depends on how many are left.
                // The half second gives the answer time to arrive.
                App::IntegralWarManager().GetGetIntegralWarData();
                test.Wait(0.5);
              },
          .tap =
              [](ClaimsTest& test) {
                ui::Get<LevelSelectController>()->IntegralWarCountAdd();
                test.ui.Agree();
              },
          .close = PressBackKey,
          .player = LocalServer::ReadyPlayer::Veteran(),
          .paid = SpentOf};
}

// How a pack of the war shop is paid. It decides the route, whether the buying mode must be
// switched, and what has to be confirmed before the request goes out.
enum class PaidIn { Game, Points, Money };

// A pack that can be bought only once more.
ClaimRow WarPackRow(std::string name, const char* pack, PaidIn paidIn = PaidIn::Game) {
  // The daily pack and the one for money are measured by what the purse gains, the others by what
  // they cost. For the former SpentOf is negated once more, which gives the balances themselves.
  // The pack's name is captured as a pointer and must be a literal.
  return {
      .name = name,
      .route = paidIn == PaidIn::Money ? "metagame.storeHandler.savePurchaseInfo"
                                       : "metagame.storeHandler.buyItem",
      .offer =
          [=](ClaimsTest& test) {
            StoredWarShop shop;
            // The bundles may be bought twice in a season, so one purchase is entered beforehand.
            // The other packs start with none.
            if (paidIn != PaidIn::Game)
              shop.boughtInSeason[IdOf(BuyerTest::Named(App::Packs(), pack))] = 1;
            PutState(test, shop);
            FillPurse(test);
          },
      .open = OpenWarShop,
      .tap =
          [=](ClaimsTest& test) {
            const auto shop = ui::Get<IntegralShopWindow>();
            IntegralShopStoreItem* found = nullptr;
            // The pack may be on either tab, and the items of a tab can be searched only once it
            // is open. The search stops when the pack is found, or when another window has come on
            // top and the tabs cannot be reached.
            for (const char* tab : {"_btn_shop", "_btn_tokenShop"}) {
              if (found || !test.Stack().IsOnTop(shop)) break;
              test.ui.Tap(shop, tab);
              for (const auto& item :
                   shop->Object().GetComponentsInChildren<IntegralShopStoreItem>()) {
                if (item->Pack() && item->Pack()->AssetName() == pack) found = item;
              }
            }
            // A pack that is sold out has no usable button, and the second try ends here without a
            // request.
            if (!found || !test.ui.Visible(found, "_buyButton") ||
                !test.ui.Get<Button>(found, "_buyButton").Interactable())
              return;
            // The mode button toggles, and the mode outlives the window. It is therefore tapped
            // only when the present mode is not the one needed.
            if (App::PointModeActive() != (paidIn == PaidIn::Points))
              test.ui.Tap(shop, "_buyModeUiController/_modeButton");
            test.ui.Tap(found, "_buyButton");
            // Paying with points brings a question, and paying with money brings the pay sheet. A
            // pack paid in the game's own way is bought by the tap alone.
            if (paidIn == PaidIn::Points) test.ui.Agree();
            if (paidIn != PaidIn::Money) return;
            ASSERT_TRUE(test.PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }));
            TestBilling().Sheet()->Choose(LocalBilling::Choice::Pay);
          },
      .close = PressBackKey,
      .player = LocalServer::ReadyPlayer::Veteran(),
      .paid = [spends = std::string_view(pack) != "WarDaily" && paidIn != PaidIn::Money](
                  const Json& user) { return spends ? SpentOf(user) : -SpentOf(user); }};
}

// The id of the tickets that pay for a spin.
constexpr char kLuckyTickets[] = "8b04a727-ebe9-ef24-5bab-243625101e00";

void OpenLuckyWheel(ClaimsTest& test) {
  EXPECT_TRUE(test.PlayUntil([] { return App::GashaponManager().IsEnable(); }));
  App::GashaponManager().Show();
  const auto page = ui::Get<GashaponWindow>();
  EXPECT_TRUE(test.Shows(page));
  // The toggle is visible while skipping is on. A tap in that state would switch it off again, so
  // the button is tapped only when it is not.
  if (!test.ui.Visible(page, "_skipAnimToggle")) test.ui.Tap(page, "_skipButton");
}

// The prize is random, so the ticket is what is counted.
ClaimRow LuckySpinRow() {
  return {.name = "LuckySpin",
          .route = "metagame.gashaponHandler.gashapon",
          .offer =
              [](ClaimsTest& test) {
                LocalServer::WheelPlayer wheel;
                // Set to the present, so that the spin is not free and takes the ticket, which is
                // what the row counts.
                wheel.freeNumTime = App::ServerTime();
                PutState(test, wheel);
                test.EditPlayer([](Json& user) {
                  // With no gems and one ticket there is enough for exactly one spin. The count of
                  // tickets goes from 1 to 0, a gain of 1, and the second try cannot pay.
                  user.Set("hardCurrency", 0);
                  user.Member("tokenCollection").Set(kLuckyTickets, 1);
                });
              },
          .open = OpenLuckyWheel,
          .tap =
              [](ClaimsTest& test) {
                test.ui.Tap(ui::Get<GashaponWindow>(), "_playGashaponOnceButton");
              },
          .close = PressBackKey,
          .player = LocalServer::ReadyPlayer::Veteran(),
          .paid =
              [](const Json& user) {
                return std::valarray{-user["tokenCollection"][kLuckyTickets].AsInt()};
              }};
}

ClaimRow LuckyWheelChestRow() {
  return {.name = "LuckyWheelChest",
          .route = "metagame.gashaponHandler.claimChest",
          .offer =
              [](ClaimsTest& test) {
                LocalServer::WheelPlayer wheel;
                // Enough for the first chest of the wheel. The rest of the record is new, so no
                // chest counts as claimed.
                wheel.num = 6;
                PutState(test, wheel);
              },
          .open = OpenLuckyWheel,
          .tap =
              [](ClaimsTest& test) {
                const auto page = ui::Get<GashaponWindow>();
                // The nodes come in the order of the hierarchy, and the first is the chest that
                // has been reached.
                test.ui.Tap(page->Object().GetComponentsInChildren<GashaponChestNode>().at(0),
                            "_claimButton");
              },
          .close = PressBackKey,
          .player = LocalServer::ReadyPlayer::Veteran()};
}

struct StoredCampaigns {
  static constexpr char kKey[] = "campaigns";
  int64_t day = -1;
  FIELDS(day)
};

// Selects the commander of the running campaign and then fetches the player's progress for it. The
// order matters, because the later calls use the commander that has been selected here.
void ChooseCampaign(ClaimsTest& test) {
  CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  ASSERT_TRUE(test.PlayUntil([&] { return campaigns.GetActivePveEvent() != nullptr; }));
  campaigns.GetCommanderConfig(campaigns.GetActivePveEvent()->commanderId);
  test.Await(campaigns.RefreshInfo());
}

// The gems are enough for one.
ClaimRow CampaignAttemptRow() {
  return {.name = "CampaignAttempt",
          .route = "metagame.pveHandler.buyTimes",
          .offer =
              [](ClaimsTest& test) {
                PutState(test, StoredCampaigns());
                // The gems are set again in each round, so what an earlier one has spent does not
                // matter.
                test.EditPlayer([](Json& user) { user.Set("hardCurrency", 10); });
              },
          .open = ChooseCampaign,
          .tap =
              [](ClaimsTest& test) {
                // The price is asked anew at each try. Once the gems have been spent they no
                // longer cover it, and nothing is sent.
                const int price = App::CommanderReplicaManager().CostPrice();
                if (test.Profile().HardCurrency() >= price)
                  App::CommanderReplicaManager().BuyTimes(price);
              },
          .close = [](ClaimsTest&) {},
          .player = LocalServer::ReadyPlayer::Veteran(),
          .paid = [](const Json& user) { return std::valarray{-user["hardCurrency"].AsInt()}; }};
}

ClaimRow CampaignChestRow() {
  return {.name = "CampaignChest",
          .route = "metagame.pveHandler.claimTierReward",
          .offer =
              [](ClaimsTest& test) {
                PutState(test, StoredCampaigns());
                // The stages are completed by a request, which needs the commander's id. The
                // client must therefore choose the campaign here already, and once more after the
                // connect that follows.
                ChooseCampaign(test);
                test.Await(App::GetMetagameHandlerClient().CompleteAllStagesPlease(
                    App::CommanderReplicaManager().CommanderId, 1, 3));
              },
          .open = ChooseCampaign,
          .tap = [](ClaimsTest&) { App::CommanderReplicaManager().ClaimTier(1); },
          .close = [](ClaimsTest&) {},
          .player = LocalServer::ReadyPlayer::Veteran()};
}

ClaimRow FragmentExchangeRow() {
  // A function and not a value: the rows are made when the tests are registered, before a game is
  // running. The catalogue is asked only when a step runs.
  const auto idOf = [](const char* token) {
    return IdOf(Catalogue::Current().Find<TokenData>(token));
  };
  return {.name = "FragmentExchange",
          .route = "metagame.commanderHandler.exchangeToken",
          .offer =
              [=](ClaimsTest& test) {
                test.EditPlayer([=](Json& user) {
                  // One fragment of a particular commander goes in, and common fragments come out,
                  // which is what is counted.
                  user.Member("tokenCollection").Set(idOf("NemiFragment").ToString(), 1);
                });
              },
          .tap =
              [=](ClaimsTest& test) {
                // Offers all fragments that the client believes it has. After a successful claim
                // that is 0, and the second try must then change nothing.
                const UniqueId fragment = idOf("NemiFragment");
                App::CommanderManager().CommanderFragmentExchangeTask(
                    fragment, test.Profile().GetTokenDataAmount(fragment));
              },
          .close = [](ClaimsTest&) {},
          .player = LocalServer::ReadyPlayer::Veteran(),
          .paid =
              [=](const Json& user) {
                return std::valarray{
                    user["tokenCollection"][idOf("CommonFragment").ToString()].AsInt()};
              }};
}

ClaimRow TokenExchangeRow() {
  // Looks the token up at each call, for the same reason as the fragments above.
  const auto token = [] {
    return Catalogue::Current().Find<TokenData>("TankToken").As<TankTokenData>();
  };
  return {
      .name = "TokenExchange",
      .route = "metagame.teamHandler.exchangeToken",
      .offer =
          [=](ClaimsTest& test) {
            test.EditPlayer([=](Json& user) {
              user.Member("tokenCollection").Set(IdOf(token()).ToString(), 1);
            });
          },
      .tap =
          [=](ClaimsTest& test) {
            // The request is sent only while the client still counts a token, so the second try
            // ends here after a success.
            if (test.Profile().GetTokenDataAmount(IdOf(token())) > 0)
              App::ExchangeToken(token(), 1);
          },
      .close = [](ClaimsTest&) {},
      .paid = [](const Json& user) { return std::valarray{user["tankShredCurrency"].AsInt()}; }};
}

// Called when the tests are registered. It must not touch the game itself, so whatever needs the
// catalogue, the clock or the server stands within the steps of the rows.
std::vector<ClaimRow> Claims() {
  return {DailyLoginRow<NewPersonDailyLoginWindow>("FirstWeek", 0),
          DailyLoginRow<DailyLoginWindow>("Month", 1),
          VictoryGiftRow("VictoryGiftStep", false),
          VictoryGiftRow("AllVictoryGiftSteps", true),
          KillTaskRow(),
          PassRow(),
          VipCouponRow(),
          VipBoxRow(),
          FreeItemRow(),
          LoginPointsRow("LoginPoints", 3),
          LoginPointsRow("FirstLoginBonus", 2),
          CheckInPackRow(),
          SlotChestRow("ReadyChest", false),
          SlotChestRow("EarlyChest", true),
          BattlePackRow(),
          CheckInRow(),
          FollowRow(),
          NewMissionRow(),
          DailyMissionRow(),
          MainMissionRow(),
          XmasRow(),
          LuckySpinRow(),
          LuckyWheelChestRow(),
          PointsLotteryRow(),
          PointsRefillRow(),
          WarBattlesRow(),
          CampaignAttemptRow(),
          CampaignChestRow(),
          FragmentExchangeRow(),
          TokenExchangeRow(),
          WarPackRow("PointsWarGift", "WarDaily"),
          WarPackRow("PointsWarPaint", "WarBannerPaint"),
          WarPackRow("PointsWarKitForGems", "WarVeteran"),
          WarPackRow("PointsWarBundleForPoints", "WarBundle", PaidIn::Points),
          WarPackRow("PointsWarBundleForMoney", "WarBundle", PaidIn::Money)};
}

// Runs the rows. The server's record is the measure of what has been paid, and the client's
// profile must come to agree with it after each attempt.
struct ClaimMishapsTest : ClaimsTest, testing::WithParamInterface<ClaimRow> {
  // Reads the server's record and not the client's, which may lag behind or have been interrupted.
  std::valarray<int> Booked() { return row.paid(server->Player(kPlayer)); }

  // Plays until every request has ended, and closes whatever has opened.
  void PlayOut() {
    // Closing a window can start another request or bring up another window, so the whole is done
    // twice.
    for (int round = 0; round < 2; ++round) {
      Wait(0.3);
      Settle();
      EXPECT_TRUE(PlayUntil([&] {
        // A window that cannot be dismissed yet is left to finish by itself. Going back while
        // windows move is avoided as well.
        if (Stack().Count() > 1 && Stack().CanDismiss() && !ui.WindowsMove()) Stack().Back();
        return Stack().Count() == 1 && !ui.WindowsMove();
      }));
    }
  }

  // What was in a chest is fetched once the chest has been seen opening.
  void ExpectAgreement() {
    // Taken once and used for both comparisons below, so the client is measured against a fixed
    // state.
    const auto booked = Holdings(server->Player(kPlayer));
    if (Holdings(Profile()) == booked) return;
    (void)PlayUntil([&] { return Holdings(Profile()) == booked; }, 10);
    // What has arrived late may have opened a window of its own. It is closed before the final
    // comparison, which also reports the difference if the wait was in vain.
    PlayOut();
    ExpectHoldings(booked);
  }

  void Tap() { row.tap(*this); }
  void TapWith(Mishap mishap) {
    // Counted before the tap, as the route may have been used in earlier rounds. The wait below is
    // for one request more than that.
    const size_t sent = server->Received(row.route).size();
    // The mishap is arranged before the tap, because the request may go out at once.
    server->Next(row.route, mishap);
    Tap();
    // Returns when the request has reached the server, so whatever the caller does next happens
    // while the claim is under way.
    AwaitRequest(row.route, sent + 1);
  }

  // The server carries the claim out, but answers neither it nor its repetitions.
  void TapWithoutAnswer() {
    TapWith(Mishap::Withhold);
    // A repetition is recognised by having the same route and body as the request just received.
    // Other requests are answered as usual, so the client can still connect.
    server->SetMischief(
        [route = row.route, body = server->Received(row.route).back()](const auto& request) {
          return request.route == route && request.body == body ? Mishap::Withhold : Mishap::None;
        });
    // Losing an answer makes the client connect anew. The number of handshakes before the wait
    // shows when it has.
    const size_t connects = server->Received("handshake").size();
    const RealTime end = world.clock.Real() + 60;
    EXPECT_TRUE(AwaitPeer([&] {
      // Moves on in quarters of a second until there is a new handshake. The limit of a minute
      // also ends the wait, and is not counted as a failure.
      world.Step(0.25);
      return world.clock.Real() > end || server->Received("handshake").size() > connects;
    }));
    // Must be lifted before the second try, whose request can have the same body and would go
    // unanswered too.
    server->SetMischief([](const auto&) { return Mishap::None; });
  }

  // Claims a new reward in this way, tries once more as usual, and returns what both have paid.
  std::vector<int> GainOf(const std::function<void()>& attempt) {
    // The two claims of a round have to add up to one reward. If the first is refused it pays 0
    // and the second pays 50. If only its answer is lost, it has paid 50 and the second must pay
    // 0. Both rounds return 50.
    row.offer(*this);
    // Taken after the offer, which may reset balances, and before anything can be claimed.
    const std::valarray<int> before = Booked();
    Resync();
    for (const auto& claim : {attempt, std::function([this] { Tap(); })}) {
      // Opened again for the second claim, since PlayOut has closed all windows.
      if (row.open) row.open(*this);
      claim();
      PlayOut();
      ExpectAgreement();
    }
    // Named as a valarray so that the difference is computed here. It is returned as a vector
    // because valarrays compare element by element, which would not give the tests a single
    // answer.
    const std::valarray<int> gain = Booked() - before;
    return {std::begin(gain), std::end(gain)};
  }

  const ClaimRow& row = GetParam();
};

TEST_P(ClaimMishapsTest, ItIsPaidOnceOnBothSidesAndCanBeTriedAgain) {
  Enter(row.player);
  // Whatever greets the player after the sign-in is closed first, so that it does not fall into
  // the first round.
  PlayOut();
  // The undisturbed round sets the standard. It too has a second tap, which must add nothing.
  const std::vector<int> reward = GainOf([&] { Tap(); });
  // Without this, a row whose offer or tap does nothing would pass, as zero equals zero in all the
  // rounds.
  ASSERT_THAT(reward, testing::Contains(testing::Gt(0)));

  // Holds the answer back, lets something happen in the meantime, and only then releases it. The
  // answer thus meets a client in another state than the one that asked.
  const auto during = [&](const std::function<void()>& interruption) {
    TapWith(Mishap::Delay);
    interruption();
    server->ReleaseDelayed();
  };
  // Each entry is the first claim of a round of its own, and GainOf adds the usual second one.
  const std::pair<const char*, std::function<void()>> mishaps[] = {
      {"a refusal", [&] { TapWith(Mishap::Refuse); }},
      {"no answer", [&] { TapWithoutAnswer(); }},
      {"a second tap", [&] { during([&] { Tap(); }); }},
      {"the window closed", [&] { during([&] { row.close(*this); }); }},
      {"a reconnect half-way", [&] { during([&] { Resync(); }); }}};
  for (const auto& [name, attempt] : mishaps) {
    SCOPED_TRACE(name);
    EXPECT_EQ(GainOf(attempt), reward);
  }
}

struct LostClaimTest : ClaimsTest {};

TEST_F(LostClaimTest, TheNextConnectTellsWhatItHasBrought) {
  Enter();
  ASSERT_TRUE(PlayUntil([] { return PassportManager::RunningPass(0) != nullptr; }));
  HandlerResponses::MilitaryMerit pass = *PassportManager::RunningPass(0);
  // Fixed once for both bookings. It lies three minutes ahead, so no energy grows by itself during
  // the test and the difference is only what is booked.
  const DateTime nextEnergy = App::ServerTime() + TimeSpan::FromMinutes(3);
  const UniqueId tank = Profile().EquippedTank()->UniqueId();
  // Writes energy, tank points and pass points directly into the server's records and connects
  // anew, as if a claim had been carried out whose answer never came.
  const auto book = [&](int energy, int tankPoints, int passPoints) {
    server->Transact([&](LocalServer::Transaction& transaction) {
      LocalServer::Ledger& ledger = transaction.LedgerOf(kPlayer);
      ledger.user.energy = energy;
      ledger.user.nextEnergy = nextEnergy;
      ledger.Tank(tank)->techTreePoints = tankPoints;
    });
    pass.totalScores = passPoints;
    PutState(*this, StoredPasses{{{pass}}});
    Resync();
  };
  book(5, 100, 40);
  // The client must know the 40 points of the pass before the next booking, or it would have
  // nothing to compare with.
  Await(App::Get<PassportManager>().Refresh(0));
  App::ExpectMissedRewards();
  // Compared with the first booking this is 8 - 5 = 3 energy, 120 - 100 = 20 tank points and 50 -
  // 40 = 10 pass points, and the cards name just these differences.
  book(8, 120, 50);
  EXPECT_THAT(CollectRewards(*this),
              testing::UnorderedElementsAre("Energy x3", "Tank points x20", "Pass points x10"));
}

// A crate is opened by a request of its own.
TEST_F(LostClaimTest, AChristmasCrateThatCouldNotBeOpenedIsOpenedAfterTheNextConnect) {
  Enter({.battles = 8});
  // Another big reward than in XmasRow, the one numbered 1, which comes as a crate.
  OfferBigXmasReward(*this, 1);
  Resync();
  ASSERT_TRUE(PlayUntil([] { return App::Get<XmasEventManager>().HasBigReward(); }));
  // Only the opening is refused. The collection before it succeeds, so the player owns a crate
  // that is still closed.
  server->Next("metagame.userHandler.claimXmasEventChest", Mishap::Refuse);
  App::Get<XmasEventManager>().CollectBigReward();
  // The crate must be known to the manager as waiting before the screen is opened, as the popup
  // depends on it.
  ASSERT_TRUE(PlayUntil([] { return App::Get<XmasEventManager>().HasReward(); }));
  Settle();
  Stack().ShowScreen(Screens::XmasEvent);
  ASSERT_TRUE(Shows(Windows::ClaimXmasRewardsPopup.Get()));
  ui.Tap(Windows::ClaimXmasRewardsPopup.Get(), "_openButton");
  EXPECT_THAT(CollectRewards(*this), testing::SizeIs(testing::Gt(4)));
  ExpectBothSidesAgree();
}

// Makes one test of each row, named after it. A row that is not in the list of Claims is not run.
INSTANTIATE_TEST_SUITE_P(EveryClaim, ClaimMishapsTest, testing::ValuesIn(Claims()),
                         testing::PrintToStringParamName());

}  // namespace
