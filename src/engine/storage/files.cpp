/*
 * Reads and writes whole files through POSIX calls, and finds the program's assets. A write goes
 * to a temporary name beside its target and is renamed once its bytes are stored; the cleanup for
 * killed processes knows such leftovers by the same name pattern.
 */
#include "engine/storage/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>

#include "engine/base/scope_exit.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// `mkostemp` demands six X at the very end and replaces them.
constexpr std::string_view kUnfinished = ".unfinished-", kRandomPart = "XXXXXX";

bool WriteAll(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t written = write(file, bytes.data(), bytes.size());
    // A write may take only part of the bytes or be interrupted by a signal; both just go round
    // again.
    if (written < 0 && errno != EINTR) return false;
    if (written > 0) bytes.remove_prefix(written);
  }
  return true;
}

fs::path FindAssets() {
  std::error_code ignored;
  // For /opt/game/bin/app this tries /opt/game/bin, /opt/game, /opt and /. If the link cannot be
  // read, the path is empty and the working directory's "assets" is left.
  for (fs::path place = fs::read_symlink("/proc/self/exe", ignored); place.has_relative_path();) {
    place = place.parent_path();
    if (fs::is_directory(place / "assets", ignored)) return place / "assets";
  }
  return "assets";
}

}  // namespace

Expected<std::string> ReadFile(const fs::path& path) {
  auto failure = [&] { return Failure("Cannot read {}: {}", path.string(), std::strerror(errno)); };
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return failure();
  ScopeExit closeFile([&] { close(file); });
  std::string bytes;
  char buffer[1 << 16];
  while (const ssize_t count = read(file, buffer, sizeof buffer)) {
    if (count < 0 && errno != EINTR) return failure();
    if (count > 0) bytes.append(buffer, count);
  }
  return bytes;
}

Expected<> WriteFile(const fs::path& path, std::string_view bytes) {
  auto failure = [&] {
    return Failure("Cannot write {}: {}", path.string(), std::strerror(errno));
  };
  std::error_code ignored;
  // A failure here shows up as that of `mkostemp`, with its reason.
  fs::create_directories(path.parent_path(), ignored);
  std::string aside = fmt::format("{}{}{}", path.string(), kUnfinished, kRandomPart);
  const int file = mkostemp(aside.data(), O_CLOEXEC);
  if (file < 0) return failure();
  // Runs after success, too, when the rename has already taken the temporary name away. On failure
  // the message is made first, so `close` cannot spoil `errno`.
  ScopeExit cleanUp([&] {
    close(file);
    unlink(aside.c_str());
  });
  // The order is the point: renamed before its bytes are stored, a file could be left broken by a
  // power cut.
  if (!WriteAll(file, bytes) || fdatasync(file) != 0 || rename(aside.c_str(), path.c_str()) != 0)
    return failure();
  SyncFolderOf(path);
  return {};
}

void SyncFolderOf(const fs::path& file) {
  const fs::path folder = file.has_parent_path() ? file.parent_path() : ".";
  const int opened = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (opened < 0) return;
  fsync(opened);
  close(opened);
}

void RemoveUnfinishedFiles(const fs::path& folder) {
  std::error_code error, ignored;
  for (fs::directory_iterator entry(folder, error), end; entry != end; entry.increment(error)) {
    const std::string name = entry->path().filename();
    // Cuts the random part, so "a.json.unfinished-Ab12Cd" ends in the mark. For names under six
    // characters the count wraps round to a huge one, and `substr` then takes the whole name.
    if (name.substr(0, name.size() - kRandomPart.size()).ends_with(kUnfinished))
      fs::remove(entry->path(), ignored);
  }
}

bool IsPlainFileName(std::string_view name) {
  constexpr std::string_view kAllowed =
      "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.";
  // Without slashes and a leading dot, neither "a/b" nor ".." can lead out of the folder.
  return !name.empty() && name.size() <= 200 && name.front() != '.' &&
         name.find_first_not_of(kAllowed) == name.npos;
}

Folders::Folders() : assets(FindAssets()) {}

}  // namespace engine
