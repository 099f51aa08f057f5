#include "app/services.h"
#include "local_server/players/made_up_players.h"
#include "social/profiles/profile_entries.h"
#include "social/profiles/user_profile_window.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

struct ProfilesTest : VeteranTest {
  bool ProfileIsOpen() {
    return App::ScreenManager()->IsOnTop(ui::Find<UserProfileWindow>());
  }

  ui::Driver ui{world};
};

TEST_F(ProfilesTest, AnybodysProfileOpensOnceAndOnlyWhereItWasAskedFor) {
  const UniqueId strong = LocalServer::MadeUpPlayers()[100].publicId;
  App::ShowProfileOf(strong);
  App::ShowProfileOf(strong);
  ASSERT_TRUE(PlayUntil([&] { return ProfileIsOpen(); }, 5));
  RunFor(0.5);
  ui.Picture("profile_other");
  EXPECT_EQ(server->Received("metagame.userHandler.getUserPublicProfile").size(), 1);
}

}  // namespace
