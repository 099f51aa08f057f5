/*
 * Opens the profiles of other players and follows what their buttons send: a report of abuse and a
 * clan promotion. Each test waits for the window to come up on top, taps its buttons and then
 * counts the requests the local server received.
 */
#include "app/services.h"
#include "data/clans/player_clan_data.h"
#include "local_server/players/made_up_players.h"
#include "social/chat/report_abuse_window.h"
#include "social/profiles/profile_entries.h"
#include "social/profiles/user_profile_window.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

struct ProfilesTest : VeteranTest {
  bool ProfileIsOpen() { return App::ScreenManager()->IsOnTop(ui::Find<UserProfileWindow>()); }

  ui::Driver ui{world};
};

TEST_F(ProfilesTest, AnybodysProfileOpensOnceAndOnlyWhereItWasAskedFor) {
  const UniqueId strong = LocalServer::MadeUpPlayers()[100].publicId;
  App::ShowProfileOf(strong, {}, {}, "buy my cheats");
  // Asked for again before the first answer is in. Only one request may go out, and the message
  // given with the first call has to survive into the report below.
  App::ShowProfileOf(strong);
  ASSERT_TRUE(PlayUntil([&] { return ProfileIsOpen(); }, 5));
  RunFor(0.5);
  ui.Picture("profile_other");
  EXPECT_EQ(server->Received("metagame.userHandler.getUserPublicProfile").size(), 1);

  ui.Tap(ui::Get<UserProfileWindow>(), "_reportButton");
  ui.Settle();
  ui.Tap(ui::Get<ReportAbuseWindow>(), "_items[5]");
  ui.Tap(ui::Get<ReportAbuseWindow>(), "_reportButton");
  EXPECT_EQ(AwaitRequest("metagame.metagameHandler.reportAbuse")["metadata"]["sentMessage"],
            Json("buy my cheats"));
}

// An officer promotes a recruit. A refusal changes nothing, and the window stays.
TEST_F(ProfilesTest, AClansRequestClosesTheWindowOnlyOnceItIsGranted) {
  constexpr char kRoute[] = "metagame.clanHandler.promoteOrDemoteMember";
  ASSERT_TRUE(PlayUntil(
      [&] { return Profile().HasClan() && !Profile().PlayerClan()->Clan->members.empty(); }, 10));
  const auto& members = Profile().PlayerClan()->Clan->members;
  // The iterator points into the clan's own list, so the id is read from it before the game runs
  // on.
  const auto recruit = std::ranges::find(members, 1, &PlayerClanMember::level);
  ASSERT_NE(recruit, members.end());
  App::ShowProfileOf(recruit->publicId);
  ASSERT_TRUE(PlayUntil([&] { return ProfileIsOpen(); }, 5));
  RunFor(0.5);
  const auto window = ui::Get<UserProfileWindow>();
  ui.Picture("profile_clan_mate");
  // Refuses the next request only. The first two taps make one request, which is refused, and the
  // third tap makes the granted one, hence two in all.
  server->Next(kRoute, LocalServer::Mishap::Refuse);
  ui.Tap(window, "_promote");
  ui.Tap(window, "_promote");
  // Runs for a full second in which the window must not close.
  EXPECT_FALSE(PlayUntil([&] { return !ProfileIsOpen(); }, 1));
  ui.Tap(window, "_promote");
  EXPECT_TRUE(PlayUntil([&] { return !ProfileIsOpen(); }, 5));
  EXPECT_EQ(server->Received(kRoute).size(), 2);
}

}  // namespace
