// The whole client, but for the drawing. It signs in at a local server of its own, comes to the
// garage, and can go into an offline battle of eight, with display, models, effects and cards.
#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>

#include "battle/equipment.h"
#include "engine/world/world.h"
#include "local_server/server.h"

class MeasuredClient {
 public:
  static constexpr int kFramesASecond = 60;

  explicit MeasuredClient(bool asVeteran = false);
  ~MeasuredClient();

  // A bot drives the player's tank.
  void EnterBattle();
  // Leaves the popups that greet the player, until only the home screen is left.
  void RestAtHome();

  void Frame();
  // The same, but the clock stands still while the client waits for the server.
  void PatientFrame();
  void PlayUntil(const std::function<bool()>& arrived);

 private:
  const std::filesystem::path _home;
  std::unique_ptr<LocalServer::Server> _server;  // The world may talk to it until its end.
  World _world;
  std::optional<CardPlayer> _cards;
};
