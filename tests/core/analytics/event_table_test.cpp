// From a call to what the services get: each kind of event, and each event with a rule of its own.
#include "core/analytics/events/battle.h"
#include "core/analytics/events/clans.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/offers.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/commerce/rewards.h"
#include "core/analytics/events/commerce/store.h"
#include "core/analytics/events/commerce/tower.h"
#include "core/analytics/events/competition.h"
#include "core/analytics/events/connection.h"
#include "core/analytics/events/loading.h"
#include "core/analytics/events/missions.h"
#include "core/analytics/events/progression.h"
#include "core/analytics/events/session.h"
#include "core/analytics/events/user_properties.h"
#include "core/assets/bundle_fetch.h"
#include "engine/base/strings.h"
#include "support/core/analytics_test.h"

namespace Analytics {
namespace {

using Lines = AnalyticsTest::Lines;

// The expected lines have these as @A, @B, @P (the public id) and @0.
constexpr UniqueId kA = "aaaaaaaa-aaaa-aaaa-aaaa-aaaaaaaaaaaa"_id;
constexpr UniqueId kB = "bbbbbbbb-bbbb-bbbb-bbbb-bbbbbbbbbbbb"_id;

// In Unix time this is 1767614400, the OfferStart that the TierOffers row expects.
const DateTime kNow(2026, 1, 5, 12);
// The mode shows up in the expected lines as "Team". The map and mode ids are left at their
// default, so they read @0 there.
const Match kMatch{
    .playDataId = kA, .battleId = kB, .mode = TankNetwork::GameMode::DeathMatch, .partyMembers = 2};
// Used by two rows that differ in the last argument of ItemPurchased: with false nothing is
// recorded, with true one store_buy.
const Goods kEnergy{
    .kind = Goods::Kind::Pack, .id = kA, .packCategory = Goods::PackCategory::EnergyPack};
// The amount is a float and has to appear as 4.99. Widened to a double before printing it would
// read 4.98999977.
const Recharge kGold{.orderId = "gold", .payAmount = 4.99f, .payReason = "gold"};

// One row is one test case, run twice on the same account. The call is a plain function pointer,
// so its lambda cannot capture and has to take its data from the constants above. In an expected
// line the first word is the receiver, then come the event and its parameters; "+player" at the
// end means that the player's profile went along. Values in Native lines are text, such as "4" or
// "True", while Events and Milestones lines can hold real numbers and booleans.
struct Case {
  const char* name;
  void (*call)();
  Lines first;
  // What a second call records; none for the same again.
  std::optional<Lines> second;
};
// As second this is an optional that holds an empty list: the repeated call must record nothing.
// Leaving second out means the opposite, that the first lines come again. It has to be defined
// above kCases, which copies it during static initialization.
const Lines kNothing;

// GoogleTest finds this by argument-dependent lookup, so it must stay in the namespace of Case.
// PrintToStringParamName also builds the test's name from it, so row names must be unique and made
// of letters, digits and underscores.
void PrintTo(const Case& row, std::ostream* out) { *out << row.name; }

// clang-format off
const Case kCases[] = {
  {"Typed", [] { ClanStoreBuy(30, "Hard", kA); },
   {R"(Events guildmall_buy {"guildmall_buy_costnum":30,"guildmall_buy_type":"Hard","guildmall_buy_packid":"@A"} +player)"}},
  {"ArgumentWithoutKey", [] { SendGetSuperWheelRewardsThinkingLogEvent(9, 2); },
   {R"(Events GetSuperWheelRewards {"GetSuperWheelRewards_configIndex":2} +player)"}},
  {"Silent", [] { MatchKill(kA, 3, "front"); }, kNothing},
  {"OneTime", [] { CreatedUser(); }, {"Native CreatedUser {} +player"}, kNothing},
  {"Currency", [] { Reconnection(); }, {"Native Resync_Server {}"}, kNothing},
  {"NumberedCurrency", [] { PassPortLevelIsArrive(50); PassPortLevelIsArrive(100); },
   {"Native PassPortLevelIsArrive_50 {}", "Native PassPortLevelIsArrive_100 {}"}, kNothing},
  {"StepWithTwin", [] { FinishPartUpgradeFinish(); },
   {"Native V12_FinishUpgrading {}", "Native V10_FinishUpgrading_v72 {}",
    R"(Events 72new_guide_complete {"72new_step_name":"V10_FinishUpgrading_v72"} +player)"}, kNothing},
  {"FirstFunnelStep", [] { MetagameTutorial27(); },
   {"Native MetagameTutorial24_NewOpenClan1 {}",
    R"(Events guide_complete {"step_name":"MetagameTutorial24_NewOpenClan1"} +player)"}, kNothing},
  {"Milestone", [] { BuyBankLogEvent(); }, {"Milestones buy_bank {}", "Native buy_bank {} +player"}, kNothing},
  {"RepeatedMilestone", [] { BuyPassCheckKochava(); }, {"Milestones buy_pass {}", "Native buy_pass {} +player"}},
  {"UserProperty", [] { SendTotalLoginThinkingLogEvent(); SendUserGUIDForUserThinkingLogEvent(); },
   {R"(User (add) {"total_login":1})", R"(User (set once) {"current_gid":"@P"})"}},

  {"FailedConnection", [] { FailedToConnectToServer("TIMEOUT"); },
   {R"(Native FailedToConnectToServer {"NetworkState":"TIMEOUT"} +player)",
    R"(Events FailedToConnectToServer {"NetworkState":"TIMEOUT"} +player)"},
   Lines{R"(Events FailedToConnectToServer {"NetworkState":"TIMEOUT"} +player)"}},
  {"CreateUserError", [] { SendCreateUserErrorThinkingLogEvent("why"); },
   {"Events CreateUserError {}", "Native CreateUserError {}"}, Lines{"Events CreateUserError {}"}},
  {"Login", [] { SendUserLoginThinkingLogEvent(true); },
   {R"(Events login {"first_login":true,"current_currencoin_num":"150"} +player)"}},
  {"PlayerStatus", [] { SendPlayerStatus(); },
   {"Native LoginForGameToFirebaseHasVip {} +player", "Native LoginHavePantherDToFirebase {} +player"}},
  {"Bundles", [] {
     // A bundle that loads with default request data adds no line; the one expected line belongs
     // to the error below.
     OnAssetBundleLoaded("cached", {});
     // The duration is cut to whole milliseconds, not rounded: 1234.9 becomes "1234".
     OnAssetBundleLoadError("maps", {.StatusCode = 404, .IsDownload = true, .Duration = TimeSpan::FromMilliseconds(1234.9)}, Error("gone"));
   },
   {R"(Native AssetBundleDownloadError {"Name":"maps","Error":"gone","StatusCode":"404","Duration":"1234","DownloadedBytes":"0","IsBackground":"False"} +player)"}},

  {"MatchErrors", [] { FindMatchError(0); StartMatchError(7); },
   {R"(Events FindMatchError {"PartyMembers":0,"Challenge":"none","countryCode":"US"} +player)",
    R"(Events StartMatchError {"Error":"7","countryCode":"US"} +player)"}},
  {"Disconnected", [] { MatchDisconnected("Disconnection", 0, kMatch, {"Kicked", true, 40, false}); },
   {R"(Events MatchDisconnected {"Source":"Kicked","BattleMode":"Team","Map":"@A","BattleId":"@B","MapId":"@0","ModeId":"@0",)"
    R"("MatchTime":40,"PartyMembers":2,"Challenge":"none","Playing":true,"PlayerLeague":"@0","PlayerLevel":4,"RankingPoints":600,)"
    R"("Spectating":false,"ClientError":"Disconnection","ClientErrorCode":0} +player)"}},
  {"BattleStart", [] { SendBattleStartThinkingLogEvent(kMatch, {.ping = 20, .playingPlayers = 1}); },
   {R"(Events battle_start {"Ping":20,"tank":"Badger","pattern":"none","decal":"none","skill":"none","MaxTankTier":0,"CurrentTankTier":2,)"
    R"("upgrades":"3:2:4:1:0","battle_sub_mode":"Team","RankingPoints":600,"PlayerLevel":4,"NewBattle":true,"NumTotal":0,)"
    R"("Map":"@A","BattleId":"@B","MapId":"@0","ModeId":"@0","ServerRegion":"default","PartyMembers":2,"Challenge":"none",)"
    R"("TankArmor":900,"TankAttack":70,"TankFireRate":0.3,"TankSpeed":7.5,)"
    R"("equippedpanel_planeid1":"@A","equippedpanel_planeid3":"@B","equippedpanel_panelcount":2} +player)",
    R"(Milestones battle_start {"battle_mode":"Team","battle_time":7})"}},
  {"SeventhBattleFinish", [] { SendBattleFinishThinkingLogEvent(kMatch, {false, 3, 4}, std::nullopt, true); },
   {"Milestones battle_finish_7 {}",
    R"(Events battle_finish {"BattleMode":"Team","battleWin":true,"Map":"@A","BattleId":"@B","MapId":"@0","ModeId":"@0",)"
    R"("NumTotal":7,"NumAllies":0,"NumEnemies":0,"PlayerLeague":"@0","PlayerLevel":4,"RankingPoints":600,)"
    R"("equippedpanel_planeid1":"@A","equippedpanel_planeid3":"@B","equippedpanel_panelcount":2} +player)",
    R"(Milestones battle_finish {"battle_mode":"Team","battle_time":7,"iswin":true})"}},
  {"FreeForAllFinish", [] {
     // What was collected is multiplied by the profile's drops. Soft also gets the VIP multiplier
     // and loses its fraction: 5 * 10 * 1.25 = 62.5 becomes 62. Gas does not get it: 2 * 3 = 6. A
     // card used twice is listed twice, as Mine-Mine, and the ammo's name becomes part of its key,
     // UsedAmmo_Heat.
     const BattleRecord record{.kills = 2, .distanceDriven = 0.5, .collectedSoft = 5, .collectedGas = 2, .usedCards = {"Mine", "Mine"}, .usedAmmo = {{"Heat", 6}}};
     // The 8 becomes NumTotal and the 100 RewardSoft, while BattlesCounts, 7, comes from the
     // profile.
     SendFreeAllBattleFinishThinkingLogEvent(kMatch, 8, record, 100, "Gold");
   },
   {R"(Events battle_FreeAllfinish {"Map":"@A","BattleId":"@B","MapId":"@0","ModeId":"@0","PlayerLeague":"@0","PlayerLevel":4,"RankingPoints":600,)"
    R"("BattleScore":0,"BattleKills":2,"BattleDeaths":0,"FrontHits":0,"BackHits":0,"SideHits":0,"BattlesCounts":7,"DistanceDriven":0.5,)"
    R"("CollectSoft":62,"CollectHard":0,"CollectEnergy":6,"CollectScore":0,"Decal":"@0","Pattern":"@0","Skill":"none",)"
    R"("UsedCards":"Mine-Mine","BattleDeck":"none","UsedAmmo_Heat":6,)"
    R"("NumTotal":8,"RewardSoft":100,"WinChest":"Gold","Challenge":"none","ChallengeBattleWin":false} +player)"}},

  {"KillTask", [] { TriggerKillEnemyMission("E1", 1, 2); CliamKillEnemyMissionReward("E1", 1, 2); },
   {R"(Events activate_killingmission {"TriggerKillEnemyMission_type":1,"TriggerKillEnemyMission_rewards_type":2} +player)",
    R"(Events killingrewards {"CliamKillEnemyMissionReward":1,"CliamKillEnemyMissionReward_rewards_type":2} +player)"}, kNothing},
  {"LevelUp", [] { PlayerUpgradeToLevel(4); SendPlayerLevelUpThinkingLogEvent(4); },
   {R"(Native PlayerUpgradeToLevel4 {"PlayerPublicId":"@P","PlayerLevel":"4"})", R"(Events level_up {"new_level":4} +player)",
    R"(Milestones level_up {"tmp_level_up_current_level":4,"tmp_level_up_current_soft":1000,"tmp_level_up_current_hard":80})"}},
  {"PartBonus", [] { SendTriggerTankAdditionalAttributes(kA, 5); },
   {R"(Events activate_tankparts_bonus {"activate_tankparts_bonus_tankId":"@A","activate_tankparts_bonus_triggerLevel":"5"} +player)"}, kNothing},
  {"CommanderTokens", [] { GetFragmentOrMedal(kA, "", 1); GetFragmentOrMedal(kA, "Bounty", 2); },
   {R"(Events GetMilitaryMedal {"GetMilitaryMedal_MilitaryMedal_method":"Bounty","GetMilitaryMedal_MilitaryMedal_num":2} +player)"}},
  {"NothingToTell", [] {
     // The calls in this row have nothing worth an event. Most of them pass an amount of zero.
     SendTankTokenChangeThinkingLogEvent("AddForShop", 0);
     PassFloorMineClearance(0);
     GetIntegralThinkingLogEvent("pointsmall", 0);
     ChangeCurrencyAnalytics(Currency::Soft, 0, "BattleLoot");
     // The amount is not zero here; it is the unknown currency that keeps the event back.
     ChangeCurrencyAnalytics(Currency::Unknown, 5, "BattleLoot");
     // The EnergyPack row makes the same call with true and gets its store_buy, so the flag alone
     // decides.
     ItemPurchased(kEnergy, Currency::Hard, 30, false);
   }, kNothing},

  {"PackAlert", [] {
     // Items with a product supply the Sku fields: the first gives SkuMinimum and the third
     // SkuOther. The second has an id but no product, so there is no field for it.
     const PackAlert alert{{Goods{.product = Product{"small"}}, Goods{.id = kA}, Goods{.product = Product{"big"}}, Goods{.id = kB}}, Currency::Hard, 90};
     // The id is looked up among the items to name the choice: kA is the second item, which reads
     // as SkuBest.
     AlertPopupPackBought(alert, kA);
     // kB is not among these two items, hence SkuNull. Currency and price are left at their
     // defaults and appear as Unknown and 0, and with two items the line has no Sku fields at all.
     AlertPopupPackFailed({{alert.items[0], alert.items[1]}}, kB);
   },
   {R"(Native AlertPopupPackBought {"SkuMinimum":"small","SkuOther":"big","Currency":"Hard","DesiredObjectCost":"90","SourceWindow":"NoSource",)"
    R"("PlayerSoftCurrency":"1000","PlayerHardCurrency":"80","PlayerHasVIP":"True","OrderSelected":"SkuBest"})",
    R"(Native AlertPopupPackFailed {"Currency":"Unknown","DesiredObjectCost":"0","SourceWindow":"NoSource",)"
    R"("PlayerSoftCurrency":"1000","PlayerHardCurrency":"80","PlayerHasVIP":"True","OrderSelected":"SkuNull"})"}},
  {"EnergyPack", [] { ItemPurchased(kEnergy, Currency::Hard, 30, true); },
   {R"(Events store_buy {"store_type":"","goods_type":"EnergyPack","goods_id":"@A","goods_name":"","num":1,"cost_type":"Hard","cost_num":30} +player)"}},
  {"TankOnSale", [] { SendStoreBuyThinkingLogEvent("", "tank", "t1", "Badger", 1, "Soft", 500); },
   {R"(Events store_buy {"store_type":"","goods_type":"tank","goods_id":"t1","goods_name":"Badger","num":1,"cost_type":"Soft","cost_num":500} +player)",
    R"(Events buysaletanks {"tanksaleid":"@B","sale_type":"tank","sale_tank_id":"t1","sale_tank_name":"Badger","currencytype":"Soft","currencynum":500} +player)"}},
  {"Recharge", [] { NewSendRechargeSuccessThinkingLogEvent(kGold); },
   {R"(Events new_recharge_success {"order_id":"gold","pay_type":"USD","pay_amount":4.99,"pay_reason":"gold","is_first_pay":false})",
    R"(Milestones recharge_success {"order_id":"gold","pay_type":"USD","pay_amount":4.99,"pay_reason":"gold","is_first_pay":false,"tmp_is_vip":true,)"
    R"("tmp_current_military_rank":0,"tmp_current_military_rank_small_level":0,"tmp_current_military_rank_big_level":0,)"
    R"("tmp_current_level":4,"tmp_current_soft":1000,"tmp_current_hard":80})",
    R"(Milestones (purchase) {"price":4.99,"name":"gold","currency":"usd"})", "Native OneDayFirstPayToFirebase {} +player"}},
  {"ChestPackPaid", [] {
     // One call yields three item changes, in this order: Hard, the pack, Soft. The pack's line
     // shows the balances passed in, 1100 and 1000. The two currency lines start from the
     // profile's balances and work out the result: 80 + 100 = 180 for Hard and 1000 - 100 = 900
     // for Soft.
     RecordChangeCurrencyInfo({.kind = Goods::Kind::Pack, .id = kA, .titleCn = "Box", .isChestPack = true, .softPrice = 100}, Currency::Soft, "consume", 100, 1100, 1000, "UseSoftBuyItem");
   },
   {R"(Events item_change {"item_id":"","item_name":"Hard","change_type":"obtain","change_num":100,"change_before":80,"change_after":180,"change_reason":"ClaimChestReward","change_currencyType":"unKnow"} +player)",
    R"(Events item_change {"item_id":"@A","item_name":"Box","change_type":"consume","change_num":100,"change_before":1100,"change_after":1000,"change_reason":"Other","change_currencyType":"Soft"} +player)",
    R"(Events item_change {"item_id":"","item_name":"Soft","change_type":"consume","change_num":-100,"change_before":1000,"change_after":900,"change_reason":"UseSoftBuyItem","change_currencyType":"unKnow"} +player)"}},
  {"DollarSteps", [] { FinsihAccumulationRechargeTargetKochava(); },
   {"Milestones totalrechargedollars_1 {}", "Native totalrechargedollars_1 {} +player",
    "Milestones totalrechargedollars_2 {}", "Native totalrechargedollars_2 {} +player"}, kNothing},

  {"TierOffers", [] {
     // The offer gives no end, and the expected OfferEnd lies 172800 seconds, or two days, after
     // the start. The tier is read from the number in the pack's name: Tier3Pack gives 3.
     TierOfferPopUpShow({.startsAt = kNow, .availableCount = 2, .pack = TierOffer::Pack{kA, "Tier3Pack", "t3"}}, true);
     // A name without a number gives tier -1.
     TierOfferBuy({.pack = TierOffer::Pack{kA, "T", "t"}});
   },
   {R"(Native TierOfferPopUpShow {"OfferStart":"1767614400","OfferEnd":"1767787200","OfferCount":"2","OfferName":"Tier3Pack","OfferId":"@A",)"
    R"("Tier":"3","SkuCode":"t3","PopUpShowCount":"0","AutoShow":"True"})",
    R"(Native TierOfferBuy {"OfferCount":"0","OfferName":"T","OfferId":"@A","Tier":"-1","SkuCode":"t","PopUpShowCount":"0"})"}},
  {"StreakPrize", [] {
     // The second card has no name, so the report falls back to its id.
     const Chest chest{.softCurrency = 10, .cards = {{kA, 2, "Mine"}, {kB, 1}}, .ammo = {{kA, 5}}, .patternDecal = {kB}};
     // The same chest twice shows what is added up and what is listed. Cards and ammo are summed
     // by id (2 + 2 = 4 Mine, 5 + 5 = 10 ammo), and so is the gold, 10 + 10 = 20. The decal
     // appears twice, as @B_@B. The prize's own currencies stay apart from those in the chests:
     // SoftCurrency is 0 although AcquiredGold is 20.
     OfferStreakFinalPrizeOpened(kA, {.hard = 1, .chests = {chest, chest}});
   },
   {R"(Native OfferStreakFinalPrizeClaimed {"EventId":"@A","HardCurrency":"1","SoftCurrency":"0","GlobalTech":"0","AcquiredCards":"Mine_4-@B_2",)"
    R"("AcquiredGold":"20","AcquiredGems":"0","ReceivedAmmoIds":"@A","ReceivedAmmoAmounts":"10","ReceivedPatternDecalIds":"@B_@B"})"}},
  {"OfferSeen", [] { SendOfferIdlEvent("offer"); }, {R"(Events OpenSpecialOfferIdEvent {"SpecialOfferId":"offer"} +player)"}, kNothing},
  {"TowerCards", [] { TowerCardClick(kA, 1, "x", {"x", "y"}); },
   {R"(Native TowerCardClick {"TowerId":"@A","PlayerHardCurrency":"80","PlayerSoftCurrency":"1000","MaxTankTier":"0",)"
    R"("ClickNumber":"1","SelectedCard":"x","ShowedCards":"[x], [y]"})"}},
  {"Sweepstake", [] { PointsSweepstakeThinkingLogEvent(2, std::array{8, 9}, 40); },
   {R"(Events NewPointsSweepstake {"PointsSweepstake_sweepstake_method":2,"PointsSweepstake_sweepstake_RewardsPriority_1":8,)"
    R"("PointsSweepstake_sweepstake_RewardsPriority_2":9,"Sweepstake_pointscostnum":40} +player)"}},

  {"OnlyDeeperClanDiscounts", [] {
     // Neither this call, whose time is kNow, nor the next, whose count is 0, may record an event.
     // They must not be remembered either: with 0.1 stored as the deepest discount, the 0.9 below
     // would be held back.
     ClanDiscountTriggerFilter(5, kNow, 0.1f);
     ClanDiscountTriggerFilter(0, kNow.AddDays(1), 0.1f);
     // Walks through the rule: 1.0 is no discount, 0.9 is recorded, the second 0.9 is no deeper,
     // 0.8 is recorded, and the last 0.9 is shallower than 0.8. On the row's second run 0.8 is
     // still remembered, so nothing is recorded.
     for (const float discount : {1.0f, 0.9f, 0.9f, 0.8f, 0.9f}) ClanDiscountTriggerFilter(5, kNow.AddDays(1), discount);
   },
   {R"(Events Legion_GuildMallDiscount {"Legion_GuildMallDiscount_id":"@A","Legion_GuildMallDiscount_type":"trigger","Legion_GuildMallDiscount_discount":0.9} +player)",
    R"(Events Legion_GuildMallDiscount {"Legion_GuildMallDiscount_id":"@A","Legion_GuildMallDiscount_type":"trigger","Legion_GuildMallDiscount_discount":0.8} +player)"},
   kNothing},
  {"ChampionshipView", [] { OpenChampionshipsView(); }, {R"(Events OpenChampionshipsView {"OpenChampionshipsViewTier":-1} +player)"}, kNothing},
  {"DecorateSuit", [] { SendCurrencyConsumeThinkingLogEvent("decorate", kA, kA, 60, kB); },
   {R"(Events BuyBountyRaidItem {"BountyRaid_itemId_2":"@B","BRShopItem_type":"decorate","BountyRaid_packId":"@A","BountyRaid_itemId_1":"@A","BountyRaid_changenum":60} +player)"}},
};
// clang-format on

class EventTableTest : public AnalyticsTest, public testing::WithParamInterface<Case> {
 protected:
  // GoogleTest builds a new fixture for each test, so a row never sees the profile as another row
  // left it.
  EventTableTest() {
    // This belongs to the account and not to the profile, so it stays set when NeedsNoProfile
    // removes the player.
    account->tokenKind = TokenKind::CommanderMedal;
    // The expected lines are worked out from these values, so a change here moves many rows. The 7
    // battles give battle_finish_7, and 2.98 dollars reach the steps 1 and 2 but not 3. The tank's
    // parts differ from each other so that a swap would show in "3:2:4:1:0". The empty middle
    // drone slot is skipped without renumbering, which gives planeid1, planeid3 and a count of 2.
    // The sale id makes the TankOnSale row send its second event.
    account->player = {.publicId = kPublicId,
                       .createdAt = kNow.AddHours(-20),
                       .clanId = kA,
                       .level = 4,
                       .drops = {.soft = 10, .gas = 3},
                       .score = 600,
                       .battles = 7,
                       .hasVip = true,
                       .vipBattleRewardMultiplier = 1.25,
                       .totalRechargeDollars = "2.98",
                       .softCurrency = 1000,
                       .hardCurrency = 80,
                       .pointCurrency = 150,
                       .tank = EquippedTank{.name = "Badger",
                                            .tier = 2,
                                            .muzzle = 3,
                                            .turret = 2,
                                            .track = 4,
                                            .chassis = 1,
                                            .armor = 900,
                                            .attack = 70,
                                            .fireSpeed = 0.3f,
                                            .movement = 7.5},
                       .ownedTanks = {"dcd28201-3219-c4c6-2b1f-11128e590042"_id},
                       .droneSlots = {kA, {}, kB},
                       .tankSaleId = kB};
  }

