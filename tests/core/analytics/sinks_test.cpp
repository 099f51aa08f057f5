/*
 * Calls the analytics functions with prepared player, account and settings state, then compares
 * what the destinations received with literal text. SentTo reads the entries of one destination,
 * and Take reads what has come in since the last Take. The expected lists follow the order of the
 * calls, so moving a call moves its entry. Where delivery needs time, RunFor lets it pass before
 * the entries are read.
 */
#include "core/analytics/analytics_data.h"
#include "core/analytics/attribution.h"
#include "core/analytics/crash_report.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/offers.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/commerce/store.h"
#include "core/analytics/events/connection.h"
#include "core/analytics/events/match.h"
#include "core/analytics/events/missions.h"
#include "core/analytics/events/session.h"
#include "core/analytics/events/user_properties.h"
#include "core/analytics/module.h"
#include "core/analytics/monitor.h"
#include "core/device/player_profile.h"
#include "core/device/region.h"
#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "support/core/analytics_test.h"

namespace Analytics {
namespace {

using testing::_;
using testing::AnyOf;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;
using SinksTest = AnalyticsTest;

// Each call after the first finds less to add. Parameters with their own PlayerId keep the
// player's fields out, so only is_debug joins them; without a public id only is_debug is left, and
// without a player nothing is added.
TEST_F(SinksTest, AServiceEventGetsAsMuchOfThePlayerAsThereIs) {
  Player().nickname = "Ann";
  Player().equippedTankTitles = {"Badger"};
  ThinkingLogEvent("e");
  ThinkingLogEvent("e", {{"PlayerId", "own"}});
  Player().publicId = {};
  ThinkingLogEvent("e");
  account->player.reset();
  ThinkingLogEvent("e");

  const Json full = recorder.Entries()[0].parameters.ToJson();
  EXPECT_EQ(full.Members().size(), 25);
  EXPECT_EQ(full["playerName"], "Ann");
  EXPECT_EQ(full["Gid"], kPublicId.ToString());
  EXPECT_EQ(full["tmp_guild"], "Player is not in a clan");
  EXPECT_EQ(full["tmp_equipTanks"].ToString(), R"(["Badger"])");
  EXPECT_THAT(SentTo(To::Events), ElementsAre(_, R"(e {"PlayerId":"own","is_debug":false})",
                                              R"(e {"is_debug":false})", "e {}"));
}

// The private id is planted in ids, error text, a header, a stored key and an exception, as each
// of these travels by a different call.
TEST_F(SinksTest, NoServiceGetsThePrivateIdOrAKey) {
  AnalyticsData::Data().AttributionKey = "AttributionKey22Letter";
  ZRV::PlayerProfile::SetPlayerId(kPrivateId);
  const std::string error = fmt::format("no user {}", kPrivateId);
  Start();
  LogIn(kPublicId);
  Init(kPublicId);
  SendUpdateUserSetThinkingLogEvent();
  SendUserGUIDForUserThinkingLogEvent();
  BuyBankLogEvent();
  FailedToConnectToMetagame(error);
  RepeatLogin(error);
  LogEvent(error);
  ZRV::Modules::Monitor("Net").LogEvent("fail", {{"response", error}});
  ZRV::Modules::Analytics::SetHeaderModifier("last", error);
  CrashlyticsWrapper::SetKeyValue("LoadedLocalProfile", error);
  CrashlyticsInit::CacheTask([&] { throw Error(error); });
  RunFor(2);

  for (const To to : EnumValues<To>()) {
    // Each holds for an empty list too, so every destination must first prove that something
    // reached it.
    EXPECT_THAT(SentTo(to), Not(IsEmpty())) << EnumName(to);
    EXPECT_THAT(SentTo(to), Each(Not(AnyOf(HasSubstr(kPrivateId), HasSubstr("Key22")))));
  }
}

// The stored keys are spelled out because a renamed key would find no earlier mark and its event
// would be sent again. The loading marks name no account and stay spent; the bank mark holds the
// private id and the mission mark the public id, so a new account earns both afresh.
TEST_F(SinksTest, MarksKeepTheirStoredKeysAndCountForOneAccount) {
  StartLoading();
  BuyBankLogEvent();
  TriggerKillEnemyMission("E1", 2, 3);
  const Lines keys{"New_newTutorial_34_once_V5_Loading", "New_newTutorial_72_once_V5_Loading_v72",
                   "once_V5_Loading", fmt::format("{}_buy_bank", kPrivateId),
                   fmt::format("{}activate_killingmission_E1,2_3", kPublicId)};
  for (const std::string& key : keys) EXPECT_EQ(Service<Settings>().GetInt(key), 1) << key;

  Take();
  account->guid = "another";
  Player().publicId = UniqueId::Generate();
  StartLoading();
  BuyBankLogEvent();
  TriggerKillEnemyMission("E1", 2, 3);
  EXPECT_THAT(Take(), ElementsAre(HasSubstr("buy_bank"), HasSubstr("(header)"),
                                  HasSubstr("buy_bank"), HasSubstr("activate_killingmission")));
}

// "+0530" is cut to "+05" and gives 5, "-05:00" to "-05" and gives -5. Text shorter than three
// characters, or with no number in it, gives 0.
TEST_F(SinksTest, TheTimeZoneIsItsFirstThreeCharacters) {
  for (const auto& [zone, hours] :
       {std::pair{"+0530", 5}, {"-05:00", -5}, {"", 0}, {"+8", 0}, {"UTC", 0}}) {
    Service<Device>().timeZone = zone;
    ZRV::Region::UpdateInfo();
    EXPECT_EQ(GetTimeZone(), hours) << zone;
  }
}

TEST_F(SinksTest, OnlyARealSuccessfulPurchaseIsRevenue) {
  const Goods gold{.kind = Goods::Kind::Pack, .product = Product{"gold", 4.99}};
  ItemPurchased(gold, Currency::Iap, 0, true);
  ItemPurchased(gold, Currency::Iap, 0, false);
  ItemPurchased(gold, Currency::PointCurrency, 5, true);
  ItemPurchased({.kind = Goods::Kind::Decal, .product = gold.product}, Currency::Iap, 0, true);
  ItemPurchased({.product = Product{"weekly", 1.99, true}}, Currency::Iap, 0, true);
  NewSendRechargeSuccessThinkingLogEvent({.payReason = "com.brakmor.subscription.weekly1"});
  // From here the player counts as a test player, so repeating the first purchase adds no second
  // af_purchase.
  AnalyticsData::Data().TestPlayers = {kPrivateId};
  ItemPurchased(gold, Currency::Iap, 0, true);
  NewSendRechargeSuccessThinkingLogEvent({.payReason = "gold"});
  RunFor(1);

  EXPECT_THAT(
      SentTo(To::Attribution),
      ElementsAre(
          R"(af_purchase {"af_currency":"USD","af_quantity":"1","af_content_id":"gold","af_revenue":"4.99"})"));
  EXPECT_THAT(SentTo(To::Milestones),
              ElementsAre(StartsWith("recharge_success"), StartsWith("recharge_success")));
}

TEST_F(SinksTest, TheSnapshotBringsItsMilestones) {
  Player().level = 5;
  Player().hasVip = true;
  Player().commanderTokens.medals = 3;
  SendUpdateUserSetThinkingLogEvent();

  const Json snapshot = recorder.Entries()[0].parameters.ToJson();
  EXPECT_EQ(snapshot.Members().size(), 39);
  EXPECT_EQ(snapshot["CommanderMedalAmmout"], "3");
  EXPECT_THAT(SentTo(To::Milestones),
              ElementsAre(StartsWith("player_info"), "Login_is_vip {}", "login_is_level5 {}"));
}

// The end is fixed at 48 hours after the start, whatever the duration says: a start 50 hours ago
// leaves 48 - 50 = -2 hours, or -7200 seconds. Counting the 72 hours would give 79200.
TEST_F(SinksTest, TimeLeftCountsDownToTwoDaysAfterTheStart) {
  TierOfferPopUpClick({.startsAt = Time::Device().Utc().AddHours(-50), .durationInHours = 72});
  EXPECT_THAT(Take(), ElementsAre(HasSubstr(R"("TimeLeft":"-7200")")));
}

TEST_F(SinksTest, AnInterruptedMatchIsClearedAtTheNextConnection) {
  Settings& settings = Service<Settings>();
  MatchInterrupted({}, {.source = "ApplicationPause"});
  EXPECT_THAT(settings.GetString("MatchInterruptedEvent"),
              StartsWith(R"({"Source":"ApplicationPause","BattleMode":"FFA")"));
  Init(kPublicId);
  EXPECT_FALSE(settings.HasKey("MatchInterruptedEvent"));
  EXPECT_EQ(log.Count("Failed to parse"), 0);

  // An array is valid JSON but not the object expected here. The entry must still be removed, or
  // the same complaint would return at the next connection.
  settings.SetString("MatchInterruptedEvent", "[1]");
  Init(kPublicId);
  EXPECT_FALSE(settings.HasKey("MatchInterruptedEvent"));
  EXPECT_EQ(log.Count("Failed to parse MatchInterrupted event parameters to send ([1])"), 1);
  // Take covers the whole test: neither storing the interruption nor the two Init calls sent
  // anything.
  EXPECT_THAT(Take(), IsEmpty());
}

}  // namespace
}  // namespace Analytics
