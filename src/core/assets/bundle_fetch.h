#pragma once

#include "core/tasks/task.h"
#include "engine/bundles/hash128.h"
#include "engine/time/clock.h"

namespace engine {
class AssetBundle;
}
namespace Framework {
class AssetBundleLoadTask;
class WebRequestTask;
}  // namespace Framework

namespace AssetSystem {

struct LoadStats {
  int64_t StatusCode = 0;   // 0 when no server has answered.
  bool IsDownload = false;  // Neither from the cache nor from a local file.
  uint64_t DownloadedBytes = 0;
  TimeSpan Duration;
  bool IsBackground = false;
};

// Where a bundle's file is found.
struct BundleLocation {
  // A packaged bundle lies in the assets folder, any other on the host.
  static BundleLocation Of(bool streaming, std::string_view fileName);

  std::string path;
  std::string fallback;  // Empty for none.
};

// A network location. A "jar:" path is a file inside the application's package.
bool IsPathDownloadable(std::string_view path);
std::string CombineUrls(std::string_view base, std::string_view rest);
std::string AssetBundlePath(std::string_view base, bool streaming, std::string_view fileName);

// Gets one bundle: from a local file, or through the cache from a host and else from the fallback
// host. It completes only with a bundle, and nobody has to read its fault.
class AssetBundleAutoLoadTask final : public Framework::Task<> {
 public:
  AssetBundleAutoLoadTask(BundleLocation location, Hash128 hash, uint32_t crc);

  static bool WillNeedDownload(std::string_view path, Hash128 hash);
  static bool WillNeedDownload(std::string_view path, uint32_t version) {
    return WillNeedDownload(path, Hash128{0, version});
  }

  std::shared_ptr<engine::AssetBundle> AssetBundle() const;
  float Progress() const;
  bool IsDownloading() const;
  LoadStats GetStats(bool isBackground) const;

 private:
  void Begin() override;
  void Finish(bool ranToCompletion) override;
  bool ShouldObserveException(const Fault&) const override { return false; }
  void OnDisposed() override;

  void Download(std::string url);
  void OnDownloaded();
  void OnFileLoaded();

  BundleLocation _location;
  Hash128 _hash;
  uint32_t _crc;
  std::shared_ptr<Framework::WebRequestTask> _webRequestTask;
  std::shared_ptr<Framework::AssetBundleLoadTask> _loadTask;
  RealTime _startTime = Time::Real();
  std::optional<RealTime> _endTime;
};

}  // namespace AssetSystem
