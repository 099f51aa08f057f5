#include <csignal>
#include <thread>

#include "app/clock.h"
#include "app/services.h"
#include "data/store/order_collection.h"
#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "platform/environment/keychain_access.h"
#include "support/game/holdings.h"
#include "support/game/random_player/random_player.h"

namespace {

namespace fs = std::filesystem;

// What a client showed when it was killed.
struct LastSight {
  static constexpr char kFile[] = "last_sight.json";

  DateTime time;
  std::vector<std::string> held;
  bool awaitedServer = false;
  bool newDay = false;  // Since that client was started.
  std::string doing;
  FIELDS(time, held, awaitedServer, newDay, doing)
};

// A client with its server and rooms, as one process of `./run` has them. It starts from the home
// of the client that was killed before it, and the random player plays until it is killed itself.
class Life : public AppWithRoomsTest {
 public:
  explicit Life(unsigned seed) : _seed(seed), _random(seed) {}
  void TestBody() override {}

  // Returns only to tell what was found.
  std::string Live() {
    const Expected<> played = Play();
    for (const std::string& error : log.Errors()) fmt::print(stderr, "logged: {}\n", error);
    return played ? "It was never killed" : played.error();
  }

 private:
  Expected<> Play() {
    const fs::path killed = HomeOfTheKilled();
    const Expected<> started = killed.empty() ? Begin() : StartNextLife(killed);
    if (!started) return started;
    _started = Time::Device().Utc();

    const BadLine::Faults line{.mishaps = _seed % 2 == 1};
    int frames = 0;
    RandomPlayer player(*this, {.seed = _seed, .steps = 10'000, .line = line, .afterFrame = [&] {
                                  if (frames > 0 && --frames == 0) Die(player);
                                }});
    if (const Expected<> home = player.VisitHome(); !home) return home;
    frames = 1 + _random() % 400;
    return player.Play();
  }

  // Both lie in the folder for temporary files, which the test has made for its clients.
  fs::path HomeOfTheKilled() const {
    for (const fs::directory_entry& entry : fs::directory_iterator(home.Path().parent_path())) {
      if (fs::exists(entry.path() / LastSight::kFile)) return entry.path();
    }
    return {};
  }

  Expected<> OpenSettings() {
    return world.Service<Settings>().Open(home / "data" / "settings.json",
                                          ZRV::Core::UserSpace::KeychainAccess::HoldsSoundIds);
  }

  Expected<> Begin() {
    if (Expected<> opened = OpenSettings(); !opened) return opened;
    SignInAs(_seed / 2 % 2 == 0 ? LocalServer::ReadyPlayer::Veteran()
                                : LocalServer::ReadyPlayer{.battles = 8});
    return {};
  }

  Expected<> StartNextLife(const fs::path& killed) {
    fs::copy(killed, home.Path(),
             fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    fs::remove_all(killed);
    const auto last =
        FromJson<LastSight>(Json::Parse(ReadFile(home / LastSight::kFile).value()).value());
    if (!last) return std::unexpected(last.error());
    world.clock.SetDevice(last->time);
    publishesGameData = true;
    Restart();
    if (Expected<> opened = OpenSettings(); !opened) return opened;
    const auto saved = Holdings(server->Player(kPlayer));

    // Now and then a client is killed again while it starts.
    if (_random() % 4 == 0) {
      int looks = _random() % 400;
      (void)PlayUntil([&] { return looks-- <= 0; });
      std::raise(SIGKILL);
    }
    Settle();
    if (HasFailure()) return Failure("It does not start again");
    const auto found = Holdings(Profile());
    // The first connect of a day may pay for what has ended, or for coming back.
    if (last->newDay) {
      const auto settled = Holdings(server->Player(kPlayer));
      if (Expected<> agreed = Compare(settled, found, "the server has"); !agreed) return agreed;
      const Expected<> kept = CheckNothingIsLess(saved, found);
      return kept && !last->awaitedServer
                 ? CheckNothingIsLess({last->held.begin(), last->held.end()}, found)
                 : kept;
    }
    if (Expected<> kept = Compare(saved, found, "the server had stored"); !kept) return kept;
    // An answer that never came may have brought or taken something, and an order may have waited
    // for its payment.
    if (last->awaitedServer) return {};
    std::multiset<std::string> shown(last->held.begin(), last->held.end());
    const auto isOrder = [](const std::string& line) { return line.starts_with("orders"); };
    std::erase_if(shown, isOrder);
    std::ranges::copy_if(found, std::inserter(shown, shown.end()), isOrder);
    return Compare(shown, found, "killed in: " + last->doing + "\nthe client had shown");
  }

  static Expected<> Compare(const std::multiset<std::string>& before,
                            const std::multiset<std::string>& now, std::string_view who) {
    std::vector<std::string> lost, gained;
    std::ranges::set_difference(before, now, std::back_inserter(lost));
    std::ranges::set_difference(now, before, std::back_inserter(gained));
    if (lost.empty() && gained.empty()) return {};
    return Failure("{} {}, and now the client has {}", who, lost, gained);
  }

  static Expected<> CheckNothingIsLess(const std::multiset<std::string>& before,
                                       const std::multiset<std::string>& now) {
    std::map<std::string, int> amounts;
    const auto split = [](const std::string& line) {
      const size_t colon = line.rfind(": ");
      if (colon == std::string::npos) return std::pair(line, 1);
      return std::pair(line.substr(0, colon), std::atoi(line.c_str() + colon + 2));
    };
    for (const std::string& line : now) amounts.insert(split(line));
    for (const std::string& line : before) {
      const auto [what, amount] = split(line);
      if (amounts[what] < amount && !line.starts_with("orders"))
        return Failure("the server had stored {}, and now there are {}", line, amounts[what]);
    }
    return {};
  }

  // Billing has told the server a few frames before the game books what was paid for.
  bool Pays() {
    return std::ranges::any_of(Profile().Orders(), [](const OrderPtr& order) {
      return order->Currency() == Currency::Iap && !order->IsFinished();
    });
  }

  void Die(const RandomPlayer& player) {
    const auto held = Holdings(Profile());
    const LastSight last{Time::Device().Utc(),
                         {held.begin(), held.end()},
                         AwaitsServer() || Pays(),
                         Time::Device().Utc().Date() != _started.Date(),
                         player.LastSteps()};
    WriteFile(home / LastSight::kFile, WriteJson(last).ToString()).value();
    // What has been sent arrives, although its sender is gone.
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    server->Transact([](auto&) {});
    std::raise(SIGKILL);
  }

  const unsigned _seed;
  DateTime _started;
  std::mt19937 _random;
};

// To try more moments: BRAKMOR_SEED=5 BRAKMOR_LIVES=20 ./test game 'KilledClient*'
TEST(KilledClientDeathTest, LosesNothingThatItHasShown) {
  const TempFolder homes;
  const int first = NumberFromEnvironment("BRAKMOR_SEED", 1);
  const int lives = NumberFromEnvironment("BRAKMOR_LIVES", 3);
  const auto live = [&](int seed) {
    setenv("TMPDIR", homes.Path().c_str(), true);
    fmt::print(stderr, "{}\n", Life(seed).Live());
    std::_Exit(1);
  };
  for (int life = 0; life < lives && !HasFailure(); ++life) {
    SCOPED_TRACE(fmt::format("life {} of seed {}", life, first));
    EXPECT_EXIT(live(first + 2 * life), testing::KilledBySignal(SIGKILL), "");
  }
}

}  // namespace
