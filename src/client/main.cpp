#include <csignal>
#include <fstream>
#include <future>

#include "app/session.h"
#include "client/first_battle.h"
#include "client/home.h"
#include "client/main_loop.h"
#include "client/options.h"
#include "client/screenshots.h"
#include "client/servers.h"
#include "data/catalogue.h"
#include "data/catalogue_loader.h"
#include "engine/audio/audio.h"
#include "engine/base/heap.h"
#include "engine/device/device.h"
#include "engine/display/display.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"
#include "engine/storage/storage_troubles.h"
#include "ui/gallery/gallery.h"

namespace {

constexpr int kFailed = 1, kWrongUsage = 2;

using ReadingOfCatalogue = std::future<Expected<std::shared_ptr<Catalogue>>>;

Expected<> StartGame(const ClientOptions& options, ReadingOfCatalogue reading) {
  Log::SetPrintedLevel(Log::Level::Error);
  auto catalogue = reading.get();
  if (!catalogue) return std::unexpected(catalogue.error());
  Catalogue::Install(std::move(*catalogue));
  App::GetInstance();  // It starts in its first frame.
  return PlanFirstBattle(options);
}

Expected<> SavePicture(const Texture& picture, const std::filesystem::path& file) {
  std::ofstream out(file, std::ios::binary);
  if (!(out << picture.EncodePng() << std::flush))
    return Failure("Cannot write the picture {}", file.string());
  return {};
}

Expected<> Play(World& world, const ClientOptions& options,
                std::unique_ptr<LocalServer::Server>& localServer) {
  world.Service<Device>().ReadSystem();
  // Both this and the server's start go on while the window opens.
  ReadingOfCatalogue catalogue = std::async(std::launch::async, ReadCatalogue,
                                            world.Service<Folders>().assets / "definitions");
  auto chosen = ChooseServer(options);
  if (!chosen) return std::unexpected(chosen.error());
  localServer = std::move(*chosen);

  world.Service<Screen>().SetSize(options.width, options.height);
  Display::Options window{
      .title = "brakmor", .icon = "ui/icons/emblem", .offscreen = options.offscreen};
  if (!options.picture.empty()) window.smoothEdges = true;
  const auto display = Display::Open(world, window);
  if (!display)
    return Failure("{}{}", display.error(), options.offscreen ? "" : " (--offscreen needs none)");

  if (!options.offscreen) world.Service<AudioDevice>();
  world.Provide<ScreenshotManager>(std::make_shared<Screenshots>(world, **display));

  if (options.gallery)
    OpenGallery(world);
  else if (auto started = StartGame(options, std::move(catalogue)); !started)
    return started;
  RunMainLoop(world, **display, options.frames);
  return options.picture.empty() ? Expected<>()
                                 : SavePicture((*display)->TakePicture(), options.picture);
}

Expected<> PlayAtHome(const ClientOptions& options) {
  std::unique_ptr<LocalServer::Server> localServer;  // Must outlive the world.
  auto world = std::make_unique<World>();
  const Expected<FolderLock> lock = MoveIn(*world, options.home);
  if (!lock) return std::unexpected(lock.error());
  const std::filesystem::path dataFolder = world->Service<Folders>().data;
  const Expected<> played = Play(*world, options, localServer);
  // As they end, both try once more to write what they could not save.
  world.reset();
  localServer.reset();
  return played ? CheckAllIsSaved(dataFolder) : played;
}

// The window's library asks the desktop's message bus for an input method. Where there is no bus it
// would start one, which takes long and helps nobody.
void StartNoMessageBus() {
  const char* runtime = std::getenv("XDG_RUNTIME_DIR");
  std::error_code ignored;
  if (!runtime || !std::filesystem::exists(std::filesystem::path(runtime) / "bus", ignored))
    setenv("DBUS_SESSION_BUS_ADDRESS", "disabled:", false);
}

// If the game was started from a terminal, closing the terminal quits the game like closing its
// window. With `nohup` the game goes on.
void QuitWithTheTerminal() {
  if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
    std::signal(SIGHUP, SIG_IGN);
}

// Unlike `fmt::print`, this raises no error when the stream is full or closed.
void Print(std::FILE* stream, std::string_view text) {
  std::fwrite(text.data(), 1, text.size(), stream);
}

}  // namespace

int main(int argc, char** argv) {
  ReserveHeap();
  StartNoMessageBus();
  // A write to a closed pipe, or beyond the limit on file sizes, fails instead of ending the game.
  std::signal(SIGPIPE, SIG_IGN);
  std::signal(SIGXFSZ, SIG_IGN);
  QuitWithTheTerminal();
  const auto options = ClientOptions::Parse(std::vector<std::string_view>(argv + 1, argv + argc));
  if (!options) {
    Print(stderr, fmt::format("brakmor: {}. --help lists the options.\n", options.error()));
    return kWrongUsage;
  }
  if (options->help) {
    Print(stdout, ClientOptions::kUsage);
    return 0;
  }
  const Expected<> played = PlayAtHome(*options);
  if (!played) Print(stderr, fmt::format("brakmor: {}\n", played.error()));
  return played ? 0 : kFailed;
}
