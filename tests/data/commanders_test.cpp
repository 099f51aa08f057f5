/*
 * Tests commanders, their tokens and the tables from which bots are fitted out, all on one
 * catalogue. CommanderFile builds the commander Ada in code, because her stars and levels follow a
 * pattern that the checks can read back. The commander tests turn star and level into totals,
 * costs and attribute changes. The bot tests look up the area or band that fits a mode or rank,
 * then draw from it by weight with a seeded generator.
 */
#include "data/bots/bot_customs_datas.h"
#include "data/bots/bot_drone_datas.h"
#include "data/bots/bot_tier_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/token_kinds.h"
#include "support/data/definitions_test.h"

using TankNetwork::GameMode;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Three stars of 5, 5 and 4 entries. The movement's bias tells star and level: 23 is star 2,
// level 3.
std::string CommanderFile() {
  Json stars;
  for (const int star : {1, 2, 3}) {
    Json levels;
    for (int level = 0; level < (star == 3 ? 4 : 5); ++level) {
      const Json change = Json::Object{{"_movement", Json::Object{{"_bias", star * 10 + level}}}};
      levels.Add(Json::Object{{"_uniqueId", TestId(fmt::format("{}.{}", star, level))},
                              {"_level", level},
                              {"_attributesChange", change}});
    }
    // One price of five fragments that either token can pay: "id" is Ada's own kind, "comId" the
    // common one.
    const Json cost = Json::Object{{"id", TestId("Own")}, {"comId", TestId("Common")}, {"num", 5}};
    stars.Add(Json::Object{{"_uniqueId", TestId(std::to_string(star))},
                           {"_level", star},
                           {"_levelDatas", levels},
                           {"_skillData", star == 2 ? Json("Rally") : Json()},
                           {"_storeInfo", Json::Object{{"_tokenCost", cost}}}});
  }
  return Json(Json::Array{Json::Object{{"name", "Ada"}, {"_enable", true}, {"_stars", stars}}})
      .ToString();
}

// Shared by the commander and bot tests. Order matters among the members: the catalogue is
// installed first, since ada is looked up in it.
struct CommandersTest : DefinitionsTest {
  Catalogue& catalogue = InstallDefinitions({
      {"SkillData", R"([{"name": "Rally"}])"},
      {"CommanderData", CommanderFile()},
      {"TokenData", R"([
        {"name": "Own", "type": "CommanderFragmentData", "_title": "fragment", "_commanderName": "ada", "_roleFragmentType": "CommanderAaronFragment"},
        {"name": "Common", "type": "CommanderFragmentData", "_title": "any", "_commanderName": "ada", "_roleFragmentType": "CommanderCommonFragment"},
        {"name": "Half", "type": "PartUpgradeDiscountCard", "_description": "off", "_discount": 0.5},
        {"name": "Wait", "type": "PartReduceWaitTimeCard", "_sconeds": 5400, "_usePartItemType": "PartReduceWaitTime3hCard"},
        {"name": "Points", "type": "IntegralTokenData", "_resetTime": "2026-03-01T12:00:00Z"}])"},
      {"RankData",
       R"([{"name": "Low"}, {"name": "Mid", "_scoreNeeded": 10}, {"name": "High", "_scoreNeeded": 20}])"},
      {"ModeData", R"([{"name": "Duel"}])"},
      {"TankDecalData",
       R"([{"name": "Star"}, {"name": "Event", "_rarity": "ActivityItem", "_affectedByVIP": true}])"},
      {"DronePowerUpData", R"([{"name": "Wasp"}])"},
      {"BotDecalDatas", R"([{"name": "Decals", "_randomDecalAreaDatas": [
        {"_mode": "Conquest", "_isDefaultMode": true, "_allRandomDatas": [
          {"_tier": 1, "_randomDatas": [{"_isNoDecal": true, "_weight": 3}, {"_decal": "Star", "_weight": 1}, {"_isSelectActivityDecal": true, "_weight": 6}]},
          {"_tier": 2, "_randomDatas": [{"_decal": "Event"}]}]},
        {"_mode": "DeathMatch"}, {"_byModeId": true, "_modeId": "Duel"}]}])"},
      {"BotDroneDatas", R"([{"name": "Drones", "_randomDroneAreaDatas": [{"_droneAreaData": [
        {"_tier": 1, "_isDefault": true, "probabilitys": [{"_drone": "Wasp", "_weight": 1}]}, {"_tier": 2}]}]}])"},
      {"BotTierData",
       R"([{"name": "Tiers", "_activityItemDecals": ["Event"], "_excludeModes": ["Duel"],
        "_rankAreaDatas": [{"_minRankData": "Mid", "_maxRankData": "High", "_botTierDatas": [{"tier": 3}, {"tier": 4, "weight": 3, "maxf": 2}]}],
        "_rankAreaCommanders": [
          {"_minRankData": "Mid", "_maxRankData": "Mid", "_botCommanderList": [{"_data": "Ada"}]},
          {"_minRankData": "Mid", "_maxRankData": "High", "_botCommanderList": [{"_data": "Ada", "_chance": 1}]}]}])"},
  });
  Def<CommanderData> ada = Get<CommanderData>("Ada");
  // A fixed seed makes the draws the same on each run.
  Random random{7};
};

