#include "engine/storage/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <chrono>
#include <cstring>
#include <thread>

#include "engine/storage/files.h"

namespace engine {
namespace {

// Waits for a program that is just ending: who quits the game and starts it at once gets it.
bool IsFreeSoon(int descriptor) {
  using namespace std::chrono_literals;
  for (auto waited = 0ms; waited < 5s; waited += 100ms) {
    // Any other error means that the file system has no locks, which is no reason not to start.
    if (flock(descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
    std::this_thread::sleep_for(100ms);
  }
  return false;
}

}  // namespace

Expected<FolderLock> FolderLock::Take(const std::filesystem::path& folder) {
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  if (error) return Failure("Cannot make the folder {}: {}", folder.string(), error.message());
  FolderLock lock(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  if (lock._descriptor < 0)
    return Failure("Cannot open the folder {}: {}", folder.string(), std::strerror(errno));
  if (!IsFreeSoon(lock._descriptor)) {
    return Failure("{} is in use by a running game or server. End that, or name another --home",
                   folder.string());
  }
  RemoveUnfinishedFiles(folder);
  return lock;
}

FolderLock::~FolderLock() {
  if (_descriptor >= 0) close(_descriptor);
}

}  // namespace engine
