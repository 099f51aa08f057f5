#pragma once

#include <filesystem>
#include <memory>
#include <optional>

#include "engine/time/date_time.h"
#include "local_server/identity.h"
#include "metagame/game_data/game_data_settings.h"

namespace LocalServer {

class BattleRooms;

// What the server takes from its clients. Any program on the machine can connect to it.
struct Limits {
  // One more player is told that the server is full.
  size_t players = 64;
  // One more connection on which nobody has signed in closes the oldest of them.
  size_t strangers = 64;
  // A longer request closes its connection, and so do more answers that the client does not read.
  size_t requestBytes = 256 << 10, unreadBytes = 16 << 20;
  // How long a connection may be silent before its handshake, and after it: one heartbeat may be
  // missing. Meanwhile a squad waits for its captain.
  double handshakeSeconds = 30, silenceSeconds = 60;
};

struct Options {
  int port = 0, httpPort = 0;  // 0 takes a free one.
  std::optional<Identity> tls;
  // Either may be empty: players are then forgotten, and there are no bundles.
  std::filesystem::path playersFile, bundles;
  // The folder of the definitions. Without one it has nothing to sell, and runs no hook and no
  // tick.
  std::filesystem::path definitions;
  // Whether `Start` returns while they are still being read. Mistakes in them are then logged.
  bool startsInBackground = false;
  // Whether it publishes them as a game-data document, which clients then fetch and inject.
  bool publishesDefinitions = false;
  GameDataSettings gameData;
  // Without them, no search finds a battle.
  std::shared_ptr<BattleRooms> rooms;
  // Whether new players start with the tutorial.
  bool tutorials = false;
  // The first lesson of new players, by its name in the A/B test of the onboarding. It is the usual
  // one if this is empty.
  std::string lesson;
  // Whether a change that cannot be stored is carried out all the same, and stored as soon as that
  // is possible. Only for a client that has the server to itself and tells its player.
  bool playsOnUnsaved = false;
  // Whether players may fill their own piggy bank and battle pass. Only for a player who has the
  // server to himself.
  bool testers = false;
  // Whether it starts a broker for the chat, if the program for that is installed.
  bool chat = false;
  // The server's clock stands at this date. Without one it is the system's clock.
  std::optional<DateTime> time;
  int heartbeatSeconds = 25;
  Limits limits;
  // Whether `Received` has anything to tell.
  bool keepsRequests = false;
};

}  // namespace LocalServer
