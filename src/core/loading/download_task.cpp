/*
 * Runs a web request as a task that ends with the request or after a stall. Begin concludes at
 * once if the request is done and otherwise registers for updates; Update then reports movement,
 * concludes or times out. An end without completion aborts the request.
 */
#include "core/loading/download_task.h"

#include "engine/bundles/bundle_cache.h"

namespace Framework {

std::shared_ptr<WebRequest> DownloadTask::MakeRequest(HttpRequest request) {
  request.timeout = 0;
  return std::make_shared<WebRequest>(std::move(request));
}

std::shared_ptr<WebRequest> DownloadTask::MakeBundleRequest(const std::string& url,
                                                            std::optional<Hash128> version,
                                                            uint32_t crc) {
  auto request = MakeRequest({.url = url});
  request->handler = std::make_shared<BundleDownloadHandler>(url, version, crc);
  return request;
}

std::shared_ptr<AssetBundle> DownloadTask::AssetBundle() const {
  const auto* handler = dynamic_cast<BundleDownloadHandler*>(_request->handler.get());
  return handler && _request->Succeeded() ? handler->Bundle() : nullptr;
}

void DownloadTask::Begin() { _request->IsDone() ? Conclude() : TaskUpdater::Register(Shared()); }

void DownloadTask::Update() {
  if (IsFinished()) return;
  if (_request->IsDone()) {
    // Reported before Conclude, because the callbacks have to run while the task is still
    // unfinished.
    ReportProgress();
    return Conclude();
  }
  const float progress = ReadProgress();
  // The tolerance is relative: near 0.5 a step must exceed 0.0000005. As _lastProgress starts at
  // -1, even a first reading of 0 counts as movement and starts the stall clock.
  if (std::abs(progress - _lastProgress) >
      1e-6f * std::max(std::abs(progress), std::abs(_lastProgress))) {
    _lastProgress = progress;
    _lastProgressTime = Time::Real();
    ReportProgress();
  } else if (Time::Real() - _lastProgressTime > _timeout) {
    // Set before Throw, so that whoever learns of the end already finds the time-out recorded.
    _timedOut = true;
    Throw(StatusFault(kTimeoutStatus, "Timeout 408"));
  }
}

void DownloadTask::ReportProgress() {
  // Walks a copy, since a callback may add another one or dispose the task, which clears the list.
  for (const auto& callback : std::vector(_onProgress)) Guarded("A download's progress", callback);
}

void DownloadTask::Finish(bool ranToCompletion) {
  if (IsFinished()) return;
  if (ranToCompletion)
    _lastProgress = 1;
  else
    _request->Abort();
  Task::Finish(ranToCompletion);
}

bool DownloadTask::ShouldObserveException(const Fault& error) const {
  return !error.Is<DownloadException>() && Task::ShouldObserveException(error);
}

void DownloadTask::OnDisposed() {
  _onProgress.clear();
  _disposed = true;
}

}  // namespace Framework
