/*
 * Runs further clients beside the test's own, and steps them within the test's frames. `_own`
 * holds a scope on the test's world; it is given up whenever clients are made or destroyed, and
 * taken again before play goes on.
 */
#include "support/game/other_clients.h"

#include "app/scenes.h"
#include "app/services.h"

OtherClients::OtherClients(AppWithRoomsTest& game, const std::vector<UniqueId>& players)
    : _game(game), _players(players) {
  for (const UniqueId id : players) {
    game.server->MakePlayer(id, LocalServer::ReadyPlayer::Veteran());
    _clients.push_back(std::make_unique<OtherClient>(*game.server, id, Time::Device().Utc()));
  }
  _own.emplace(game.world);
  AwaitHome();
}

OtherClients::~OtherClients() {
  _own.reset();
  _clients.clear();
}

void OtherClients::AwaitHome() {
  const auto isHome = [] {
    return App::State() == App::AppState::Menus && App::Connecting() == 0 && !App::ChangingScene();
  };
  EXPECT_TRUE(Play([&] { return All(isHome); }));
}

void OtherClients::Crash(size_t index) {
  const DateTime now = Time::Device().Utc();
  _own.reset();
  std::unique_ptr<OtherClient>& client = _clients.at(index);
  // The old client is set aside, not destroyed, so its teardown does not run until this object
  // goes.
  _crashed.push_back(std::move(client));
  client = std::make_unique<OtherClient>(*_game.server, _players[index], now);
  _own.emplace(_game.world);
  AwaitHome();
}

bool OtherClients::Play(const std::function<bool()>& done) {
  RealTime last = _game.world.clock.Real();
  return _game.PlayWithRooms([&] {
    // `exchange` yields the time of the last frame, so equality means that the test's clock has
    // not moved. The clients then take a step of no length.
    for (const auto& client : _clients) client->In(AppWithRoomsTest::KeepLine);
    // Their clocks stand still together with the test's own.
    const bool stands = std::exchange(last, _game.world.clock.Real()) == _game.world.clock.Real();
    const DateTime now = Time::Device().Utc();
    for (const auto& client : _clients) {
      if (stands) {
        client->In([&] { client->world.Step(0); });
        continue;
      }
      // They catch up when the test has played on its own, since all share the server's time.
      const auto isBehind = [now] { return Time::Device().Utc() < now; };
      client->Step();
      // A client makes at most 11 steps in a frame, so a long lag is made up over several frames.
      for (int more = 0; more < 10 && client->In(isBehind); ++more) client->Step();
    }
    return done();
  });
}
