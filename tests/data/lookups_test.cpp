/*
 * Checks lookups that derive one value from several definitions: a tier's colour, the attributes a
 * change raises, the picture of a reward, and the ids that the catalogue check follows. Each test
 * installs just the definitions it needs, so they share no data. The last one runs the check
 * directly on file texts and compares its messages.
 */
#include "data/clans/palace_reward_data.h"
#include "data/packs/item_factories.h"
#include "data/tanks/tank_attributes.h"
#include "data/tanks/tank_utils.h"
#include "data/tokens/token_data.h"
#include "support/data/definitions_test.h"

namespace {

using Lookups = DefinitionsTest;
using testing::ElementsAre;
using Utils::RaisedAttribute;

TEST_F(Lookups, ATiersColourIsThatOfItsFirstPlainTank) {
  InstallDefinitions({{"TankData", R"([
      {"name": "Gilded", "_tier": 2, "_requiresPremium": true, "_tankColor": {"_tierColor": "#ff0000"}},
      {"name": "Plain", "_tier": 2, "_tankColor": {"_tierColor": "#00ff00"}}])"}});
  // Gilded comes first in tier 2 but requires premium, so the colour is that of Plain. Tier 3 has
  // no tank and falls back to white.
  EXPECT_EQ(Utils::ConvertTierColor(2), Color::Rgb(0x00ff00));
  EXPECT_EQ(Utils::ConvertTierColor(3), Color::Rgb(0xffffff));
}

TEST_F(Lookups, AChangeRaisesWhatItScalesUp) {
  TankAttributesChange change;
  change._turnForce = ScaleBias::Scaled(1.5f);
  change._baseDamage = ScaleBias::Biased(10);
  // Turn force alone does not count as a raise in movement, and damage with a bias but no scale is
  // not a raise at all, so the answer is the empty no with 0.
  EXPECT_EQ(Utils::GetTankAttributesType(change), (RaisedAttribute{UIAttrType::no, 0}));

  change._totalEnergy = change._force = ScaleBias::Scaled(1.25f);
  // Now that force is raised too, Movement appears with 1.5, the scale of turn force rather than
  // the 1.25 of force.
  EXPECT_THAT(Utils::GetTankAttributesTypes(change),
              ElementsAre(RaisedAttribute{UIAttrType::Movement, 1.5f},
                          RaisedAttribute{UIAttrType::Armor, 1.25f}));
  EXPECT_EQ(Utils::GetTankAttributesType(change).type, UIAttrType::Movement);
}

TEST_F(Lookups, AGridRewardOfTokensShowsTheToken) {
  InstallDefinitions({{"TokenData", R"([{"name": "Tag", "_thumbnail": "tag"}])"},
                      {"Clan9PalaceRewardData", R"([{"name": "Row", "_taskSprite": "plain"}])"}});
  LocalAnnex reward;
  reward.tokens = {{Get<TokenData>("Tag"), 3}};
  Get<Clan9PalaceRewardData>("Row")->SetReward(reward);
  EXPECT_EQ(Get<Clan9PalaceRewardData>("Row")->Sprite().Path(), "tag");
}

TEST_F(Lookups, AFactoryForAnUnknownTankGrantsNothing) {
  EXPECT_THAT(MakeDefinition<TankFactoryData>()->GetClaimables(), testing::IsEmpty());
}

TEST_F(Lookups, TheCheckFollowsBareIdsAndThoseOfNestedRecords) {
  const std::string known = TestId("Known").ToString(), lost = TestId("Lost").ToString();
  // Writes a tank whose id sits deep inside an upgrade record. Both tanks get the same id there,
  // which makes the duplicate that the check must find.
  const auto tank = [&](std::string_view name) {
    return fmt::format(
        R"({{"name": "{}", "_parts": {{"_turret": {{"_upgrades": [{{"_uniqueId": "{}"}}]}}}}}})",
        name, known);
  };
  const std::vector<DefinitionFile> files{
      {"TankData.json", "[" + tank("First") + ",\n" + tank("Second") + "]"},
      {"TournamentRewardData.json",
       fmt::format("[{{\"name\": \"Top\", \"_chests\": [\"{}\",\n\"{}\"]}}]", known, lost)}};
  std::vector<std::string> problems = LoadCatalogue(files, ContentBounds::Check).problems;
  // These records are too bare to pass the check in other ways, so messages that mention neither
  // id are dropped.
  std::erase_if(problems, [&](const std::string& problem) {
    return !problem.contains(known) && !problem.contains(lost);
  });
  EXPECT_THAT(
      problems,
      ElementsAre("TankData.json:2: Second._parts._turret._upgrades[0]._uniqueId: " + known +
                      " is also used by First",
                  "TournamentRewardData.json:2: Top._chests[1]: nothing has the id " + lost));
}

}  // namespace
