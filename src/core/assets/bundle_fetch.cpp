/*
 * Fetches one bundle and works out the addresses to fetch it from. `Begin` looks at the path and
 * starts either a web request or a local file load, so the getters ask whichever of the two tasks
 * is set. A failed download is tried once more from the fallback, while a failed local load ends
 * the task at once. Both ways end in `Finish` or `Throw` through their callbacks.
 */
#include "core/assets/bundle_fetch.h"

#include "core/assets/asset_manager.h"
#include "core/loading/loading_tasks.h"
#include "core/loading/web_request_task.h"
#include "engine/bundles/bundle_cache.h"
#include "engine/storage/files.h"

namespace AssetSystem {

bool IsPathDownloadable(std::string_view path) {
  return path.contains("://") && !path.starts_with("jar:");
}

std::string CombineUrls(std::string_view base, std::string_view rest) {
  return fmt::format("{}{}{}", base, base.ends_with('/') ? "" : "/", rest);
}

std::string AssetBundlePath(std::string_view base, bool streaming, std::string_view fileName) {
  if (!streaming) return CombineUrls(base, fileName);
  // For a packaged bundle `base` plays no part.
  return CombineUrls(CombineUrls(Service<Folders>().assets.string(), "AssetBundles"), fileName);
}

BundleLocation BundleLocation::Of(bool streaming, std::string_view fileName) {
  const std::string base = AssetManager::BaseUrl(), fallback = AssetManager::FallbackUrl();
  // When both hosts are the same there is no fallback, so a failed download is not repeated at the
  // same address.
  return {AssetBundlePath(base, streaming, fileName),
          base == fallback ? "" : AssetBundlePath(fallback, streaming, fileName)};
}

AssetBundleAutoLoadTask::AssetBundleAutoLoadTask(BundleLocation location, Hash128 hash,
                                                 uint32_t crc)
    : _location(std::move(location)), _hash(hash), _crc(crc) {}

bool AssetBundleAutoLoadTask::WillNeedDownload(std::string_view path, Hash128 hash) {
  return IsPathDownloadable(path) && !Service<BundleCache>().IsVersionCached(path, hash);
}

std::shared_ptr<AssetBundle> AssetBundleAutoLoadTask::AssetBundle() const {
  if (_webRequestTask) return _webRequestTask->AssetBundle();
  return _loadTask ? _loadTask->AssetBundle() : nullptr;
}

float AssetBundleAutoLoadTask::Progress() const {
  if (IsFaulted()) return 0;
  if (_webRequestTask) return _webRequestTask->Progress();
  return _loadTask ? _loadTask->Progress() : 0;
}

bool AssetBundleAutoLoadTask::IsDownloading() const {
  return _webRequestTask && !_webRequestTask->IsCached();
}

LoadStats AssetBundleAutoLoadTask::GetStats(bool isBackground) const {
  // The clock starts when the task is constructed, so the duration covers a failed first download
  // too. It grows until `_endTime` is set and stays fixed from then on.
  return {_webRequestTask ? _webRequestTask->StatusCode() : 0, IsDownloading(),
          _webRequestTask ? _webRequestTask->DownloadedBytes() : 0,
          TimeSpan::FromSeconds(_endTime.value_or(Time::Real()) - _startTime), isBackground};
}

void AssetBundleAutoLoadTask::Begin() {
  if (IsPathDownloadable(_location.path)) return Download(_location.path);
  _loadTask = Framework::MakeTask<Framework::AssetBundleLoadTask>(_location.path, _crc);
  _loadTask->OnFinished([this](Task&) { OnFileLoaded(); });
}

void AssetBundleAutoLoadTask::Finish(bool ranToCompletion) {
  // Set before the base class finishes the task, so code that runs from that call already reads
  // the final duration.
  if (!_endTime) _endTime = Time::Real();
  Task::Finish(ranToCompletion);
}

void AssetBundleAutoLoadTask::OnDisposed() {
  // Once the members are emptied, `AssetBundle` returns null and `Progress` 0.
  if (_webRequestTask) std::exchange(_webRequestTask, nullptr)->Dispose();
  if (_loadTask) std::exchange(_loadTask, nullptr)->Dispose();
}

void AssetBundleAutoLoadTask::Download(std::string url) {
  _webRequestTask = Framework::WebRequestTask::GetAssetBundle(url, _hash, _crc);
  _webRequestTask->OnFinished([this](Task&) { OnDownloaded(); });
  _webRequestTask->Send();
}

void AssetBundleAutoLoadTask::OnDownloaded() {
  // A result that arrives after the task has finished changes nothing.
  if (IsFinished()) return;
  if (!_webRequestTask->IsFaulted()) return Finish(true);
  if (_location.fallback.empty()) return Throw(_webRequestTask->Exception());
  // Taking the fallback out leaves it empty, which limits the retries to one: if the second
  // request fails too, the check above throws that request's exception.
  Download(std::exchange(_location.fallback, {}));
}

void AssetBundleAutoLoadTask::OnFileLoaded() {
  if (IsFinished()) return;
  // The bundle itself decides between success and failure, so the task cannot complete without
  // one.
  AssetBundle() ? Finish(true) : Throw(Error(_loadTask->Operation().ErrorText()));
}

}  // namespace AssetSystem
