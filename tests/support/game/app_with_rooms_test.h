#pragma once

#include "room_server/rooms.h"
#include "support/game/game_test.h"

// The whole client, and a local server whose battle rooms keep step with the client's clock.
class AppWithRoomsTest : public AppTest {
 public:
  AppWithRoomsTest();
  ~AppWithRoomsTest() override;

  void StartAgain() override;

  // Like `PlayUntil`, and the rooms play along.
  [[nodiscard]] bool PlayWithRooms(const std::function<bool()>& done);
  void PlayFor(double seconds);
  // Closes the popups that greet the player, until none comes for some seconds.
  void ReachHome();
  // Steps the rooms by the time that has passed on the client's clock since the last call.
  void StepRooms();
  // Lines between clients and rooms go by the machine's time. This keeps those of the current world
  // while a frame takes long.
  static void KeepLine();
  // Lets the clocks of all battles run out, the client's own and those of the rooms.
  void EndBattles();
  // Runs `action` in the world of the oldest room.
  void InRoom(auto action) {
    const World::Scope room(*hosted->Worlds().at(0));
    action();
  }

  const std::shared_ptr<RoomServer::Rooms> hosted;

 private:
  RealTime _roomTime = world.clock.Real();
  // Without this scope the newest room's world would be the current one.
  std::optional<World::Scope> _own;
};
