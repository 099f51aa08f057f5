/*
 * Checks the shipped assets as a whole: that both languages hold the same texts, that the
 * generator still produces the files on disk, that the catalogue check reports missing assets, and
 * what names bots get. The helpers read the real asset folder and unwrap their results with
 * value(), so a failed read or generation stops the test instead of comparing empty data.
 */
#include "support/data/shipped_content_test.h"

#include "content_generator/generator.h"
#include "data/bots/name_database.h"
#include "engine/storage/files.h"

namespace {

using testing::IsEmpty;

std::filesystem::path Assets() { return Service<Folders>().assets; }

ContentGenerator::Output Generate(int seed) {
  return ContentGenerator::Generate(Assets().parent_path(), seed).value();
}

// Merges the names from the files of one language folder, so a text may sit in differently named
// files in the two languages and still match. The sorted set is also what set_symmetric_difference
// needs.
std::set<std::string> TextNames(std::string_view language) {
  std::set<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator(Assets() / "texts" / language)) {
    const Json texts = Json::Parse(ReadFile(file).value()).value();
    for (const auto& [name, text] : texts.Members()) names.insert(name);
  }
  return names;
}

TEST_F(ShippedContentTest, EveryTextIsInBothLanguages) {
  std::vector<std::string> inOneOnly;
  std::ranges::set_symmetric_difference(TextNames("en"), TextNames("ru"),
                                        std::back_inserter(inOneOnly));
  EXPECT_THAT(inOneOnly, IsEmpty());
}

TEST_F(ShippedContentTest, GeneratedFilesAreUpToDate) {
  const ContentGenerator::Output output = Generate(ContentGenerator::kShippedSeed);
  std::vector<std::string> stale;
  for (const auto& [path, text] : output.Files()) {
    if (ReadFile(Assets() / path) != text) stale.push_back(path);
  }
  EXPECT_THAT(stale, IsEmpty()) << "Run tools/content_generator/run";
}

TEST_F(ShippedContentTest, TheSeedDecidesTheMapsAndLeavesTheDefinitions) {
  const auto first = Generate(1).Files(), second = Generate(2).Files();
  // The same seed must give identical output twice, or the comparison with the files on disk would
  // mean nothing.
  EXPECT_TRUE(first == Generate(1).Files());
  for (const auto& [path, text] : first) {
    if (path.starts_with("definitions/")) EXPECT_TRUE(second.at(path) == text) << path;
  }
  EXPECT_FALSE(first.at("scenes/saltpan.json") == second.at("scenes/saltpan.json"));
}

TEST_F(ShippedContentTest, TheCheckNamesPicturesTemplatesAndScenesThatAreMissing) {
  const std::vector<DefinitionFile> files{
      {"CrateData.json", R"([{"name": "Box", "_template": "chests/none"}])"},
      {"MapSceneData.json",
       R"([{"name": "Moon", "_mapScene": "moon", "_thumbnail": "sprites/moon"}])"}};
  // A superset is enough because these few records do not make a full catalogue, and other
  // problems may be reported beside the three expected.
  EXPECT_THAT(LoadCatalogue(files, ContentBounds::Check).problems,
              testing::IsSupersetOf(
                  {R"(CrateData.json:1: Box._template: there is no template "chests/none")",
                   R"(MapSceneData.json:1: Moon._mapScene: there is no scene "moon")",
                   R"(MapSceneData.json:1: Moon._thumbnail: there is no picture "sprites/moon")"}));
}

TEST_F(ShippedContentTest, ABotHasAListedNameOrThatOfANewPlayer) {
  Random random(1);
  // With 1 as first argument the name is Player and one to four digits; with 0 it has no such
  // prefix.
  EXPECT_THAT(catalogue.fakeNames->GetName(1, random), testing::MatchesRegex("Player[0-9]{1,4}"));
  EXPECT_THAT(catalogue.fakeNames->GetName(0, random), testing::Not(testing::StartsWith("Player")));
  EXPECT_TRUE(catalogue.enhancedBotNamesDatabase->GetEntry(random).Flag);
}

}  // namespace
