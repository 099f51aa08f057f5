// What tests that talk to the metagame server stand on.
#pragma once

#include "local_server/shipped.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "support/engine/world_test.h"

using LocalServer::Mishap;

// A world and a local server with the same date. The server is the world's active environment, and
// its key is trusted. A route that the server does not know fails the test, and so does an error in
// a handler or a hook.
class LocalServerTest : public WorldTest {
 public:
  LocalServerTest() { Restart(); }
  ~LocalServerTest() override { ExpectNoDefects(); }

  // Another server in its place, with the same players.
  void Restart(std::optional<LocalServer::Identity> tls = {});
  // Moves the device's date and the server's clock on together.
  void PassTime(TimeSpan span);
  const AppEnvironment& Env() { return Service<Environments>().Active(); }

  // Steps frames that take no time until the task has ended.
  template <class Task>
  std::shared_ptr<Task> Await(std::shared_ptr<Task> task) {
    EXPECT_TRUE(AwaitPeer([&] { return task->IsFinished(); })) << "The task never ended";
    return task;
  }
  // The same until the server has had so many requests on a route; answers with the last one's
  // body.
  Json AwaitRequest(std::string_view route, size_t count = 1);

  // For the next `Restart`. Without the game data a test starts faster, and the client's catalogue
  // stays as the test has set it.
  std::shared_ptr<LocalServer::BattleRooms> rooms;
  bool publishesGameData = false;
  // Whether it has a broker for the chat, and whether new players meet the tutorial.
  bool chat = false, tutorials = false;
  std::string lesson;
  LocalServer::Limits limits;
  // Whether the client has the server to itself, as in the game.
  bool playsOnUnsaved = false;

  std::unique_ptr<LocalServer::Server> server;

 private:
  void ExpectNoDefects();
};

// The same with a client that is connected, and has a user.
class ConnectedTest : public LocalServerTest {
 public:
  struct TestUser : User::NullUser {
    UniqueId Id() const override { return id; }
    UniqueId PublicId() const override { return publicId; }
    int Energy() const override { return energy; }

    UniqueId id = "5ec2e7aa-1111-4111-8111-111111111111"_id, publicId;
    int energy = 10;
  };

  ConnectedTest();

  // Connects anew, and sets the user again.
  ConnectionResult Connect();

  MetagameHandlerClient& client = Add<MetagameHandlerClient>();
  std::shared_ptr<TestUser> user = std::make_shared<TestUser>();
  // The routes that `ProfileUpdateFailed` was raised with.
  std::vector<std::string> failedRoutes;
};
