/*
 * Checks that a saved JSON tree outlives kills, damage, edits by hand and a full disk. A small
 * save appends to a file of changes beside the whole text, and closing folds these into the whole,
 * with a spare copy kept next to it. The tests therefore play a kill by copying the files while
 * the object is still open, or by writing back old ones after it has closed. They then open the
 * result and compare its tree with the states that were saved.
 */
#include "engine/storage/journaled_file.h"

#include <signal.h>
#include <sys/resource.h>

#include <fstream>

#include "engine/storage/files.h"
#include "engine/storage/storage_troubles.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

struct JournaledFileTest : testing::Test {
  // The temporary object closes at the end of the statement, so reading also folds the changes
  // that it finds.
  std::string Read() { return JournaledFile::Open(file).value()->Root().ToString(); }

  // Saves a file, and then three changes to it.
  std::unique_ptr<JournaledFile> SaveThreeChanges() {
    auto saved = JournaledFile::Open(file).value();
    // The 2000 letters make the whole text far longer than the changes that follow.
    saved->Set({"ada"}, Json::Object{{"gold", 100}, {"notes", std::string(2000, 'x')}});
    // The members stand at 0 in the whole text, so that a change that is lost later reads as 0.
    for (int i = 1; i <= 3; ++i) saved->Set({"ada", fmt::format("m{}", i)}, 0);
    EXPECT_TRUE(saved->Save());
    for (int i = 1; i <= 3; ++i) {
      saved->Set({"ada", fmt::format("m{}", i)}, i);
      // One save for each change, so that each is an entry of its own among the changes.
      EXPECT_TRUE(saved->Save());
    }
    // Handed over open: the caller has to hold it for as long as it needs the changes on disk.
    return saved;
  }

  // Copies the files as a kill leaves them, since closing them would fold the changes.
  void CopyTo(const TempFolder& copy) {
    for (const auto& entry : fs::directory_iterator(home.Path()))
      fs::copy_file(entry.path(), copy / entry.path().filename().string());
  }

  TempFolder home;
  LogCapture log;
  // Both paths are built from the folder, so it has to be declared above them.
  const fs::path file = home / "players.json", changes = home / "players.json.changes";
};

// Quicker than `WriteFile`, which waits for the disk.
void Write(const fs::path& path, std::string_view text) { std::ofstream(path) << text; }

// Replaces the first match only. Where there is none, replace throws, so a case that no longer
// fits the text cannot pass unnoticed.
std::string Changed(std::string text, std::string_view from, std::string_view to) {
  return text.replace(text.find(from), from.size(), to);
}

// It is copied while it is in use, and each copy is cut off at another byte.
TEST_F(JournaledFileTest, AfterAKillItIsAsAfterOneOfTheSaves) {
  const auto saved = JournaledFile::Open(file).value();
  saved->Set({"ada"}, Json::Object{{"gold", 0}, {"notes", std::string(2000, 'x')}});
  ASSERT_TRUE(saved->Save());
  std::vector<std::string> states = {saved->Root().ToString()};
  const auto keep = [&](int gold) {
    saved->Set({"ada", "gold"}, gold);
    // One save changes two places, so a save that is applied by half equals none of the states.
    saved->Set({"shared", "bank"}, -gold);
    if (gold == 3) saved->Set({"shared"}, std::nullopt);
    ASSERT_TRUE(saved->Save());
    states.push_back(saved->Root().ToString());
  };
  for (int gold = 1; gold <= 4; ++gold) keep(gold);

  const std::string whole = ReadFile(file).value(), log = ReadFile(changes).value();
  // Four saves fit into 400 bytes though the whole text has over 2000, so they did not rewrite it.
  EXPECT_LT(log.size(), 400);
  // Moves forward only: a longer piece of the log may give the same state or a later one. If the
  // tree found is none of these, the search runs to the end and the assertion in the loop fails.
  size_t newest = 0;
  // Starts at the remainder so that steps of three end at the full length: of 200 bytes it takes
  // 2, 5 and so on up to 200.
  for (size_t length = log.size() % 3; length <= log.size(); length += 3) {
    const TempFolder copy;
    // No spare copy is written, so the whole text and the piece of the log have to be enough.
    Write(copy / "players.json", whole);
    Write(copy / "players.json.changes", log.substr(0, length));
    const std::string found = JournaledFile::Open(copy / "players.json").value()->Root().ToString();
    while (newest < states.size() && states[newest] != found) ++newest;
    ASSERT_LT(newest, states.size()) << "after " << length << " bytes: " << found;
  }
  EXPECT_EQ(newest, states.size() - 1);
}

