// A guest who has joined only to watch, with the real HUD.
#include "battle/cameras/game_camera.h"
#include "battle/cameras/spectator_controller.h"
#include "battle/modes/game_status.h"
#include "match/hud/game_hud.h"
#include "support/battle/room_test.h"
#include "support/ui/inspection.h"
#include "support/ui/ui_driver.h"

namespace {

using WatcherTest = RoomTest;

// Lets a second client join a room as a mere spectator and follows it from the connection to the
// final screen.
TEST_F(WatcherTest, HeFollowsATankToTheEndAndNeitherPaysNorEarns) {
  OpenRoom("FreeForAllMillbrook", RoomServer::Room::DefaultConfig());
  RoomClient& watcher = AddClient();
  // Noted before the invitation, so that an entry charged at any later point would show at the
  // end.
  const int energy = watcher.player->Energy();
  Invite(watcher);
  Ref<GameHud> hud;
  watcher.In([&] {
    hud = &ui::Build<GameHud>();
    // Set before Connect, so that the session is already a spectator's when it reaches the room.
    watcher.session->SpectatorMode = true;
    watcher.session->Connect("127.0.0.1", port);
  });
  Join();
  StepFor(65);
  watcher.In([&] { ui::Picture(watcher.world, "watcher"); });

  EXPECT_FALSE(watcher.HasTank());
  EXPECT_FALSE(ui::Driver(watcher.world).Part(hud, "_joystick").ActiveInHierarchy());
  // The eight tanks are there without him, as he has none of his own.
  EXPECT_EQ(watcher.session->SpawnedOnClient().size(), 8);
  const auto& watched = watcher.world.FindFirst<SpectatorController>()->CurrentSpectator();
  // The watched tank may be dead at this moment, so the test waits for a living one before it
  // compares the camera's target with that tank's turret.
  ASSERT_TRUE(StepUntil([&] { return watched && watched->IsAlive(); }));
  StepFor(0.2f);
  EXPECT_EQ(watcher.world.FindFirst<GameCamera>()->GetTarget(), &watched->Turret());

  // Ended through the fixture's session, not the watcher's; the wait below lasts until his session
  // knows of it and the room is over.
  session.Status()->EndGame(0);
  EXPECT_TRUE(StepUntil([&] { return watcher.session->IsMatchOver() && room->IsOver(); }));
  StepFor(10);
  watcher.In([&] { ui::Picture(watcher.world, "watcher_end"); });
  EXPECT_EQ(ui::Driver(watcher.world).TextOf(hud, "_timeoutScreen/_placeMessage"), "Battle over");
  EXPECT_EQ(watcher.player->Energy(), energy);
  EXPECT_EQ(watcher.player->Stats().Battles, 0);
  EXPECT_EQ(watcher.missionReports, 0);
  // A bill in his name may exist, provided that it is marked as unused.
  for (const LocalServer::Bill& bill : bills)
    EXPECT_TRUE(bill.isUnused || bill.userId != watcher.player->Id());
}

}  // namespace
