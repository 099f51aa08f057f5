/*
 * Runs the client together with battle rooms in one thread. The rooms move only when the test
 * steps them, by the time that the client's clock has gained since the last step. Room code works
 * on the current world, so each visit to a room enters its scope first, and the client's scope is
 * put back in between.
 */
#include "support/game/app_with_rooms_test.h"

#include "app/services.h"
#include "battle/modes/game_status.h"
#include "battle/session/tank_network_manager.h"
#include "ui/screen_manager.h"

AppWithRoomsTest::AppWithRoomsTest()
    : hosted(std::make_shared<RoomServer::Rooms>(RoomServer::Rooms::Options{
          .definitions = LocalServer::ShippedOptions().definitions, .ownThread = false})) {
  rooms = hosted;
  Restart();
}

AppWithRoomsTest::~AppWithRoomsTest() {
  // The defects have to be collected while the server still exists.
  EXPECT_THAT(server->TakeDefects(), testing::IsEmpty());
  server.reset();
  rooms.reset();
}

void AppWithRoomsTest::StartAgain() {
  // This scope refers to the client's world, so it ends before the base class starts again.
  _own.reset();
  AppTest::StartAgain();
  // The rooms' time is counted from the new start.
  _roomTime = world.clock.Real();
}

void AppWithRoomsTest::ReachHome() {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  for (int tries = 0, calm = 0; tries < 40 && calm < 4; ++tries) {
    PlayFor(1);
    const bool isHome = screens.Count() == 1;
    if (!isHome && screens.CanDismiss()) screens.Back();
    // Four calm seconds in a row are needed, and a popup sets the count back to zero. After 40
    // rounds it returns without a failure, even if home was not reached.
    calm = isHome && !AwaitsPopup() ? calm + 1 : 0;
  }
}

void AppWithRoomsTest::StepRooms() {
  const RealTime now = world.clock.Real();
  // `exchange` gives the old time and stores the new one: from 10.0 to 10.5 the rooms step 0.5,
  // and a second call in the same frame steps nothing.
  if (now > _roomTime) hosted->Step(now - std::exchange(_roomTime, now));
  _own.emplace(world);
  KeepLine();
  for (World* room : hosted->Worlds()) {
    const World::Scope scope(*room);
    KeepLine();
  }
}

void AppWithRoomsTest::KeepLine() {
  if (NetworkManager* manager = NetworkManager::Find()) manager->disconnectTimeout = 120'000;
}

void AppWithRoomsTest::EndBattles() {
  const auto endGame = [] {
    if (Session().Status() && !Session().IsMatchOver()) Session().Status()->EndGame(0);
  };
  // The client ends the game itself only where it has authority; other battles end in their rooms.
  if (Session().HasAuthority()) endGame();
  for (World* room : hosted->Worlds()) {
    const World::Scope scope(*room);
    endGame();
  }
}

bool AppWithRoomsTest::PlayWithRooms(const std::function<bool()>& done) {
  // Time that passed before this call is dropped, so the rooms do not leap ahead to make up for
  // it.
  _roomTime = world.clock.Real();
  return PlayUntil([&] {
    StepRooms();
    return done();
  });
}

void AppWithRoomsTest::PlayFor(double seconds) {
  const RealTime end = world.clock.Real() + seconds;
  ASSERT_TRUE(PlayWithRooms([&] { return world.clock.Real() >= end; }));
}