TEST_F(JournaledFileTest, ChangesCountOnlyForTheTextThatTheyWereMadeTo) {
  std::string log, earlier;
  {
    const auto saved = JournaledFile::Open(file).value();
    saved->Set({"ada"}, Json::Object{{"gold", 1}, {"notes", std::string(2000, 'x')}});
    ASSERT_TRUE(saved->Save());
    // Taken before the object closes: this is the text that the changes belong to. Closing at the
    // end of the block replaces it with one that holds gold 2 and no notes.
    earlier = ReadFile(file).value();
    saved->Set({"ada"}, Json::Object{{"gold", 2}});
    ASSERT_TRUE(saved->Save());
    log = ReadFile(changes).value();
  }
  EXPECT_FALSE(fs::exists(changes));
  EXPECT_EQ(Read(), R"({"ada":{"gold":2}})");

  // The process was killed before it could renew the spare copy, or before it could remove them.
  for (const std::string& spare : {earlier, ReadFile(file).value()}) {
    Write(home / "players.json.spare", spare);
    Write(changes, log);
    EXPECT_EQ(Read(), R"({"ada":{"gold":2}})");
    // Three files lay there before the opening. The changes, already part of the whole text, are
    // removed and not set aside.
    EXPECT_EQ(std::distance(fs::directory_iterator(home.Path()), {}), 2);
  }

  // Somebody has edited the file.
  Write(changes, log);
  Write(file, R"({"ada": {"gold": 9}})");
  EXPECT_EQ(Read(), R"({"ada":{"gold":9}})");
  // Changes made to another text are neither applied nor thrown away, but kept under a new name.
  EXPECT_EQ(ReadFile(home / "players.json.changes.damaged").value(), log);
}

TEST_F(JournaledFileTest, ADamagedFileLosesNothingAndAnEditedOneCounts) {
  const auto saved = SaveThreeChanges();
  const std::string whole = ReadFile(file).value(), latest = saved->Root().ToString();
  enum { Damage, Edit, SameValues };
  // Replaces the first "from" by "to" and makes the file one second newer than the spare copy or
  // just as old. A newer time or another length speaks for an edit, and the same time and length
  // for damage. The "7" is newer and shorter, yet counts as damage: it is a bare number where an
  // object stood. A change of white space alone is neither.
  struct {
    std::string from, to;
    bool isNewer;
    int meaning;
  } cases[] = {{"100", "900", false, Damage},   {"gold", "golf", false, Damage},
               {whole, "7", true, Damage},      {"100", "900", true, Edit},
               {"100", "99999", false, Edit},   {" ", "\t", false, SameValues},
               {"\n", "\n\n", true, SameValues}};
  for (const auto& [from, to, isNewer, meaning] : cases) {
    const TempFolder killed;
    CopyTo(killed);
    const fs::path copy = killed / "players.json";
    const std::string text = Changed(whole, from, to);
    Write(copy, text);
    const auto spareTime = fs::last_write_time(killed / "players.json.spare");
    // Set by hand, because copying and writing have just given the files times of their own.
    fs::last_write_time(copy, spareTime + std::chrono::seconds(isNewer ? 1 : 0));
    // Declared after the folder, so it closes before the folder is removed.
    const auto opened = JournaledFile::Open(copy).value();
    // An edited text stands alone, without the three changes. In the other cases the tree has to
    // be the latest one, changes included.
    EXPECT_EQ(opened->Root().ToString(),
              meaning == Edit ? Json::Parse(text).value().ToString() : latest)
        << to;
    EXPECT_EQ(fs::exists(killed / "players.json.damaged"), meaning == Damage) << to;
    // With the earlier text, the changes can be brought back.
    EXPECT_EQ(fs::exists(killed / "players.json.changes.damaged"), meaning == Edit) << to;
    EXPECT_EQ(fs::exists(killed / "players.json.spare.damaged"), meaning == Edit) << to;
  }
  // Counted over the whole loop: three cases of damage and two edits, while the two with the same
  // values add to neither.
  EXPECT_EQ(log.Count("is damaged"), 3);
  EXPECT_EQ(log.Count("was edited"), 2);
}

