/*
 * Works out where the game keeps its data and its cache, readies both folders and opens the
 * settings. MoveIn fills in the world's Folders, takes the lock on the data folder, and then has
 * PrepareCache tidy the cache before Settings opens its file. The first step that fails ends the
 * rest, and its error goes to the caller.
 */
#include "client/home.h"

#include <cstdlib>

#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "platform/environment/keychain_access.h"

namespace fs = std::filesystem;

namespace {

// Empty when the system names none.
fs::path UserFolder(const char* variable, const char* belowHome) {
  // A relative path counts as unset, so the folder never depends on where the game was started.
  // XDG_CACHE_HOME=/tmp/c gives /tmp/c/brakmor.
  if (const char* folder = std::getenv(variable); folder && *folder == '/')
    return fs::path(folder) / "brakmor";
  const char* home = std::getenv("HOME");
  return home && *home ? fs::path(home) / belowHome / "brakmor" : fs::path();
}

Expected<> PrepareCache(const fs::path& cache) {
  std::error_code error, ignored;
  fs::create_directories(cache, error);
  if (error) return Failure("Cannot make the folder {}: {}", cache.string(), error.message());
  RemoveUnfinishedFiles(cache);
  // The top folder is done above, so the walk handles only what lies below it. An error ends the
  // walk but does not fail the start.
  for (fs::recursive_directory_iterator entry(cache, error), end; entry != end;
       entry.increment(error)) {
    if (entry->is_directory(ignored)) RemoveUnfinishedFiles(entry->path());
  }
  return {};
}

}  // namespace

Expected<FolderLock> MoveIn(World& world, const fs::path& home) {
  auto& folders = world.Service<Folders>();
  folders.data = home.empty() ? UserFolder("XDG_DATA_HOME", ".local/share") : home;
  folders.cache = home.empty() ? UserFolder("XDG_CACHE_HOME", ".cache") : home / "cache";
  if (folders.data.empty() || folders.cache.empty())
    return Failure("HOME is not set: name a folder with --home");
  Expected<FolderLock> lock = FolderLock::Take(folders.data);
  if (!lock) return lock;
  Expected<> ready = PrepareCache(folders.cache);
  if (ready) {
    ready = world.Service<Settings>().Open(folders.data / "settings.json",
                                           ZRV::Core::UserSpace::KeychainAccess::HoldsSoundIds);
  }
  if (!ready) return std::unexpected(ready.error());
  return lock;
}
