// The rules of single sections, where they do more than copy a number.
#include "data/chests/chest_data.h"
#include "data/clans/clan_data.h"
#include "data/clans/palace_data.h"
#include "data/clans/palace_mission_data.h"
#include "data/gear/ammo_data.h"
#include "data/missions/new_mission_data.h"
#include "data/modes/mode_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "injection_test.h"

namespace {

namespace Server = HandlerResponses::Metagame;
using testing::ElementsAre;
using testing::IsEmpty;

// Gives the value of the entry that comes first in the map's own order. The map must hold at least
// one entry, since begin() is dereferenced without a check.
auto& First(auto& map) { return map.begin()->second; }

// The document gains entries under an id that the content lacks. The content must come out as it
// went in, and the warnings must name the kinds of data concerned in the order in which they are
// read.
TEST_F(InjectionTest, UnknownEntriesAreSkippedAndMostAreNamed) {
  const Json authored = CurrentGameData();
  auto& game = document.game;
  auto& battle = document.battle;
  auto& store = document.store;
  // Indexing a map with a missing key creates a default entry there, so this one fold plants the
  // unknown id in the whole row of maps.
  [](auto&... maps) {
    (maps[kUnknownId], ...);
  }(game.ads, game.tournaments, game.championshipMedals, game.medals, game.LeagueStepRewards,
    store.iapCoupon, store.cashCoupon, store.hcVipReward, store.token, battle.ranks,
    battle.playerLevels, battle.gameModes, battle.gameMaps, battle.skills, battle.ammo, store.decal,
    store.pattern, store.drone, store.trail, store.tank, store.ammo, store.chest, store.pack,
    document.clanMissions.missions, document.dailyMissions.missions, document.newMissions->missions,
    document.powerUpCards->cards);
  // The fold runs from left to right, and the order counts: the stars of the first role are filled
  // before the list of roles grows, because that growth may move the roles and leave the reference
  // to the stars dangling.
  [](auto&... lists) { (lists.push_back({kUnknownId}), ...); }(
      game.tournamentRewards, game.teamRewards, document.commander->roles[0].stars,
      document.commander->roles, *document.clan->mission, document.battlePacks);
  // Here the pack itself is known and just its contents are not. The tank accounts for the second
  // "TankData" in the expected text, right before "Packdata", while the trail adds no warning.
  First(store.pack).tanks.push_back(kUnknownId);
  First(store.pack).trails.push_back(kUnknownId);
  Inject();

  EXPECT_THAT(Differences(authored, CurrentGameData()), IsEmpty());
  std::string warnings;
  // Each line is cut down to what stands before the id. If the phrase is missing, find returns
  // npos and the whole line goes in, so an unforeseen warning shows up in full when the comparison
  // fails.
  for (std::string line : log.Lines(Log::Level::Warning))
    warnings += line.substr(0, line.find(fmt::format(" json {} not found", kUnknownId))) + ",";
  EXPECT_EQ(warnings,
            "Ads placement data,CommanderQualityData,TournamentRewardData,Tournament data,"
            "Championship Medal data,Medal data,LeagueData,CouponData,Cash CouponData,HcRewardData,"
            "RankData,ModeData,MapData,Skill,Ammo,TankDecalData,TankPatternData,DronePowerUpData,"
            "TankTrailData,TankData,AmmoData,TankData,Packdata,ClanMissionData,MissionData,"
            "Clan9PalaceData,BattlePackData,");
}

TEST_F(InjectionTest, AnEventThatTheContentDoesNotNameIsAdded) {
  // Indexing creates the event, and one field differs from its default so that the test can
  // recognise it in the offers afterwards.
  document.events[kUnknownId].winAndKill.cycleDay = 3;
  Inject();
  const auto& offers = Catalogue::Current().userProfileData->OfferDatas();
  const auto event =
      std::ranges::find(offers, kUnknownId, &HandlerResponses::Metagame::OfferData::eventId);
  // An assertion that ends the test, because the next line dereferences the iterator.
  ASSERT_NE(event, offers.end());
  EXPECT_EQ(event->winAndKill.cycleDay, 3);
}

// Each damaged entry must leave its definition exactly as it was, with no half-applied fields.
// There are twelve of them: ten incomplete or invalid entries and two chest positions, which is
// the number of skips expected in the log.
TEST_F(InjectionTest, UnsoundEntriesAreSkippedWhole) {
  const Json authored = CurrentGameData();
  First(document.store.tank) = {.tier = 6};
  First(document.store.chest) = {};
  First(document.store.iapCoupon) = {};
  First(document.battle.gameModes) = {};
  First(document.clanMissions.missions) = {};
  First(document.newMissions->missions) = {};
  First(document.powerUpCards->cards) = {.tier = 9, .rarity = "17"};
  document.commander->roles[0].stars[0].levels[0].addition.reset();
  // The id is kept so that the entry still finds its definition and is refused for its missing
  // contents, not for being unknown.
  document.clan->mission->front() = {.id = document.clan->mission->front().id};
  document.battlePacks[0].prizes.goldCrate.reset();
  // Belongs to the same battle pack as the missing crate and so adds no skip of its own. It is a
  // value that would show among the differences if the pack were applied in part.
  document.battlePacks[0].cost = 12345;
  // Both places get the id of a chest that exists, so it is the keys that are refused: "0" in the
  // cycle and a word in the place of a number in the rigged list.
  document.chests.cycle["0"] = document.chests.rigged["third"] = catalogue.chests[0]->UniqueId();
  Inject();
  EXPECT_THAT(Differences(authored, CurrentGameData()), IsEmpty());
  EXPECT_EQ(log.Count("Skipped the entry"), 12);
  EXPECT_EQ(TimesReported(*catalogue.tanks[0]), 0);
}

TEST_F(InjectionTest, VipLevelsStayWhenTheirCountsDiffer) {
  // The stated number of levels is now one lower than before, and that alone makes the levels
  // stay. The 99 below is a marker that would show if the first level were written all the same.
  --document.game.vipInfo.numberOfLevels;
  document.game.vipInfo.vipLevels[0].vipLevel = 99;
  Inject();
  EXPECT_NE(catalogue.vipLevels[0]->VipLevel(), 99);
  EXPECT_EQ(log.Count("at metagame while only"), 1);
}

TEST_F(InjectionTest, AnUnknownChestKeepsItsPlaceInTheOrder) {
  document.chests.order = {kUnknownId, catalogue.chests[1]->UniqueId()};
  Inject();
  // The unknown id turns into a null instead of being left out, so the known chest stays at index
  // 1. Whoever walks through this order has to expect null entries.
  EXPECT_THAT(catalogue.userProfileData->ChestsOrder(), ElementsAre(nullptr, catalogue.chests[1]));
}

// A tank's upgrades become free in two ways: by its tier, which frees them all, or by its own
// entry, which frees them up to a level.
TEST_F(InjectionTest, FreeSpeedUpsGoByTheDocumentsTiersAndLevels) {
  const Def<TankData> byTier = catalogue.tanks[0], byLevel = catalogue.tanks[1];
  // The tier is set in the document's tank entry, and the list of free tiers below names the same
  // number, so this tank is matched through the document.
  document.store.tank[byTier->UniqueId()].tier = 42;
  document.game.tankTierFreeSpeed = {42};
  // Level 2 frees the steps up to and including 2, while -1 and the unknown tank contribute
  // nothing.
  document.game.tankFreeSpeed = {
      {byLevel->UniqueId(), 2}, {catalogue.tanks[2]->UniqueId(), -1}, {kUnknownId}};
  Inject();

  // The expected list is built in the order of the result, first the tank matched by tier and then
  // the one matched by level, since comparing vectors also compares their order.
  std::vector<UniqueId> free;
  for (const auto& step : byTier->Parts().AllUpgrades()) free.push_back(step.UniqueId);
  for (const auto& step : byLevel->Parts().AllUpgrades()) {
    if (step.Level <= 2) free.push_back(step.UniqueId);
  }
  EXPECT_EQ(catalogue.userProfileData->TankFreeUpgradeParts(), free);
}

TEST_F(InjectionTest, OfferSchedulesAreMatchedByTheirIds) {
  UserLocalProfileData& tunables = *catalogue.userProfileData;
  // The document will hold just the second of these two offers. Matching by position would write
  // "new" into the first one, whereas matching by id leaves "gone" with its old end.
  tunables.SetOfferDatas({{{.eventId = TestId("gone"), .endTime = "old"},
                           {.eventId = TestId("on"), .endTime = "old"}}});
  document.events = {{TestId("on"), {.endTime = "new"}}};
  Inject();
  EXPECT_EQ(tunables.OfferDatas()[0].endTime, "old");
  EXPECT_EQ(tunables.OfferDatas()[1].endTime, "new");
  EXPECT_EQ(tunables.OfferDatas()[1].eventId, TestId("on"));
}

TEST_F(InjectionTest, TheCalendarsAndAdditionsComeAndGo) {
  const UserLocalProfileData& tunables = *catalogue.userProfileData;
  // The key "x" is not a number and is dropped, so one entry is left under 3. The unknown mode is
  // dropped from the filter as well.
  document.battle.addition = {.tankNum = {{"3", {.score = 2}}, {"x", {}}},
                              .tankModeIdFiler = {kUnknownId, catalogue.modes[0]->UniqueId()}};
  document.checkInRewards = {.cycleDays = 7,
                             .buyPacks = {{kUnknownId, catalogue.packs[0]->UniqueId()}}};
  document.newCheckInRewards = {.newPlayerCycleDay = 5};
  Inject();
  EXPECT_EQ(tunables.AdditionData()->tankNum.datas.size(), 1u);
  EXPECT_EQ(tunables.AdditionData()->tankNum.Find(3)->score, 2);
  EXPECT_THAT(tunables.AdditionData()->tankModeIdFiler, ElementsAre(catalogue.modes[0]));
  // Unlike the mode filter above, the packs keep a null in the place of the unknown id, so the
  // second pack remains second.
  EXPECT_THAT(tunables.CheckInRewards()->BuyPacks[0].packIds,
              ElementsAre(nullptr, catalogue.packs[0]));
  EXPECT_EQ(tunables.DailyCheckinReward()->newPlayerCycleDay, 5);

  // Emptying the optional sections and injecting again has two outcomes: the addition disappears,
  // while both calendars return to the values they had before the first injection.
  [](auto&... members) { (members.reset(), ...); }(
      document.battle.addition, document.checkInRewards, document.newCheckInRewards);
  Inject();
  EXPECT_FALSE(tunables.AdditionData());
  EXPECT_EQ(tunables.DailyCheckinReward()->newPlayerCycleDay, 10);
  EXPECT_EQ(tunables.CheckInRewards()->BuyPacks.size(), 2u);  // The shipped ones are back.
}

// The document names a single factor, and it is close to zero. The movement factor that is missing
// reads 0, the missing cooldown factor reads 1, and 0.00005 also ends as 1, so so small a value
// counts as none.
TEST_F(InjectionTest, OnlyTwoOfACommandersFactorsDefaultToOne) {
  document.commander->roles[0].stars[0].levels[0].addition = {.addArmoAddition = 0.00005f};
  Inject();
  const auto change = catalogue.userProfileData->CommanderDatas()[0]->MinAttributesChange();
  EXPECT_EQ(change.Movement().Scale(), 0);
  EXPECT_EQ(change.CardCdForDefense().Scale(), 1);
  EXPECT_EQ(change.ADDArmo().Scale(), 1);
}

// The movement gain of an upgrade is turned into force and turn force, which depend on the tank's
// own forces, friction and mass. The steps are also shuffled to show that they are matched by id
// and not by their place.
TEST_F(InjectionTest, AnUpgradesMovementBecomesForces) {
  TankData& tank = *catalogue.tanks[0];
  Server::Tank& entry = First(document.store.tank);
  entry.turnForce = 20;
  entry.force = 10;
  entry.forwardFriction = 2;
  auto& steps = entry.upgrades.engine;
  // Swaps the last two steps. The braces copy the steps before the assignment replaces the list,
  // so reading from it here does no harm.
  steps = {steps[0], steps[2], steps[1]};
  // After the swap this is the step for engine[3]. It is reported as out of order at place 1 and
  // is applied nevertheless.
  steps[1].movementIncrease = 0.5f;
  // This was the step for engine[2]. With its id gone it matches nothing, so that part must not be
  // reported as changed.
  steps[2].id = kUnknownId;
  Inject();

  TankPart& engine = tank.Parts()[TankPartName::Engine];
  // The turn force of 20 is twice the force of 10, so the second expected value is twice the
  // first. Both grow with the mass of the tank.
  EXPECT_NEAR(engine[3].AttributesChange().Force().Bias(), 4.5818 * tank.Mass() / 30, 1e-3);
  EXPECT_NEAR(engine[3].AttributesChange().TurnForce().Bias(), 9.1636 * tank.Mass() / 30, 1e-3);
  EXPECT_EQ(TimesReported(engine[2]), 0);
  EXPECT_EQ(log.Count(fmt::format("Upgrade json {} level 1 out of order", steps[1].id)), 1);
  EXPECT_EQ(log.Count(fmt::format("Upgrade json {} not matched", kUnknownId)), 1);
}

TEST_F(InjectionTest, APacksFactoriesAreReusedMadeAndDropped) {
  PackItemData& pack = *catalogue.packs[0];
  const auto upgraded = MakeDefinition<TankFactoryData>(),
             dropped = MakeDefinition<TankFactoryData>();
  upgraded->SetInfo({catalogue.tanks[0], {._engine = 3}});
  dropped->SetInfo({catalogue.tanks[1]});
  // The factory to be dropped stands first, so the one that is kept has to move from the second
  // place to the first.
  pack.SetClaimablesFactories({{dropped, upgraded}});
  const UniqueId shell = catalogue.ammo[1]->UniqueId();
  // The same shell is listed twice with different amounts and must give two factories, not one
  // with 12. The energy equals the maximum of a paying player, which is turned into a full refill
  // instead of an amount.
  First(document.store.pack) = {.tanks = {catalogue.tanks[0]->UniqueId()},
                                .ammo = {{shell, 5}, {shell, 7}},
                                .energy = document.game.maxEnergy.payingPlayer,
                                .vipDays = 0,
                                .vipPoints = 0,
                                .freeEnergyDays = 1,
                                .freeEnergyHours = 3};
  Inject();
  const auto factories = pack.ClaimablesFactories();
  // A second run with the same document must find the factories of the first run again instead of
  // making new ones.
  Inject();

  ASSERT_EQ(factories.size(), 6u);
  EXPECT_EQ(pack.ClaimablesFactories(), factories);
  // The existing factory is reused as it is, so its engine level of 3 survives although the
  // document names just the tank.
  EXPECT_EQ(factories[0].As<TankFactoryData>(), upgraded);
  EXPECT_EQ(upgraded->Info().PartsUpgrades().Engine(), 3);
  EXPECT_EQ(factories[1].As<AmmoFactoryData>()->Amount(), 5);
  EXPECT_EQ(factories[2].As<AmmoFactoryData>()->Amount(), 7);
  EXPECT_TRUE(factories[3].As<EnergyFactoryData>()->EnergyChange().MaxOut());
  // The two VIP zeros together leave this one factory. With one tank, two shells, the energy and
  // the free energy that makes six.
  EXPECT_EQ(factories[4]->AssetName(), "VipPoints");
  // One day and three hours are added up: 24 + 3 = 27 hours.
  EXPECT_EQ(factories[5].As<FreeEnergyFactoryData>()->FreeEnergyChange().Duration(),
            TimeSpan::FromHours(27));
}

TEST_F(InjectionTest, KindsAreReadFromNamesAndNumbers) {
  using enum ChestType;
  // A name must match in its exact case, and a number is taken as the value of the enumeration.
  // The same chest goes through all four rounds, so "diamond" and "99" have to write Common over
  // the earlier kind and not just leave it.
  for (const auto& [text, type] :
       {std::pair{"Diamond", Diamond}, {"diamond", Common}, {"2", Legendary}, {"99", Common}}) {
    First(document.store.chest).rarity = text;
    Inject();
    EXPECT_EQ(catalogue.chests[0]->ChestType(), type) << text;
  }
  // Both texts end as the same kind, but the name keeps the text as it came, leading space
  // included, followed by the trigger and then the target, as in "dailyLogin_3_10".
  for (const std::string text : {" newRevenge", "dailyLogin"}) {
    First(document.newMissions->missions) = {.type = text, .target = 10, .trigger = 3};
    Inject();
    EXPECT_EQ(catalogue.newMissions[0]->MissionType(), NewMissionType::NEWREVENGE);
    EXPECT_EQ(catalogue.newMissions[0]->Name(), text + "_3_10");
  }
}

TEST_F(InjectionTest, AClanEventSortsItsRanksAndReadsItsTriggers) {
  // The event and its mission are looked up once and read after several injections, which works
  // because the definitions are changed in place.
  const Clan9PalaceData& event = *catalogue.clan->ClanMissionData()[0];
  const Clan9PalaceMissionData& mission = *event.Clan9PalaceMissions()[0];
  Server::Clan9PalaceMission& entry = document.clan->mission->front();
  const auto trigger = [&](std::vector<Json> values) {
    First(entry.missPool).trigger = std::move(values);
    Inject();
  };
  // The ranks are given in the order 3, 1, and the check at the end expects the score of rank 1 in
  // front.
  entry.scoreRank = {{3, {{.score = 30}}}, {1, {{.score = 10}}}};

  // Several values are sorted into two lists. 3 and the text "12" become integers and the id goes
  // to the strings, while 2.5 and "x" fit neither and are left out.
  trigger({3, "12", 2.5, kUnknownId, "x"});
  EXPECT_THAT(mission.ListParam(), ElementsAre(3, 12));
  EXPECT_THAT(mission.ListParamStr(), ElementsAre(kUnknownId.ToString()));
  trigger({Json("text")});
  EXPECT_EQ(mission.SParam(), "text");
  // A single number goes to the integer parameter and keeps its low 32 bits, so 2^32 + 7 gives 7.
  // The list and the text of the earlier rounds must be cleared on the way.
  trigger({Json((int64_t{1} << 32) + 7)});
  EXPECT_EQ(mission.IntParam(), 7);
  EXPECT_TRUE(mission.ListParam().empty() && mission.SParam().empty());
  EXPECT_EQ(event.ScoreRank()[0].score, 10);
}

}  // namespace
