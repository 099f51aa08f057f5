// The whole client, but for the drawing: it signs in at the local server, comes to the garage, and
// goes into an offline battle of eight, with display, models, effects and cards. A bot drives the
// player's tank. The memory is that of the process, the local server's included: it tells the truth
// only when no other benchmark has run before.
#include <benchmark/benchmark.h>

#include <fstream>
#include <numeric>

#include "allocations.h"
#include "app/overlays.h"
#include "app/root/app_root.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/battle_random.h"
#include "battle/bots/bot_factory.h"
#include "battle/equipment.h"
#include "battle/input/input_controller.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/catalogue_loader.h"
#include "data/modes/play_data.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"
#include "local_server/players/ready_player.h"
#include "local_server/shipped.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "ui/screen_manager.h"

namespace {

constexpr int kFramesASecond = 60, kWarmUpSeconds = 15, kSeconds = 60;

double ResidentMegabytes() {
  size_t pages = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> pages >> resident;
  return static_cast<double>(resident * getpagesize()) / 1e6;
}

class Client {
 public:
  explicit Client(bool asVeteran = false) {
    Service<Folders>().data = Service<Folders>().cache = _home;
    Service<Screen>().SetSize(960, 540);
    _server = LocalServer::Server::Start(LocalServer::ShippedOptions()).value();
    AppEnvironment environment = _server->Environment();
    environment.SetGUID(asVeteran ? LocalServer::ReadyPlayerId("veteran")->ToString()
                                  : "5ec2e7aa-1111-4111-8111-111111111111");
    Service<Environments>().all = {environment};
    InstallShippedCatalogue().value();
    App::GetInstance();
    PlayUntil([] { return App::State() == App::AppState::Menus && App::Connecting() == 0; });
  }
  ~Client() { std::filesystem::remove_all(_home); }

  void EnterBattle() {
    BattleRandom::Current().Reseed(7);
    const Def<PlayData> play = Catalogue::Current().Find<PlayData>("FreeForAllMillbrook");
    Session().StartOfflineClient(TankNetwork::MatchInfo(IdOf(play)));
    PlayUntil([] { return Session().LocalController() && Session().Count() == 8; });
    _world.FindFirst<InputController>()->SetEnabled(false);
    BotFactory::AddOfflineBot(*Session().LocalController());
    _cards.emplace();
    for (int frame = 0; frame < kWarmUpSeconds * kFramesASecond; ++frame) Frame();
  }

  // Leaves the popups that greet the player, until only the home screen is left.
  void RestAtHome() {
    GameScreen::ScreenManager& screens = *App::ScreenManager();
    for (int frame = 0; frame < kWarmUpSeconds * kFramesASecond; ++frame) {
      if (screens.Count() > 1 || screens.HasWindowSchedule()) frame = 0;
      screens.Back();
      PlayUntil([] { return !App::GetMetagameHandlerClient().AwaitsServer(); });
      Frame();
    }
  }

  void Frame() {
    if (_cards) _cards->Step();
    _world.Step(1.0 / kFramesASecond);
  }

 private:
  // The clock stands still while the server is asked.
  void PlayUntil(bool (*arrived)()) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (!arrived() || App::ChangingScene() || !AppRoot::ScreenOverlay()->IsScreenOpen()) {
      if (std::chrono::steady_clock::now() > end) throw Error("The client is stuck");
      App::GetMetagameHandlerClient().AwaitsServer() ? _world.Step(0) : Frame();
    }
  }

  const std::filesystem::path _home =
      std::filesystem::temp_directory_path() / ("brakmor-" + UniqueId::Generate().ToString());
  std::unique_ptr<LocalServer::Server> _server;  // The world may talk to it until its end.
  World _world;
  std::optional<CardPlayer> _cards;
};

void BattleFrame(benchmark::State& state) {
  Client client;
  state.counters["garage_MB"] = ResidentMegabytes();
  client.EnterBattle();
  const size_t before = AllocationCount();
  for (auto _ : state) client.Frame();
  if (Session().IsMatchOver()) state.SkipWithError("The battle has ended early");
  state.counters["allocations/frame"] = benchmark::Counter(
      static_cast<double>(AllocationCount() - before), benchmark::Counter::kAvgIterations);
  state.counters["battle_MB"] = ResidentMegabytes();
}
BENCHMARK(BattleFrame)->Unit(benchmark::kMicrosecond)->Iterations(kSeconds* kFramesASecond);

// The veteran's home screen, with nobody touching it. It must cost less than `BattleFrame`. A frame
// may only allocate when a timer's text changes, so "idle_allocations" counts in the median frame.
void GarageFrame(benchmark::State& state) {
  Client client(true);
  client.RestAtHome();
  std::vector<size_t> counts;
  counts.reserve(kSeconds * kFramesASecond);
  for (auto _ : state) {
    const size_t before = AllocationCount();
    client.Frame();
    counts.push_back(AllocationCount() - before);
  }
  state.counters["allocations/frame"] = benchmark::Counter(
      std::accumulate(counts.begin(), counts.end(), 0.0), benchmark::Counter::kAvgIterations);
  std::ranges::sort(counts);
  state.counters["idle_allocations"] = static_cast<double>(counts[counts.size() / 2]);
}
BENCHMARK(GarageFrame)->Unit(benchmark::kMicrosecond)->Iterations(kSeconds* kFramesASecond);

}  // namespace
