// One room as a program of its own, for players who are known beforehand.
#include <thread>

#include "data/catalogue.h"
#include "data/catalogue_loader.h"
#include "data/modes/play_data.h"
#include "engine/base/strings.h"
#include "engine/storage/files.h"
#include "engine/world/world.h"
#include "local_server/latest_time.h"
#include "room_server/rooms.h"

namespace {

constexpr std::string_view kUsage = R"(Usage: room_server PLAY PORT PLAYERS
Runs one match on 127.0.0.1, and prints each player's result as a line of JSON. It ends when
nobody has come within a minute.

  PLAY     a mode on a map, such as ConquestSaltpan
  PORT     for clients' --room; 0 takes a free one
  PLAYERS  a local server's players.json: all in it are expected, and bots fill the other places
)";

// Seats the file's players, waits until the rooms are empty and then prints the results. The first
// problem ends it with an error, even if some players have been seated by then.
Expected<> Run(std::string_view playName, uint16_t port, const std::filesystem::path& playersFile) {
  World world;  // Only for reading the assets.
  if (const Expected<> installed = InstallShippedCatalogue(); !installed) return installed;
  const Def<PlayData> play = Catalogue::Current().Find<PlayData>(playName);
  if (!play) return Failure("there is no play {}", playName);
  const Expected<std::string> text = ReadFile(playersFile);
  if (!text) return std::unexpected(text.error());
  const Expected<Json> players = Json::Parse(*text);
  // Text that is not JSON and JSON without members give the same message.
  if (!players || players->Members().empty())
    return Failure("{} holds no players", playersFile.string());

  RoomServer::Rooms rooms(
      {.definitions = Service<Folders>().assets / "definitions", .port = port, .verbose = true});
  // The lead is a shared state in the players' file. If it cannot be read from there, the default
  // one counts.
  const auto latest =
      FromJson<LocalServer::LatestTime>((*players)["shared"][LocalServer::LatestTime::kKey]);
  const DateTime now = SystemUtcNow() + latest.value_or(LocalServer::LatestTime()).Lead();
  for (const auto& [id, record] : players->Members()) {
    if (!UniqueId::TryParse(id)) continue;  // The file holds more than players.
    const auto seat = rooms.Seat({IdOf(play)}, record, {.time = now});
    if (!seat) return std::unexpected(seat.error());
    // Goes to stderr, so that stdout holds nothing but the results. The port is the seat's own, as
    // PORT may have been 0.
    fmt::print(stderr, "{} is expected at 127.0.0.1:{}\n", record["name"].AsString(), seat->port);
  }
  while (!rooms.IsEmpty()) std::this_thread::sleep_for(std::chrono::milliseconds(200));
  // Nothing is printed before the rooms are empty; until then the bills wait in `rooms`.
  for (LocalServer::Bill& bill : rooms.TakeBills()) {
    // Bills that only tell of a tank's use, of a seat not used or of a player's leaving carry no
    // result.
    if (bill.result.IsNull()) continue;
    bill.result.Remove("playerId");  // This id is enough to sign in with.
    fmt::print("{}\n", bill.result.ToString());
  }
  return {};
}

}  // namespace

int main(int argc, char** argv) {
  // The exit code is 2 for a wrong call, 1 if `Run` fails, and 0 after a match or `--help`.
  const auto port = argc == 4 ? ParseNumber<uint16_t>(argv[2]) : std::nullopt;
  if (!port) {
    fmt::print("{}", kUsage);
    return argc == 2 && argv[1] == std::string_view("--help") ? 0 : 2;
  }
  const Expected<> ran = Run(argv[1], *port, argv[3]);
  if (!ran) fmt::print(stderr, "room_server: {}\n", ran.error());
  return ran ? 0 : 1;
}