TEST_F(CommandersTest, LevelsCountAcrossTheStars) {
  const auto item = ada->CreateCommanderItem();
  EXPECT_EQ(item->GetCurrentLevel(), 0);
  EXPECT_FALSE(item->IsFullLevel());
  // A star passed adds the number of its last level: star 2, level 4 is 4 + 4 = 8, and star 3,
  // level 3 is 4 + 4 + 3 = 11. Star 9 does not exist and counts as everything reached.
  for (auto [star, level, total, full] : {std::tuple{1, 0, 0, false},
                                          {2, 4, 8, false},
                                          {3, 2, 10, false},
                                          {3, 3, 11, true},
                                          {9, 1, 11, true}}) {
    item->SetResult(CommanderItem::Progress{.star = star, .level = level});
    EXPECT_EQ(item->GetCurrentLevel(), total);
    EXPECT_EQ(item->IsFullLevel(), full) << total;
  }
  EXPECT_THAT(item->GetUnlockedSkills(1), IsEmpty());
  // The skill of star 2 is still there at star 3.
  EXPECT_THAT(item->GetUnlockedSkills(3), ElementsAre(Get<SkillData>("Rally")));
  // The least change is that of star 1, level 0, and the greatest that of star 3, level 3, as the
  // biases 10 and 33 tell.
  EXPECT_EQ(ada->MinAttributesChange().Movement().Bias(), 10);
  EXPECT_EQ(ada->MaxAttributesChange().Movement().Bias(), 33);
}

TEST_F(CommandersTest, AnUpgradeIsFoundByNumberOrIdAndFollowsOverrides) {
  const auto item = ada->CreateCommanderItem();
  const auto upgrade = item->GetBuyableLevelUpgrade(2, 3);
  // Addresses are compared: both ways must reach the very same level, not an equal copy.
  EXPECT_EQ(&upgrade->LevelData(), &item->GetBuyableLevelUpgrade(TestId("2.3"))->LevelData());
  // The upgrade bears the id of its commander, not that of the level.
  EXPECT_EQ(upgrade->UniqueId(), ada->UniqueId());
  EXPECT_EQ(item->GetBuyableStarUpgrade(2)->Star().UniqueId(), TestId("2"));
  EXPECT_EQ(item->GetBuyableStarUpgrade(7), nullptr);

  // The price is changed after the upgrade was made. The upgrade has to read it from the level
  // when asked; a price stored at creation would miss the override.
  ada->StarList()
      .Find(TestId("2"))
      ->LevelList()
      .Find(TestId("2.3"))
      ->SetBaseStoreInfo({._softCurrencyCost = 8});
  EXPECT_EQ(upgrade->StoreInfo().SoftCurrency().Value(), 8);
}

