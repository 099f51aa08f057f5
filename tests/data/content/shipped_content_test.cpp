#include "support/data/shipped_content_test.h"

#include "content_generator/generator.h"
#include "engine/storage/files.h"

namespace {

using testing::IsEmpty;

std::filesystem::path Assets() { return Service<Folders>().assets; }

ContentGenerator::Output Generate(int seed) {
  return ContentGenerator::Generate(Assets().parent_path(), seed).value();
}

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

}  // namespace
