/*
 * Plays the client without a display against a local server, so that benchmarks can time its
 * frames. The constructor sets up folders, device, server and account before it starts the app,
 * then plays until the menus are ready. From there a benchmark goes into battle or rests at home,
 * both of which end with a warm-up, and then calls Frame for each measured step.
 */
#include "match/measured_client.h"

#include "app/overlays.h"
#include "app/root/app_root.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/battle_random.h"
#include "battle/bots/bot_factory.h"
#include "battle/input/input_controller.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/catalogue_loader.h"
#include "data/modes/play_data.h"
#include "engine/base/heap.h"
#include "engine/canvas/graphics/drawn_sprite.h"
#include "engine/device/device.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"
#include "local_server/players/ready_player.h"
#include "local_server/shipped.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "ui/screen_manager.h"

namespace {

// 900 frames, or 15 seconds of game time.
constexpr int kWarmUpFrames = 15 * MeasuredClient::kFramesASecond;

}  // namespace

// The folder has a fresh id in its name, so no run finds the files of another. The destructor
// removes it.
MeasuredClient::MeasuredClient(bool asVeteran)
    : _home(std::filesystem::temp_directory_path() /
            ("brakmor-" + UniqueId::Generate().ToString())) {
  ReserveHeap();  // As the program does.
  Service<Folders>().data = Service<Folders>().cache = _home;
  Service<Screen>().SetSize(960, 540);
  Service<Device>().processorCount = 8;  // Good enough for the quality High.
  Service<Device>().memoryMegabytes = 8192;
  Service<PictureDrawing>().inBackground = true;
  _server = LocalServer::Server::Start(LocalServer::ShippedOptions()).value();
  AppEnvironment environment = _server->Environment();
  environment.SetGUID(asVeteran ? LocalServer::ReadyPlayerId("veteran")->ToString()
                                : "5ec2e7aa-1111-4111-8111-111111111111");
  Service<Environments>().all = {environment};
  InstallShippedCatalogue().value();
  App::GetInstance();
  PlayUntil([] { return App::State() == App::AppState::Menus && App::Connecting() == 0; });
}

MeasuredClient::~MeasuredClient() { std::filesystem::remove_all(_home); }

// The seed is set before the match starts, to make battles repeatable. Input is switched off
// before the bot takes over the tank, so that the two don't both steer. The cards exist only from
// the end of loading, and Frame leaves them out until then.
void MeasuredClient::EnterBattle() {
  BattleRandom::Current().Reseed(7);
  const Def<PlayData> play = Catalogue::Current().Find<PlayData>("FreeForAllMillbrook");
  Session().StartOfflineClient(TankNetwork::MatchInfo(IdOf(play)));
  PlayUntil([] { return Session().LocalController() && Session().Count() == 8; });
  _world.FindFirst<InputController>()->SetEnabled(false);
  BotFactory::AddOfflineBot(*Session().LocalController());
  _cards.emplace();
  for (int frame = 0; frame < kWarmUpFrames; ++frame) Frame();
}

void MeasuredClient::RestAtHome() {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  for (int frame = 0; frame < kWarmUpFrames; ++frame) {
    // Any popup starts the count again, so the loop ends only after about 900 frames in a row with
    // nothing but the home screen.
    if (screens.Count() > 1 || screens.WindowsCount() > 0) frame = 0;
    screens.Back();
    PlayUntil([] { return !App::GetMetagameHandlerClient().AwaitsServer(); });
    Frame();
  }
}

void MeasuredClient::Frame() {
  if (_cards) _cards->Step();
  _world.Step(1.0 / kFramesASecond);
}

void MeasuredClient::PatientFrame() {
  // The server answers in real time. A step of 0 lets the client go on handling messages without
  // the wait adding to game time.
  App::GetMetagameHandlerClient().AwaitsServer() ? _world.Step(0) : Frame();
}

void MeasuredClient::PlayUntil(const std::function<bool()>& arrived) {
  // The limit is in real time because game time can stand still in PatientFrame. If everything has
  // arrived already, no frame is played.
  const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
  while (!arrived() || App::ChangingScene() || !AppRoot::ScreenOverlay()->IsScreenOpen()) {
    if (std::chrono::steady_clock::now() > end) throw Error("The client is stuck");
    PatientFrame();
  }
}
