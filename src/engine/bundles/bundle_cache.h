#pragma once

#include "engine/bundles/asset_bundle.h"
#include "engine/net/web_request.h"

namespace engine {

// Downloaded bundles on disk, by file name and version; a service. A file gets its name only once
// it is checked and wholly written, and is checked again whenever it is loaded.
class BundleCache : public Tracked {
 public:
  BundleCache();

  // `name` may be a whole URL.
  bool IsVersionCached(std::string_view name, Hash128 version) const;
  void MarkAsUsed(std::string_view name, Hash128 version);

  // Beyond it, the versions that were not used for the longest time go.
  int64_t MaximumDiskSpace() const { return _maximumDiskSpace; }
  void SetMaximumDiskSpace(int64_t bytes);
  int64_t SpaceOccupied() const;

  // Null if the version is not here. A file that turns out to be damaged is thrown away.
  std::shared_ptr<AssetBundleRequest> LoadCached(std::string_view name, Hash128 version,
                                                 uint32_t crc);
  // Checks a download and keeps it. If the disk refuses, that is logged and the bundle still loads.
  std::shared_ptr<AssetBundleRequest> LoadAndStore(std::string_view name, Hash128 version,
                                                   uint32_t crc, std::string bytes);

 private:
  struct Entry {
    int64_t size;
    std::filesystem::file_time_type used;
  };

  void Adopt(const std::string& key);
  void Evict(std::string key);
  void Trim();

  std::filesystem::path _folder;
  std::map<std::string, Entry, std::less<>> _entries;
  int64_t _maximumDiskSpace = int64_t{4} << 30;
};

// Makes a request end in a bundle. With a version it goes through the cache.
class BundleDownloadHandler final : public DownloadHandler {
 public:
  BundleDownloadHandler(std::string_view url, std::optional<Hash128> version, uint32_t crc)
      : _name(FileNameOfUrl(url)), _version(version), _crc(crc) {}

  std::shared_ptr<AssetBundle> Bundle() const { return _load ? _load->Bundle() : nullptr; }

  std::shared_ptr<AsyncOperation> LookUp() override;
  std::shared_ptr<AsyncOperation> Process(std::string& body) override;

 private:
  std::string _name;
  std::optional<Hash128> _version;
  uint32_t _crc;
  std::shared_ptr<AssetBundleRequest> _load;
};

}  // namespace engine
