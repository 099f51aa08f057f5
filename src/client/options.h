#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/base/expected.h"

// What the command line asks of the client.
struct ClientOptions {
  struct Server {
    std::string host;
    int port = 0;
  };

  static const std::string_view kUsage;
  // The arguments without the program's name. A failure names the one that is wrong.
  static Expected<ClientOptions> Parse(std::span<const std::string_view> arguments);

  // Without one, the local server starts with the client.
  std::optional<Server> server;
  // A room to join once the garage is up.
  std::optional<Server> room;
  // All of these are empty when they are not given.
  std::filesystem::path pin, home, picture;
  std::string player, battle, lesson;
  std::optional<int> frames;
  int width = 1280, height = 720;
  bool offscreen = false, gallery = false, help = false;
};
