/*
 * Keeps bundles as files in one folder, with `_entries` as the index of their sizes and last use.
 * The constructor builds the index from the disk; later, stores and failed loads change it in
 * their Completed handlers, not in the work given to the loader. BundleDownloadHandler goes
 * through this cache if it has a version, and otherwise unpacks the body directly from memory.
 */
#include "engine/bundles/bundle_cache.h"

#include "engine/storage/files.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

std::string KeyOf(std::string_view name, Hash128 version) {
  return fmt::format("{}.{}", FileNameOfUrl(name), version.ToString());
}

bool IsKey(std::string_view file) {
  const std::string_view version = file.substr(file.rfind('.') + 1);
  // Parse gives zero for anything malformed, which then prints differently from the input.
  // Upper-case digits fail too, since ToString writes lower case.
  return Hash128::Parse(version).ToString() == version;
}

}  // namespace

BundleCache::BundleCache() {
  const fs::path& cache = Service<Folders>().cache;
  // `_folder` stays empty then, which LoadAndStore takes as the sign not to write.
  if (cache.empty()) return;
  _folder = cache / "bundles";
  // With an error code, a folder that does not exist yet counts as empty instead of throwing.
  std::error_code ignored;
  for (const fs::path& file : fs::directory_iterator(_folder, ignored)) {
    // Anything else is what an interrupted write has left.
    const std::string name = file.filename();
    IsKey(name) ? Adopt(name) : Evict(name);
  }
}

bool BundleCache::IsVersionCached(std::string_view name, Hash128 version) const {
  return _entries.contains(KeyOf(name, version));
}

void BundleCache::MarkAsUsed(std::string_view name, Hash128 version) {
  const auto entry = _entries.find(KeyOf(name, version));
  if (entry == _entries.end()) return;
  entry->second.used = fs::file_time_type::clock::now();
  std::error_code ignored;
  // The file's write time carries the last use into the next run, where Adopt reads it back.
  fs::last_write_time(_folder / entry->first, entry->second.used, ignored);
}

void BundleCache::SetMaximumDiskSpace(int64_t bytes) {
  _maximumDiskSpace = bytes;
  Trim();
}

int64_t BundleCache::SpaceOccupied() const {
  int64_t bytes = 0;
  for (const auto& [key, entry] : _entries) bytes += entry.size;
  return bytes;
}

std::shared_ptr<AssetBundleRequest> BundleCache::LoadCached(std::string_view name, Hash128 version,
                                                            uint32_t crc) {
  if (!IsVersionCached(name, version)) return nullptr;
  MarkAsUsed(name, version);
  const std::string key = KeyOf(name, version);
  auto load = AssetBundleRequest::FromFile(_folder / key, crc);
  // The handler refers to the load without owning it; a shared_ptr here would make the load keep
  // itself alive.
  load->Completed.Bind(this, [this, key, &load = *load] {
    if (load.Bundle()) return;
    Log::Warning("{}; it leaves the cache", load.ErrorText());
    Evict(key);
  });
  return load;
}

std::shared_ptr<AssetBundleRequest> BundleCache::LoadAndStore(std::string_view name,
                                                              Hash128 version, uint32_t crc,
                                                              std::string bytes) {
  const std::string key = KeyOf(name, version);
  // An empty path means that the bundle is loaded but not stored.
  const fs::path file = !_folder.empty() && IsPlainFileName(key) ? _folder / key : fs::path();
  auto load = Service<Loader>().Start<AssetBundleRequest>(
      std::string(FileNameOfUrl(name)), [file, crc, bytes = std::move(bytes)] {
        Expected<BundleFiles> files = UnpackBundle(bytes, crc);
        // Unpacking comes before writing, so bytes that fail the check do not reach the disk.
        if (!files || file.empty()) return files;
        if (const Expected<> written = WriteFile(file, bytes); !written)
          Log::Warning("A bundle is not cached. {}", written.error());
        return files;
      });
  if (file.empty()) return load;
  // Also runs after a failed load or write. Adopt then adds nothing if there is no file. Trim
  // comes second, so that it counts the new one.
  load->Completed.Bind(this, [this, key] {
    Adopt(key);
    Trim();
  });
  return load;
}

void BundleCache::Adopt(const std::string& key) {
  std::error_code missing;
  const int64_t size = fs::file_size(_folder / key, missing);
  if (!missing) _entries[key] = {size, fs::last_write_time(_folder / key, missing)};
}

// The key is a copy because Trim passes the one inside the entry that is erased here.
void BundleCache::Evict(std::string key) {
  std::error_code ignored;
  fs::remove(_folder / key, ignored);
  _entries.erase(key);
}

// Runs after a store and when the limit changes, not at the start. With sizes 2, 1 and 3 from
// oldest to newest and a limit of 4, only the 2 goes. A bundle larger than the limit leaves the
// disk as well.
void BundleCache::Trim() {
  while (!_entries.empty() && SpaceOccupied() > _maximumDiskSpace) {
    Evict(std::ranges::min_element(_entries, {}, [](const auto& entry) {
            return entry.second.used;
          })->first);
  }
}

std::shared_ptr<AsyncOperation> BundleDownloadHandler::LookUp() {
  return _load = _version ? Service<BundleCache>().LoadCached(_name, *_version, _crc) : nullptr;
}

std::shared_ptr<AsyncOperation> BundleDownloadHandler::Process(std::string& body) {
  // Leaves `body` empty, so the download is not held twice.
  std::string bytes = std::exchange(body, {});
  return _load = _version
                     ? Service<BundleCache>().LoadAndStore(_name, *_version, _crc, std::move(bytes))
                     : AssetBundleRequest::FromBytes(std::move(bytes), _crc);
}

}  // namespace engine