TEST_F(CommandersTest, WhatCommandersHaveAboveOneAddsUp) {
  const CommanderAttributesChange first{._movement = {1.25f, 0}, ._droneAttackRadius = {2, 0}},
      second{._movement = {1.5f, 5}};
  // Only the parts above one are added: 1 + 0.25 + 0.5 is 1.75, where multiplying would give
  // 1.875.
  const CommanderAttributesChange sum = CommanderAttributesChange::One + first + second;
  EXPECT_EQ(sum.Movement(), ScaleBias(1.75f, 5));

  TankAttributesChange tank;
  // The commander's single movement value acts on both driving and turning force of a tank.
  tank._force = tank._turnForce = sum.Movement();
  EXPECT_EQ(TankAttributesChange::One + sum, tank);
  // The commander's attack radius becomes the drone's visual radius, and the movement leaves the
  // drone as it was.
  EXPECT_EQ(DroneAttributesChange::One + sum, (DroneAttributesChange{._visualAreaRadius = {2, 0}}));
}

TEST_F(CommandersTest, OwnAndCommonFragmentsActivateTogether) {
  // Three common fragments fall short of the five that star 1 costs; two of Ada's own complete
  // them.
  host.Give(Get<TokenData>("Common")->CreateItem(), 3);
  EXPECT_FALSE(ada->CanActivation());
  host.Give(Get<TokenData>("Own")->CreateItem(), 2);
  EXPECT_TRUE(ada->CanActivation());
  // Without a price on the first star there is nothing to activate with, however many fragments
  // are held.
  ada->StarList().Find(TestId("1"))->SetBaseStoreInfo({});
  EXPECT_FALSE(ada->CanActivation());
}

TEST_F(CommandersTest, TokensOfEachKind) {
  SetTexts({"any", "ada", "fragment({0})", "off({0})"});
  // Ada's own fragment fills her name into its text, while the common one below shows its title as
  // it is.
  EXPECT_EQ(Get<TokenData>("Own")->CreateItem()->Title(), "fragment(ada)");
  EXPECT_EQ(Get<TokenData>("Common")->Title(), "any");
  EXPECT_EQ(Get<PartUpgradeDiscountCard>("Half")->DiscountPercentage(), "off(50%)");
  // 5400 seconds are 1.5 hours, and only whole hours are shown. The 3h in the item type has no
  // influence.
  EXPECT_EQ(Get<PartReduceWaitTimeCard>("Wait")->ReduceHours(), 1);
  // Points are one shared item, so creating them twice gives the same one.
  EXPECT_EQ(Get<TokenData>("Points")->CreateItem(), Get<TokenData>("Points")->CreateItem());
  EXPECT_EQ(Get<TokenData>("Points")->ResetTime(), DateTime(2026, 3, 1, 12));

  const auto half = Get<TokenData>("Half");
  // While the host holds no such card, each call makes a new item. Once one has been given, that
  // very item is returned.
  EXPECT_NE(half->GetItem(), half->GetItem());
  const auto held = host.Give(half->CreateItem());
  EXPECT_EQ(half->GetItem(), held);
}

using BotTablesTest = CommandersTest;

