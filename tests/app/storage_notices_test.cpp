/*
 * Checks what the player is told, and what lies on disk, when files cannot be written or read
 * back. The fixture points the game's data folder at the test's home, so that each test can break
 * a file there. Two tests go through the whole game, from the file over the StorageNotices overlay
 * to the texts on it; the other two use StoredFile alone and read the result through a second
 * StoredFile on the same path.
 */
#include "app/overlays/storage_notices.h"

#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "support/game/game_test.h"
#include "support/ui/inspection.h"
#include "support/ui/ui_driver.h"

namespace {

namespace fs = std::filesystem;
using testing::HasSubstr;

struct SavedGame : AppTest {
  SavedGame() {
    // The folder is set before Restart, so that the game started there works on files under home.
    Service<Folders>().data = home.Path();
    playsOnUnsaved = true;
    Restart();
  }

  StorageNotices& Notices() { return *world.FindFirst<StorageNotices>(); }
  void Rename(const std::string& name) {
    EditPlayer([&](Json& player) { player.Set("name", name); });
    Resync();
  }

  ui::Driver ui{world};
};

TEST_F(SavedGame, AFailedSaveShowsUntilARetrySucceeds) {
  Service<Settings>().Open(home / "settings.json").value();
  SignIn();
  for (const std::string name : {"players.json", "settings.json"}) {
    // Not even root can write a file where a folder stands.
    for (const std::string& file : {name, name + ".changes"}) {
      // create_directory does not replace a file that is already there. When there is none, remove
      // does nothing.
      fs::remove(home / file);
      fs::create_directory(home / file);
    }
    Rename("Ada " + name);
    Service<Settings>().SetString("name", "Ada " + name);
    Service<Settings>().Save();
    RunFor(1);
    EXPECT_TRUE(ui.Visible(Notices(), "_unsaved"));
    EXPECT_THAT(ui.TextOf(Notices(), "_unsavedReason"), HasSubstr(name));
    ui::Picture(world, "UnsavedGame");

    // Here remove takes away the empty folders, and the paths are free to be written again.
    for (const std::string& file : {name, name + ".changes"}) fs::remove(home / file);
    RunFor(4);
    Resync();
    RunFor(1);
    EXPECT_FALSE(ui.Visible(Notices(), "_unsaved"));
    // The new name may stand in the file itself or in its .changes file, so both are searched as
    // one text. Either may be absent and then counts as empty.
    EXPECT_THAT(
        ReadFile(home / name).value_or("") + ReadFile(home / (name + ".changes")).value_or(""),
        HasSubstr("Ada " + name));
  }
}

TEST_F(SavedGame, WhatCouldNotBeSavedIsSavedAtTheEnd) {
  {
    // After the failed Write nothing calls Write again, so the value can reach the disk only when
    // this object is destroyed at the end of the block.
    StoredFile file(home / "game.json");
    fs::create_directory(home / "game.json");
    EXPECT_FALSE(file.Write(Json::Object{{"wins", 1}}));
    fs::remove(home / "game.json");
  }
  EXPECT_EQ(StoredFile(home / "game.json").Read().value()["wins"], Json(1));
}

TEST_F(SavedGame, WhatCannotBeReadBackIsNotStored) {
  StoredFile file(home / "game.json");
  ASSERT_TRUE(file.Write(Json::Object{{"wins", 1}}));
  Json deep = 1;
  // The 1 ends up inside 64 nested objects. Write turns that down and leaves the earlier content
  // in place.
  for (int level = 0; level < 64; ++level) deep = Json::Object{{"in", deep}};
  EXPECT_FALSE(file.Write(deep));
  EXPECT_EQ(StoredFile(home / "game.json").Read().value()["wins"], Json(1));
}

TEST_F(SavedGame, EachDamagedFileIsToldOfOnce) {
  server->EditPlayer(kPlayer, [](Json& player) { player.Set("name", "Ada"); });
  server.reset();
  WriteFile(home / "players.json", "{").value();
  WriteFile(home / "settings.json", "{").value();
  Restart();
  Service<Settings>().Open(home / "settings.json").value();
  SignIn();
  EXPECT_EQ(Profile().Nickname(), "Ada");
  ui::Picture(world, "DamagedGame");

  for (const char* advice : {"was restored", "new account"}) {
    EXPECT_TRUE(ui.Visible(Notices(), "_damage"));
    EXPECT_THAT(ui.TextOf(Notices(), "_damageAdvice"), HasSubstr(advice));
    // The overlay names a file that still holds the damaged text, so the damaged content is kept
    // and not overwritten.
    EXPECT_EQ(ReadFile(ui.TextOf(Notices(), "_damagedFile")), "{");
    ui.Tap(Notices(), "Continue");
    RunFor(1);
  }
  EXPECT_FALSE(ui.Visible(Notices(), "_damage"));
}

}  // namespace
