/*
 * Checks what the program makes of the clock, the server's answers, the player's profile and the
 * device. The tests set up one of these sources, then ask App for the state that follows from it.
 * Where the server is involved, they wait for its peer before they look, since its answer arrives
 * later.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "commerce/offers/personal/first_purchase.h"
#include "core/device/region.h"
#include "core/server_clock.h"
#include "data/activity/activity.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "garage/inventory/inventory_notification.h"
#include "match/settings/control_mode.h"
#include "metagame/records/user/user_state.h"
#include "platform/localization/localization_data.h"
#include "platform/localization/localization_manager.h"
#include "social/teams/team_hours.h"
#include "support/game/game_test.h"

namespace {

constexpr const char* kGetTeamTime = "metagame.teamHandler.getTeamTime";

using FeatureState = GarageTest;

TEST_F(FeatureState, TeamBattlesAreOpenInTheirPeriodsAlsoPastMidnight) {
  // A period is an hour, a minute and a length in minutes. The second one, 20:15 to 20:30, lies
  // wholly within the first, 20:00 to 21:00.
  App::SetTeamPeriods({{{20, 0, 60}, {20, 15, 15}, {23, 30, 60}}});
  const auto openSince = [](int hour, int minute) {
    Service<ServerClock>().Synchronise(DateTime(2026, 1, 5, hour, minute));
    return App::TeamIsOpen() ? App::CurrentTeamStartTime().Format("dd HH:mm") : "closed";
  };
  EXPECT_EQ(openSince(20, 30), "closed");  // For a beginner.
  Profile().SetPlayerLevel(App::PlayerLevels()[7]);
  EXPECT_EQ(openSince(19, 59), "closed");
  // Both of the evening's first periods hold 20:20, and the start of the earlier one counts.
  EXPECT_EQ(openSince(20, 20), "05 20:00");
  // The end does not belong to the period: 20:00 and 60 minutes is closed at 21:00 sharp.
  EXPECT_EQ(openSince(21, 0), "closed");
  // The period that began at 23:30 on the 4th lasts until 00:30 on the 5th, so the start has
  // yesterday's date.
  EXPECT_EQ(openSince(0, 10), "04 23:30");
  EXPECT_EQ(App::TeamTimeOpenList().size(), 3);
}

TEST_F(FeatureState, TheTeamHoursAreAskedForOnceForEachSync) {
  // The garage asks, perhaps for more than one sync.
  ASSERT_TRUE(AwaitPeer([] { return App::TeamPeriods() && !AwaitsServer(); }));
  int updates = 0;
  App::TeamTimeUpdated().Bind(&App::GetInstance(), [&] { ++updates; });
  // The garage has asked already, so only the requests beyond this number are counted.
  const size_t asked = server->Received(kGetTeamTime).size();
  server->Next(kGetTeamTime, Mishap::Refuse);
  Resync();
  // A refusal also counts as an update; without it the wait would fail here.
  ASSERT_TRUE(AwaitPeer([&] { return updates == 1; }));
  App::GetTeamTime();
  EXPECT_FALSE(App::TeamEnabled());
  server->Answer(
      kGetTeamTime,
      Json::Parse(R"({"metadata": {"enabled": true, "teamExpire": 9, "periods": []}})").value());
  Resync();
  App::GetTeamTime();
  ASSERT_TRUE(AwaitPeer([&] { return updates == 2; }));
  EXPECT_TRUE(App::TeamEnabled());
  EXPECT_EQ(App::TeamTimeout(), 9);
  // One request for each of the two syncs. The direct calls of GetTeamTime add none, not even
  // after the refusal.
  EXPECT_EQ(server->Received(kGetTeamTime).size(), asked + 2);
}

TEST_F(FeatureState, TheFirstPurchaseOfferRunsForWholeDays) {
  // 47 hours hold one whole day, so the offer runs for 24 hours: it is on after 23 and over after
  // 25.
  App::Activity().newFirstRechargeBonus.durationHours = 47;
  EXPECT_FALSE(App::NewFirstPayIsInDurationHours());
  auto& offer = Profile().firstPackRecharge().emplace();
  offer.tirggerTime = App::ServerTime().AddHours(-23);
  EXPECT_TRUE(App::NewFirstPayIsInDurationHours());
  offer.tirggerTime = App::ServerTime().AddHours(-25);
  EXPECT_FALSE(App::NewFirstPayIsInDurationHours());
  // This question has another limit: after 25 hours it is still answered with yes, and only the
  // recorded time of the purchase ends it and begins the hours for claiming.
  EXPECT_TRUE(App::IsInDurationHoursBuyFirstPay());
  Profile().SetFirstPackRechargeTime(App::ServerTime());
  EXPECT_FALSE(App::IsInDurationHoursBuyFirstPay());
  EXPECT_TRUE(App::NewFirstPayIsInClaimHours());
}

TEST_F(FeatureState, TheControlModeAndTheMarksOfNewItemsBelongToThePlayer) {
  App::SetModekey(1);
  EXPECT_EQ(App::Modekey(), 1);
  App::InventoryNotification().Add(InventoryTab::Ammo, UniqueId::Generate());
  App::ChangeCurrentPlayer(UniqueId::Generate());
  Settle();
  EXPECT_NE(Profile().Id(), kPlayer);
  EXPECT_EQ(App::Modekey(), 0);
  EXPECT_FALSE(App::InventoryNotification().ExistData());
}

TEST_F(FeatureState, TheTimeZoneCountsWholeHours) {
  // The half hour of "+05:30" is dropped, which gives 300 and not 330. A zone that is empty or not
  // a number counts as 0.
  for (const auto& [zone, minutes] :
       {std::pair("+05:30", 300), {"-0300", -180}, {"+0800", 480}, {"", 0}, {"CET", 0}}) {
    Service<Device>().timeZone = zone;
    ZRV::Region::UpdateInfo();
    EXPECT_EQ(App::GetMinutesTimeZone(), minutes) << zone;
  }
}

struct LanguageCase {
  const char *locale, *region, *stored, *chosen, *number;
};
struct Language : AppTest, testing::WithParamInterface<LanguageCase> {};

TEST_P(Language, IsThePlayersChoiceElseTheDevices) {
  const auto [locale, region, stored, chosen, number] = GetParam();
  ZRV::Modules::LocalizationModule::LocalizationData::Data().Languages = {
      {"en"}, {"pt-PT"}, {"pt-BR"}, {"zh-CN"}, {"zh-TW"}};
  Service<Device>().language = locale;
  Service<Device>().region = region;
  // Without a stored choice the setting stays absent and the device decides. It has to be written
  // before GetInstance, after which the language is read.
  if (stored) Service<Settings>().SetString("LocalizationLanguageString", stored);
  App::GetInstance();
  EXPECT_EQ(LocalizationManager::CurrentLanguage(), chosen);
  EXPECT_EQ(Format("{0:N1}", 1234.5), number);
}

// Angola has no Portuguese of its own in the list and gets pt-PT; for Chinese the script Hant
// outweighs the region CN. Finnish is not in the list, so the language is en, yet numbers keep the
// Finnish form. A stored choice decides both the language and the form of numbers.
INSTANTIATE_TEST_SUITE_P(All, Language,
                         testing::Values(LanguageCase{"pt", "BR", nullptr, "pt-BR", "1.234,5"},
                                         LanguageCase{"pt", "AO", nullptr, "pt-PT", "1\u00A0234,5"},
                                         LanguageCase{"zh-Hant", "CN", nullptr, "zh-TW", "1,234.5"},
                                         LanguageCase{"fi", "FI", nullptr, "en", "1\u00A0234,5"},
                                         LanguageCase{"pt", "BR", "zh-CN", "zh-CN", "1,234.5"}));

}  // namespace