  // Runs the row's call and returns what was recorded since the last Take, with the known ids
  // replaced by their short marks. Records relies on Take emptying the record, or the second
  // result would contain the first.
  Lines Call() {
    GetParam().call();
    Lines lines = Take();
    for (std::string& line : lines) {
      // The first entry spells out std::pair because the list's element type is deduced from it;
      // the bare braces after it cannot supply one. The empty braces in the last entry make a
      // default id, which is how unset ids turn into @0.
      for (const auto& [id, mark] :
           {std::pair{kA, "@A"}, {kB, "@B"}, {kPublicId, "@P"}, {{}, "@0"}})
        line = Replace(line, id.ToString(), mark);
    }
    return lines;
  }
};

// Both calls share one fixture, so whatever the first one marks as sent still holds for the
// second.
TEST_P(EventTableTest, Records) {
  EXPECT_EQ(Call(), GetParam().first);
  // Some rows repeat only in part: after the first FailedConnection the Native line stays away and
  // the Events line comes again.
  EXPECT_EQ(Call(), GetParam().second.value_or(GetParam().first));
}

// Runs the whole table without a player, which every event function has to survive. Just the
// "+player" ending is checked, since the remaining fields may change or drop out when there is no
// profile to read.
TEST_P(EventTableTest, NeedsNoProfile) {
  // This has to come before Call, because the constructor has already filled in a profile.
  account->player.reset();
  EXPECT_THAT(Call(), testing::Not(testing::Contains(testing::EndsWith("+player"))));
}

INSTANTIATE_TEST_SUITE_P(Analytics, EventTableTest, testing::ValuesIn(kCases),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace Analytics
