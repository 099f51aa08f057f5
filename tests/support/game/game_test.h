// What the tests of the game stand on.
#pragma once

#include "app/session.h"
#include "profile/local_profile.h"
#include "support/metagame/server_test.h"

// A world with the shipped catalogue, and a local server. The application starts at its first use.
class AppTest : public LocalServerTest {
 public:
  static constexpr UniqueId kPlayer = "5ec2e7aa-1111-4111-8111-111111111111"_id;

  AppTest();

  // Ends the client and its server, and starts both again. What they have stored is still there.
  virtual void StartAgain();

  // Starts as a device that knows `kPlayer`, and plays until the garage is up.
  void SignIn();
  // The same when `kPlayer` is a ready-made player, and the server publishes its game data, as in
  // the real game: `SignInAs({.battles = 8})`.
  void SignInAs(LocalServer::ReadyPlayer ready);
  // The first part of that: the test may still edit the player before it signs in.
  void Prepare(LocalServer::ReadyPlayer ready);
  // Connects anew, and plays until that has ended.
  void Resync();
  // Plays until no connect and no change of scene is under way.
  void Settle();
  // Steps frames until `done`, for at most `seconds` on the world's clock. That clock stands still
  // while the client waits for the server, so nothing times out on a slow machine.
  [[nodiscard]] bool PlayUntil(const std::function<bool()>& done, double seconds = 60);

  User::LocalProfile& Profile() { return App::UserProfile(); }
  // Changes the server's record of `kPlayer`; the client sees it at its next connect.
  void EditPlayer(const std::function<void(Json&)>& edit) { server->EditPlayer(kPlayer, edit); }

 private:
  void Install();
};

// Whether the client waits for an answer of the server or of its payments.
bool AwaitsServer();
// Whether the garage still has a popup to open by itself. An offer that waits for the end of a
// lesson does not count.
bool AwaitsPopup();

// Another player with a whole client of his own, on the test's server. Everything that concerns him
// runs through `In`.
class OtherClient {
 public:
  OtherClient(LocalServer::Server& server, UniqueId player, DateTime device);

  auto In(auto action) {
    const World::Scope scope(world);
    return action();
  }
  // One frame. It takes no time while the client waits for the server.
  void Step();

  TempFolder home;
  World world;
};

// The same, signed in and in the garage.
class GarageTest : public AppTest {
 public:
  GarageTest() { SignIn(); }
};

// The same as the veteran.
class VeteranTest : public AppTest {
 public:
  VeteranTest() { SignInAs(LocalServer::ReadyPlayer::Veteran()); }
};
