/*
 * Checks which notices the game hands to the device, when they fall due and through which plugin
 * call they go. The first test pauses and resumes the world and reads the plugin's list. The
 * second asks the scheduler directly while an upgrade, a chest and an offer are running. The third
 * registers a scheduler of its own and compares the calls.
 */
#include "app/clock.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/store/store.h"
#include "core/device/app_date_time.h"
#include "data/chests/user_chest_slots.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "support/game/game_test.h"
#include "telemetry/notifications/notification_manager.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;
using ZRV::Modules::GameNotification;
using ZRV::Modules::Notifications;

namespace {

class NotificationsTest : public AppTest {
 public:
  // Keeps the plugin's order and any duplicates, so the size of the result shows whether a notice
  // was added twice.
  std::vector<std::string> Tags() const {
    std::vector<std::string> tags;
    for (const auto& notice : Service<NotificationPlugin>().scheduled) tags.push_back(notice.tag);
    return tags;
  }
};

TEST_F(NotificationsTest, APlayerWhoLeavesIsToldWhatWillBeReady) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  // With three energy left there is something to refill, which the notices about full energy need.
  Profile().SetEnergy(3);
  Notifications::Initialize();
  // Pausing stands for leaving the game. Initialize comes before it, so that the pause finds the
  // notifications ready.
  world.SetPaused(true);
  EXPECT_THAT(Tags(), IsSupersetOf({"FullEnergyAtFull", "FullEnergySixHoursAfter",
                                    "LeagueFourHoursForResetNextWeek", "LeagueFriday20h0",
                                    "LeagueFriday20h1", "retention1", "retention8"}));
  const size_t count = Tags().size();
  world.SetPaused(true);
  EXPECT_EQ(Tags().size(), count);  // They replace each other.
  for (const auto& notice : Service<NotificationPlugin>().scheduled) {
    if (notice.call == "DisplayLater") {
      EXPECT_GT(notice.delay, 0) << notice.tag;
      // A brace in the text would be a placeholder that nobody has filled in.
      EXPECT_THAT(notice.message, Not(HasSubstr("{"))) << notice.tag;
      EXPECT_FALSE(notice.message.empty()) << notice.tag;
    }
    EXPECT_THAT(notice.message, Not(HasSubstr(Profile().Id().ToString())));
  }

  // Coming back withdraws the notice about energy, while the one that calls the player back stays.
  world.SetPaused(false);
  EXPECT_THAT(Tags(), Not(Contains("FullEnergyAtFull")));
  EXPECT_THAT(Tags(), Contains("retention1"));

  // A ban displaces whatever else was due: of the long list above, one notice is left.
  Profile().SetBannedUntil(App::ServerTime().AddDays(1));
  const auto banned = NotificationManager::Scheduler();
  ASSERT_EQ(banned.size(), 1);
  EXPECT_EQ(banned[0].AnalyticsId, "BanEnded");
}

TEST_F(NotificationsTest, WhateverRunsHasItsNotice) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  Profile().Tutorials() = {{"TutorialChestRewars", {4}}};
  const OrderPtr upgrade =
      App::Store().Buy(Profile().EquippedTank()->GetBuyablePartUpgrade(TankPartName::Muzzle));
  // The notices below are made from the upgrade under way and the offers, so both must have
  // arrived before the scheduler is asked.
  ASSERT_TRUE(PlayUntil([&] {
    return upgrade->State() == OrderState::PendingDelivery &&
           !App::RemoteOffersManager().Offers().empty();
  }));

  std::map<std::string, GameNotification> notices;
  for (const GameNotification& notice : NotificationManager::Scheduler())
    notices[notice.AnalyticsId] = notice;
  // This id holds the player's public id, so it is searched for and not written out.
  const std::string remoteOffer = std::ranges::find_if(notices, [&](const auto& notice) {
                                    return notice.first.contains(Profile().PublicId().ToString());
                                  })->first;
  // The device's date is a Monday at noon.
  const auto now = ZRV::AppDateTime::UtcNow();
  const DateTime upgraded = *upgrade->DeliverTime();
  // Counted from that Monday, two days on is Wednesday at 18:00, eleven days on is Friday of the
  // next week at 20:00, and three days and 23 hours on is Thursday at 23:00.
  const struct {
    std::string id, text;
    DateTime at;
  } expected[] = {
      {"PendingDeliveryUpgradeAtDoneTime", "Cinder", upgraded},
      {"PendingDeliveryUpgradeTwelveHoursAfterDone", "Cinder", upgraded.AddHours(12)},
      {"ChestReadySilverFirst", "Silver chest", Profile().ChestSlots()[1]->DeliverTime()},
      {"LeagueFriday20h1", "league", now.Date().AddDays(11).AddHours(20)},
      {"DailyMissionsWednesday2", "missions", now.Date().AddDays(2).AddHours(18)},
      {"CollectionClanMissionStarted", "clan", now.Date().AddDays(5).AddHours(10)},
      {"SpecialRemoteOffer2026-01-06T00:00:00Zupgrade", "Upgrades are cheaper",
       now.Date().AddDays(1)},
      {remoteOffer, "Last hour", now.Date().AddDays(3).AddHours(23)},
  };
  for (const auto& [id, text, at] : expected) {
    ASSERT_TRUE(notices.contains(id)) << id;
    EXPECT_THAT(notices[id].Message, HasSubstr(text)) << id;
    // A minute either way allows for the time that passes between reading the clock and making the
    // notices.
    EXPECT_LT(std::abs((notices[id].FireUtcDate - at).TotalSeconds()), 60) << id;
  }
}

TEST_F(NotificationsTest, EachFormGoesThroughItsOwnCall) {
  const DateTime later = ZRV::AppDateTime::UtcNow().AddSeconds(90);
  const GameNotification plain{.Message = "m", .AnalyticsId = "plain", .FireUtcDate = later};
  // Four notices lead to three calls, since the late one is due at once and is not scheduled. The
  // one with both a picture and a background goes by its picture.
  GameNotification look = plain, picture = plain, late = plain;
  look.BackgroundImage = "bg";
  picture.PictureUrl = "https://example.com/a.png";
  picture.BackgroundImage = "bg";
  late.FireUtcDate = ZRV::AppDateTime::UtcNow();
  Notifications::RegisterLocalScheduler("test",
                                        [=] { return std::vector{plain, look, picture, late}; });
  Notifications::ScheduleNotifications();
  std::vector<std::string> calls;
  for (const auto& notice : Service<NotificationPlugin>().scheduled) calls.push_back(notice.call);
  EXPECT_THAT(calls, ElementsAre("DisplayLater", "DisplayLaterWithCustomNotification",
                                 "DisplayLaterWithUrlPicture"));
  // The background gets a prefix on its way into the JSON: bg becomes notification_bg.
  EXPECT_THAT(Service<NotificationPlugin>().scheduled[1].rest[0],
              HasSubstr(R"("backgroundImage":"notification_bg")"));
}

}  // namespace
