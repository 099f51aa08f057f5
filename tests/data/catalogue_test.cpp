/*
 * Loads small sets of definitions written inline, then the shipped ones, and checks how names
 * become references and which problems are reported. Definitions belong to the current World: Get
 * finds what was last installed there, and an override set on one is not seen from another.
 * InstallDefinitions and InstallShippedCatalogue make a catalogue current, while LoadCatalogue
 * hands back the result together with its list of problems, so that faulty input can be examined.
 */
#include "core/definitions/definition_class.h"
#include "data/modes/play_data.h"
#include "data/progress/medal_data.h"
#include "engine/storage/files.h"
#include "support/data/definitions_test.h"

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using testing::UnorderedElementsAre;

namespace {

using CatalogueTest = DefinitionsTest;

// Gold and Cup name each other as parents, so references can be resolved only once the definitions
// they name exist. The mode is given by id and the map by name, and both lead to the same kind of
// reference.
TEST_F(CatalogueTest, ReferencesGoByNameOrIdAcrossFilesAndInCircles) {
  const Catalogue& catalogue = InstallDefinitions({
      {"MedalData", R"([{"name": "Gold", "_parentMedals": ["Cup"]},
         {"name": "Cup", "type": "ChampionshipMedalData", "tier": 3, "_parentMedals": ["Gold"]}])"},
      {"PlayData", R"([{"name": "Duel", "_mode": "0dec98bb-bac3-04a1-dbcc-49744cc01c66",
         "_mapSceneData": {"_mapScene": "Maps/Dunes"}}])"},
      {"ModeData", R"([{"name": "Duel", "_uniqueId": "0dec98bb-bac3-04a1-dbcc-49744cc01c66"}])"},
      {"catalogue", R"({"medals": ["Gold"], "onboardingMap": "Duel"})"},
  });

  const auto gold = Get<MedalData>("Gold"), cup = Get<MedalData>("Cup");
  EXPECT_THAT(gold->ParentMedals(), ElementsAre(cup));
  EXPECT_THAT(cup->ParentMedals(), ElementsAre(gold));
  // The "type" key makes Cup a more special class than its file's name says, so the plain
  // reference can be cast to it.
  EXPECT_EQ(cup.As<ChampionshipMedalData>()->Tier(), 3);
  EXPECT_EQ(catalogue.onboardingMap->Mode(), Get<ModeData>("Duel"));
  EXPECT_EQ(catalogue.onboardingMap->SceneToDownload().Guid(), "Maps/Dunes");
  EXPECT_THAT(catalogue.medals.Items(), ElementsAre(gold));
  EXPECT_EQ(catalogue.championshipMedals.Get(TestId("Cup")), cup)
      << "a list that is left out holds all";
  EXPECT_TRUE(catalogue.maps.empty()) << "but none that stands in place of a reference";
}

TEST_F(CatalogueTest, TheCheckNamesEveryMistakeWithFileAndLine) {
  const std::vector<DefinitionFile> files{
      {"modes/ModeData.json", R"([
        {"name": "Duel", "_uniqueId": "0dec98bb-bac3-04a1-dbcc-49744cc01c66", "_title": "no.such.text",
         "_colour": 1,
         "_gameMode": "Chess",
         "_possibleMaps": ["Atlantis",
                           "Duel"],
         "_maxPlayers": 0},
        {"name": "Duel",
         "_uniqueId": "0dec98bb-bac3-04a1-dbcc-49744cc01c66",
         "_unlockedLevel": {"type": "MedalData",
                            "_uniqueId": "1dec98bb-bac3-04a1-dbcc-49744cc01c66", "_shine": 2}},
        {"name": "Odd", "type": "Submarine"},
        {}])"},
      {"MedalData.json", "[\n{\"name\": }]"},
      {"catalogue.json", "{\n\"norMalFreeAll\": \"Duel\"}"},
  };
  // The place is matched exactly from the start, the wording by a fragment, so messages can be
  // rephrased without breaking the test.
  const auto line = [](std::string start, std::string part) {
    return AllOf(StartsWith(start), HasSubstr(part));
  };

  // The match is exact in number: an extra problem fails the test just as a missing one does. The
  // broken MedalData.json must not keep the other files from being checked. "Duel" is refused as a
  // map because the name belongs to a mode, and the nameless entry is called by its index, [3].
  EXPECT_THAT(
      LoadCatalogue(files, ContentBounds::Check).problems,
      UnorderedElementsAre(
          line("modes/ModeData.json:2: Duel._title", "no text \"no.such.text\""),
          line("modes/ModeData.json:3: Duel._colour", "unknown key"),
          line("modes/ModeData.json:4: Duel._gameMode", "Chess"),
          line("modes/ModeData.json:5: Duel._possibleMaps[0]", "no MapSceneData \"Atlantis\""),
          line("modes/ModeData.json:6: Duel._possibleMaps[1]", "no MapSceneData \"Duel\""),
          line("modes/ModeData.json:7: Duel._maxPlayers", "is 0, but must be at least 1"),
          line("modes/ModeData.json:8: Duel.name", "used twice"),
          line("modes/ModeData.json:8: Duel._title", "missing"),
          line("modes/ModeData.json:9: Duel._uniqueId", "used twice"),
          line("modes/ModeData.json:10: Duel._unlockedLevel.type", "no kind of PlayerLevelData"),
          line("modes/ModeData.json:11: Duel._unlockedLevel._shine", "unknown key"),
          line("modes/ModeData.json:12: Odd.type", "Submarine"),
          line("modes/ModeData.json:13: [3]", "no \"name\""), line("MedalData.json:", "2"),
          line("catalogue.json:2: norMalFreeAll", "more than one")));
}