TEST_F(BotTablesTest, TheMostParticularAreaAndRowAnswer) {
  const BotDecalDatas& decals = *catalogue.botDecalData;
  // An area for the mode's id goes before one for the game mode. If neither fits, the area marked
  // as default answers, as it does for FreeForAll below.
  EXPECT_TRUE(decals.GetRandomAreaDatas(GameMode::DeathMatch, TestId("Duel"))->_byModeId);
  EXPECT_EQ(decals.GetRandomAreaDatas(GameMode::DeathMatch, {})->_mode, GameMode::DeathMatch);
  const auto* usual = decals.GetRandomAreaDatas(GameMode::FreeForAll, {});
  EXPECT_EQ(usual->_mode, GameMode::Conquest);

  // Tier 7 is beyond the table, so the last row, tier 2, is used. Its one entry has no weight, and
  // the draw must then return null.
  const auto lastRow = usual->RandomDatas(7);
  EXPECT_EQ(usual->GetRandomDecal(lastRow, random), nullptr) << "no weight";
  const UniqueId event[] = {TestId("Event")};
  const std::string allowed[] = {TestId("Event").ToString()};
  // An activity decal must be in both lists; leaving either one empty switches it off.
  EXPECT_TRUE(lastRow.at(0).IsEnable(event, allowed));
  EXPECT_FALSE(lastRow.at(0).IsEnable({}, allowed));
  EXPECT_FALSE(lastRow.at(0).IsEnable(event, {}));

  // The only drone area names no mode. It answers for FreeForAll, and here there is no default
  // area for the others.
  EXPECT_EQ(catalogue.botDroneData->GetRandomAreaDatas(GameMode::Conquest), nullptr);
  // Tier 7 has no row, so the one marked _isDefault stands in. It is tier 1, not the last row as
  // with decals, and tier 2 holds no drones.
  EXPECT_EQ(catalogue.botDroneData->GetRandomAreaDatas(GameMode::FreeForAll)
                ->GetDroneProbability(7)
                ->GetRandomDrone(random)
                ->Name(),
            "Wasp");
}

TEST_F(BotTablesTest, DrawsFollowTheWeights) {
  const auto* area = catalogue.botDecalData->GetRandomAreaDatas(GameMode::Conquest, {});
  const auto entries = area->RandomDatas(1);
  std::map<std::string, int> drawn;
  for (int i = 0; i < 2000; ++i) {
    const auto decal = area->GetRandomDecal(entries, random);
    ++drawn[decal ? decal->Name() : "none"];
  }
  // The weights are 3, 1 and 6 of 10, so 2000 draws should give about 600, 200 and 1200. A margin
  // of 70 is more than three standard deviations. Event comes from the entry that selects an
  // activity decal rather than naming one.
  EXPECT_NEAR(drawn["none"], 600, 70);
  EXPECT_NEAR(drawn["Star"], 200, 70);
  EXPECT_NEAR(drawn["Event"], 1200, 70);
}

TEST_F(BotTablesTest, TheFirstBandThatCoversTheRankAnswers) {
  const BotTierData& tiers = *catalogue.botTierData;
  // Low lies below the first band, and no rank at all fits none, so both calls give no value.
  EXPECT_FALSE(tiers.GetTierBatas(Get<RankData>("Low"), random));
  EXPECT_FALSE(tiers.GetCommanderBatas(nullptr, random));
  // The upper end of a band belongs to it, so High is still covered.
  const auto drawn = tiers.GetTierBatas(Get<RankData>("High"), random).value();
  EXPECT_THAT(drawn.Tiers, ElementsAre(4, 4));
  EXPECT_EQ(drawn.Maxf, 2);
  // Two bands cover Mid and the first one answers. Its commander has no chance, so the result is
  // an empty list, which differs from no value at all; the second band is not tried.
  EXPECT_THAT(tiers.GetCommanderBatas(Get<RankData>("Mid"), random), testing::Optional(IsEmpty()));
  EXPECT_THAT(tiers.GetActivityItemDecalIds({}), ElementsAre(TestId("Event")));
  // Duel is among the excluded modes, so it gets no activity decals.
  EXPECT_THAT(tiers.GetActivityItemDecalIds(TestId("Duel")), IsEmpty());

  auto commander = tiers.GetCommanderBatas(Get<RankData>("High"), random).value().at(0);
  // Equal limits leave nothing to chance. Four levels go to a star, so 6 is star 2, level 2, and
  // 12 is star 4, level 0. The result is not held to the three stars Ada has.
  for (auto [total, star, level] : {std::tuple{0, 1, 0}, {4, 1, 4}, {6, 2, 2}, {12, 4, 0}}) {
    commander._minLevel = commander._maxLevel = total;
    const auto result = commander.GetRoleResult(random);
    EXPECT_EQ(std::pair(result.star, result.level), std::pair(star, level));
  }
}

}  // namespace
