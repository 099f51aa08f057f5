#pragma once

#include "support/game/app_with_rooms_test.h"

// Further veterans with whole clients of their own, who play on the test's server and in its rooms.
class OtherClients {
 public:
  // Plays until all of them are at home.
  OtherClients(AppWithRoomsTest& game, const std::vector<UniqueId>& players);
  ~OtherClients();

  OtherClient& operator[](size_t index) { return *_clients.at(index); }
  auto Each() {
    return _clients |
           std::views::transform([](const auto& client) -> OtherClient& { return *client; });
  }
  // Whether the test holds for each of them.
  bool All(auto test) {
    return std::ranges::all_of(_clients, [&](const auto& client) { return client->In(test); });
  }
  // Ends his game without a farewell, as a crash does, and starts it again.
  void Crash(size_t index);
  // Like `PlayWithRooms`, and they play along.
  [[nodiscard]] bool Play(const std::function<bool()>& done);

 private:
  void AwaitHome();

  AppWithRoomsTest& _game;
  const std::vector<UniqueId> _players;
  std::vector<std::unique_ptr<OtherClient>> _clients;
  std::vector<std::unique_ptr<OtherClient>> _crashed;  // Their worlds are not stepped.
  std::optional<World::Scope> _own;
};
