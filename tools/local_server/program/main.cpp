// The local server as a program of its own, for several clients at once.
#include <signal.h>

#include "engine/base/strings.h"
#include "engine/storage/files.h"
#include "engine/storage/folder_lock.h"
#include "engine/storage/storage_troubles.h"
#include "local_server/shipped.h"
#include "room_server/rooms.h"

namespace {

using namespace LocalServer;

// Printed as it stands for --help. A new option needs a line here and an entry in one of the two
// maps in `Parse`.
constexpr std::string_view kUsage = R"(Usage: local_server [OPTION]...
A metagame server and its battle rooms, on 127.0.0.1. It runs until it is interrupted.

  --port N          for clients' --server; else a free one. Clients keep a login for each port
  --http-port N     for the game data and the bundles; else a free one
  --home DIR        where the players and the certificate are kept; else the current folder
  --tls             speak TLS; clients take DIR/certificate.pem as their --pin
  --game-data FILE  publish this JSON document in place of the server's own game data
  --bundles DIR     serve the asset bundles in this folder
  --maintenance     turn every client away
)";

// The ports stay text until `Start` reads them, so a bad number is reported there and not by
// `Parse`. "0" leaves the choice of a free port to the system.
struct Arguments {
  std::string port = "0", httpPort = "0", home = ".", gameData, bundles;
  bool tls = false, maintenance = false, help = false;
};

// The maps point into `parsed`, so each option writes straight to its field, and the last one wins
// when it is repeated. The word after a value option is taken whatever it looks like: "--home
// --tls" names a folder "--tls".
Expected<Arguments> Parse(std::span<char*> words) {
  Arguments parsed;
  const std::map<std::string_view, bool*> flags = {
      {"--tls", &parsed.tls}, {"--maintenance", &parsed.maintenance}, {"--help", &parsed.help}};
  const std::map<std::string_view, std::string*> values = {{"--port", &parsed.port},
                                                           {"--http-port", &parsed.httpPort},
                                                           {"--home", &parsed.home},
                                                           {"--game-data", &parsed.gameData},
                                                           {"--bundles", &parsed.bundles}};
  for (auto word = words.begin(); word != words.end(); ++word) {
    const std::string_view name = *word;
    if (flags.contains(name)) {
      *flags.at(name) = true;
    } else if (!values.contains(name)) {
      // Names are compared whole, so "--port=80" ends up here. The value has to be a word of its
      // own.
      return Failure("unknown option {}", name);
    } else if (++word == words.end()) {
      return Failure("{} needs a value", name);
    } else {
      *values.at(name) = *word;
    }
  }
  return parsed;
}

// The same from run to run, so that the clients' pins stay good.
Expected<Identity> IdentityIn(const std::filesystem::path& home) {
  const std::filesystem::path certificateFile = home / "certificate.pem",
                              keyFile = home / "key.pem";
  const Expected<std::string> certificate = ReadFile(certificateFile), key = ReadFile(keyFile);
  // Both files are needed. If either can't be read, a new pair is made, and clients that have
  // pinned the old certificate must take the new one.
  if (certificate && key) return Identity{*certificate, *key};
  const Identity identity = Identity::Generate();
  Expected<> written = WriteFile(keyFile, identity.privateKey);
  if (written) written = WriteFile(certificateFile, identity.certificate);
  if (!written) return std::unexpected(written.error());
  return identity;
}

// Ports, certificate and game data are all checked before the server starts, so a bad argument
// ends the program before anything listens.
Expected<std::unique_ptr<Server>> Start(const Arguments& arguments) {
  const auto port = ParseNumber<uint16_t>(arguments.port),
             httpPort = ParseNumber<uint16_t>(arguments.httpPort);
  if (!port || !httpPort)
    return Failure("{} is not a port", port ? arguments.httpPort : arguments.port);
  Options options = ShippedOptions();
  options.port = *port;
  options.httpPort = *httpPort;
  options.playersFile = std::filesystem::path(arguments.home) / "players.json";
  // The rooms take the definitions from the shipped options, so these have to be filled in first.
  options.rooms =
      std::make_shared<RoomServer::Rooms>(RoomServer::Rooms::Options{options.definitions});
  options.bundles = arguments.bundles;
  options.chat = true;
  options.tutorials = true;
  if (arguments.tls) {
    const Expected<Identity> identity = IdentityIn(arguments.home);
    if (!identity) return std::unexpected(identity.error());
    options.tls = *identity;
  }
  // Empty text stands for no --game-data, and the server's own data stays. An empty file has the
  // same effect.
  const Expected<std::string> gameData =
      arguments.gameData.empty() ? "" : ReadFile(arguments.gameData);
  if (!gameData) return std::unexpected(gameData.error());

  auto server = Server::Start(options);
  if (server) (*server)->SetMaintenance(arguments.maintenance);
  if (server && !gameData->empty()) (*server)->Publish(*gameData);
  return server;
}

// Gives the exit code back so that `main` can return it: 2 for a wrong command line, 1 for a
// failed start or save.
int Fail(std::string_view error, int code) {
  fmt::print(stderr, "local_server: {}\n", error);
  return code;
}

}  // namespace

int main(int argc, char** argv) {
  const Expected<Arguments> arguments = Parse({argv + 1, argv + argc});
  if (!arguments) return Fail(arguments.error() + ". --help lists the options.", 2);
  if (arguments->help) {
    fmt::print("{}", kUsage);
    return 0;
  }

  // A write to a closed pipe, or beyond the limit on file sizes, fails instead of ending the
  // server.
  signal(SIGPIPE, SIG_IGN);
  signal(SIGXFSZ, SIG_IGN);
  // The server's threads inherit the mask, so these signals come here.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  // This must come before `Start` makes any threads. `sigwait` needs the signals blocked;
  // otherwise their default action would end the process before the server is taken down and the
  // saving is checked.
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);

  World world;  // Only for reading the assets.
  // Taken before `Start` touches the certificate or the players' file in the folder. It is
  // declared before the server and so outlives it, and is held through the last check.
  const Expected<FolderLock> lock = FolderLock::Take(arguments->home);
  if (!lock) return Fail(lock.error(), 1);
  auto server = Start(*arguments);
  if (!server) return Fail(server.error(), 1);
  fmt::print("Listening on 127.0.0.1:{}, and on {}\n", (*server)->Port(), (*server)->HttpUrl());
  // Output to a pipe is buffered in blocks. Without this, a program that waits for the ports would
  // not see the line while the server runs.
  std::fflush(stdout);
  int end = 0;
  sigwait(&ends, &end);
  // The server goes first, so that the check looks at what it has left behind. The exit code then
  // tells whether all was saved.
  server->reset();
  const Expected<> saved = CheckAllIsSaved(arguments->home);
  return saved ? 0 : Fail(saved.error(), 1);
}