TEST_F(JournaledFileTest, ADamagedBitOfTheChangesCostsOneOfThemAtMost) {
  const auto saved = SaveThreeChanges();
  const std::string sound = ReadFile(changes).value();
  for (size_t place = 0; place < sound.size(); ++place) {
    const TempFolder killed;
    CopyTo(killed);
    std::string damaged = sound;
    // Flips one bit, another one from byte to byte: bit 0 in byte 0, bit 1 in byte 9.
    damaged[place] ^= 1 << place % 8;
    Write(killed / "players.json.changes", damaged);
    const auto opened = JournaledFile::Open(killed / "players.json").value();
    int lost = 0;
    for (int i = 1; i <= 3; ++i) {
      const int value = opened->Root()["ada"][fmt::format("m{}", i)].AsInt();
      // Any other number would mean that a damaged entry had been applied.
      ASSERT_TRUE(value == 0 || value == i) << "place " << place;
      lost += value == 0;
    }
    // The entries behind the damaged one have to be found again and still count.
    ASSERT_LE(lost, 1) << "place " << place;
    ASSERT_TRUE(lost == 0 || fs::exists(killed / "players.json.changes.damaged"));
  }
}

// Those of the first version had no checksums.
TEST_F(JournaledFileTest, ReadsEarlierChanges) {
  Write(file, R"({"ada": {"gold": 1}})");
  // Each line after the first is one save, a list of pairs of path and value: the first sets ada's
  // gold to 2, the second adds an empty bob.
  Write(changes, "[20, 2263601840]\n[[[\"ada\",\"gold\"],2]]\n[[[\"bob\"],{}]]\n");
  EXPECT_EQ(Read(), R"({"ada":{"gold":2},"bob":{}})");
}

// The limit on the size of files stands in for a full disk.
TEST_F(JournaledFileTest, WithoutRoomForTheWholeTheChangesGrowOn) {
  auto saved = SaveThreeChanges();
  const size_t wholeSize = fs::file_size(file);
  // Left as it is, this signal would end the process at the first write past the limit. Ignored,
  // it lets the write fail with an error.
  signal(SIGXFSZ, SIG_IGN);
  rlimit usual;
  getrlimit(RLIMIT_FSIZE, &usual);
  // A fifth more than the present whole text: one with a few more players no longer fits, while
  // the changes, which start out short, can still outgrow the old one. The hard limit stays, so
  // the soft one can be raised again.
  const rlimit full{wholeSize * 6 / 5, usual.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  std::string latest;
  size_t length = 0;
  // The condition saves, the body notes what has been saved, and the step adds the next player.
  // The loop ends at the first save that fails, so latest is the last tree on disk.
  for (int i = 0; saved->Save();
       saved->Set({fmt::format("player{}", i++)}, std::string(500, 'y'))) {
    latest = saved->Root().ToString();
    length = fs::file_size(changes);
  }
  // Drops the player that could not be saved. Closing then finds no room to fold the changes,
  // which must stay where they are without counting as unsaved.
  saved->TakeBack(0);
  saved.reset();
  const Expected<> end = CheckAllIsSaved(home.Path());
  // Put back before Read, which folds the changes into a text larger than the limit.
  setrlimit(RLIMIT_FSIZE, &usual);
  EXPECT_GT(length, wholeSize);
  EXPECT_TRUE(end) << end.error();
  EXPECT_TRUE(Read() == latest);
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
  // Of three unsaved changes the first, bob's gold, stays, and the two to ada are undone.
  saved->TakeBack(1);
  EXPECT_EQ(saved->Root()["ada"].ToString() + saved->Root()["bob"].ToString(),
            Json::Parse(before).value()["ada"].ToString() + R"({"gold":5})");

  fs::remove(changes);
  // Once the way is free, the change that was kept is written and the trouble is forgotten.
  EXPECT_TRUE(saved->Save());
  EXPECT_TRUE(CheckAllIsSaved(home.Path()));
  EXPECT_EQ(saved->CountUnsaved(), 0);
}

}  // namespace
}  // namespace engine
