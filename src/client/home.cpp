#include "client/home.h"

#include <cstdlib>

#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace fs = std::filesystem;

namespace {

// Empty when the system names none.
fs::path UserFolder(const char* variable, const char* belowHome) {
  if (const char* folder = std::getenv(variable); folder && *folder == '/')
    return fs::path(folder) / "brakmor";
  const char* home = std::getenv("HOME");
  return home && *home ? fs::path(home) / belowHome / "brakmor" : fs::path();
}

}  // namespace

Expected<> MoveIn(World& world, const fs::path& home) {
  auto& folders = world.Service<Folders>();
  folders.data = home.empty() ? UserFolder("XDG_DATA_HOME", ".local/share") : home;
  folders.cache = home.empty() ? UserFolder("XDG_CACHE_HOME", ".cache") : home / "cache";
  for (const fs::path& folder : {folders.data, folders.cache}) {
    if (folder.empty()) return Failure("HOME is not set: name a folder with --home");
    std::error_code error;
    fs::create_directories(folder, error);
    if (error) return Failure("Cannot make the folder {}: {}", folder.string(), error.message());
  }
  world.Service<Settings>().Open(folders.data / "settings.json");
  return {};
}
