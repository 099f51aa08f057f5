#include "engine/storage/journaled_file.h"

#include "engine/storage/files.h"
#include "engine/storage/storage_troubles.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

struct JournaledFileTest : testing::Test {
  std::string Read() { return JournaledFile::Open(file).value()->Root().ToString(); }

  TempFolder home;
  const fs::path file = home / "players.json", changes = home / "players.json.changes";
};

// It is copied while it is in use, and each copy is cut off at another byte.
TEST_F(JournaledFileTest, AfterAKillItIsAsAfterOneOfTheSaves) {
  const auto saved = JournaledFile::Open(file).value();
  saved->Set({"ada"}, Json::Object{{"gold", 0}, {"notes", std::string(2000, 'x')}});
  ASSERT_TRUE(saved->Save());
  std::vector<std::string> states = {saved->Root().ToString()};
  const auto keep = [&](int gold) {
    saved->Set({"ada", "gold"}, gold);
    saved->Set({"shared", "bank"}, -gold);
    if (gold == 3) saved->Set({"shared"}, std::nullopt);
    ASSERT_TRUE(saved->Save());
    states.push_back(saved->Root().ToString());
  };
  for (int gold = 1; gold <= 4; ++gold) keep(gold);

  const std::string whole = ReadFile(file).value(), log = ReadFile(changes).value();
  EXPECT_LT(log.size(), 400);
  size_t newest = 0;
  for (size_t length = 0; length <= log.size(); ++length) {
    const TempFolder copy;
    WriteFile(copy / "players.json", whole).value();
    WriteFile(copy / "players.json.changes", log.substr(0, length)).value();
    const std::string found = JournaledFile::Open(copy / "players.json").value()->Root().ToString();
    while (newest < states.size() && states[newest] != found) ++newest;
    ASSERT_LT(newest, states.size()) << "after " << length << " bytes: " << found;
  }
  EXPECT_EQ(newest, states.size() - 1);
}

TEST_F(JournaledFileTest, ChangesCountOnlyForTheTextThatTheyWereMadeTo) {
  std::string log;
  {
    const auto saved = JournaledFile::Open(file).value();
    saved->Set({"ada"}, Json::Object{{"gold", 1}, {"notes", std::string(2000, 'x')}});
    ASSERT_TRUE(saved->Save());
    saved->Set({"ada"}, Json::Object{{"gold", 2}});
    ASSERT_TRUE(saved->Save());
    log = ReadFile(changes).value();
  }
  EXPECT_FALSE(fs::exists(changes));
  EXPECT_EQ(Read(), R"({"ada":{"gold":2}})");

  // The process was killed before it could remove them, or somebody has edited the file.
  WriteFile(changes, log).value();
  WriteFile(file, R"({"ada": {"gold": 9}})").value();
  EXPECT_EQ(Read(), R"({"ada":{"gold":9}})");
}

TEST_F(JournaledFileTest, WhatCannotBeSavedCanBeTakenBackOrSavedLater) {
  const auto saved = JournaledFile::Open(file).value();
  saved->Set({"ada"}, Json::Object{{"gold", 1}, {"notes", std::string(2000, 'x')}});
  ASSERT_TRUE(saved->Save());
  const std::string before = saved->Root().ToString();

  fs::create_directory(changes);  // Not even root can write a file where a folder stands.
  saved->Set({"bob", "gold"}, 5);
  EXPECT_FALSE(saved->Save());
  saved->Set({"ada", "gold"}, 7);
  saved->Set({"ada", "notes"}, std::nullopt);
  EXPECT_FALSE(saved->Save());
  EXPECT_FALSE(CheckAllIsSaved(home.Path()));
  saved->TakeBack(1);
  EXPECT_EQ(saved->Root()["ada"].ToString() + saved->Root()["bob"].ToString(),
            Json::Parse(before).value()["ada"].ToString() + R"({"gold":5})");

  fs::remove(changes);
  EXPECT_TRUE(saved->Save());
  EXPECT_TRUE(CheckAllIsSaved(home.Path()));
  EXPECT_EQ(saved->CountUnsaved(), 0);
}

}  // namespace
}  // namespace engine