TEST_F(CatalogueTest, AListWithAMissingEntryIsStillSortedAndChecked) {
  const std::vector<DefinitionFile> files{
      {"RankData.json",
       R"([{"name": "Private", "_uniqueId": "0dec98bb-bac3-04a1-dbcc-49744cc01c66"}])"},
      {"catalogue.json", R"({"ranks": ["Ghost", "Private"], "tanks": ["Ghost"]})"}};
  const LoadedCatalogue loaded = LoadCatalogue(files, ContentBounds::Check);
  EXPECT_THAT(loaded.problems, Contains(HasSubstr("ranks[0]: there is no RankData")));
  // Ghost is dropped rather than kept as an empty entry, so Private remains alone.
  EXPECT_EQ(loaded.catalogue->ranks.Count(), 1);
}

TEST_F(CatalogueTest, EachWorldHasItsOwnOverrides) {
  // This reference stays with the outer world's service, so the inner world can take its assets
  // path from it below.
  const Folders& folders = Service<Folders>();
  ASSERT_TRUE(WriteFile(home / "own/definitions/ModeData.json",
                        R"([{"name": "Duel", "_hardCurrency": 5}])"));
  Service<Folders>().assets = home / "own";
  ASSERT_TRUE(InstallShippedCatalogue());
  Get<ModeData>("Duel")->SetHardCurrency(9);
  {
    // While it lives, the new world is the current one, and Service and Get answer for it. At the
    // end of the block the outer world is current again, with its 9 intact.
    World other;
    Service<Folders>().assets = folders.assets;
    ASSERT_TRUE(InstallShippedCatalogue());
    EXPECT_EQ(Get<ModeData>("Duel")->HardCurrency(), 5);
  }
  EXPECT_EQ(Get<ModeData>("Duel")->HardCurrency(), 9);
}

// A document outside the catalogue that refers to a definition by name.
struct Poster {
  Def<ModeData> mode;
  FIELDS(mode)
};

TEST_F(CatalogueTest, OtherDocumentsNameTheDefinitionsOfTheirWorld) {
  InstallDefinitions({{"ModeData", R"([{"name": "Duel"}])"}});
  EXPECT_EQ(FromJson<Poster>(Json::Object{{"mode", "Duel"}})->mode, Get<ModeData>("Duel"));
  // An unknown name fails the whole read instead of leaving an empty reference.
  EXPECT_FALSE(FromJson<Poster>(Json::Object{{"mode", "Truce"}}));
}

TEST_F(CatalogueTest, TheShippedContentHasNoMistakes) {
  // A default Folders gives the shipped assets, whatever the world's own service points to.
  const auto files = ReadDefinitionFiles(Folders().assets / "definitions");
  ASSERT_TRUE(files) << files.error();
  for (const std::string& problem : LoadCatalogue(*files, ContentBounds::Check).problems)
    ADD_FAILURE() << problem;
}

}  // namespace
