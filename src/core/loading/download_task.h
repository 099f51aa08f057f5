#pragma once

#include "core/loading/async_operation_task.h"
#include "engine/bundles/hash128.h"
#include "engine/net/web_request.h"

namespace engine {
class AssetBundle;
}

namespace Framework {

// A failed download. Nobody has to read it.
struct DownloadException : Error {
  DownloadException(int statusCode, std::string message)
      : Error(std::move(message)), StatusCode(statusCode) {}

  int StatusCode;
};

// What the two web tasks share: progress, and a time-out that measures how long it has not moved.
// The download stops when the task is cancelled or let go.
class DownloadTask : public Task<>, public IUpdatableTask {
 public:
  ~DownloadTask() override { _request->Abort(); }

  // The cache held the version when the task was made.
  bool IsCached() const { return _isCached; }
  uint64_t DownloadedBytes() const { return _request->DownloadedBytes(); }
  // Of a bundle download that has succeeded, else null.
  std::shared_ptr<engine::AssetBundle> AssetBundle() const;

  float Timeout() const { return _timeout; }
  void SetTimeout(float seconds) { _timeout = std::clamp(seconds, 1.f, 300.f); }

  // Called at each change of the progress, and once more before the task ends.
  template <class Self, class Callback>
  Self& OnProgress(this Self& self, Callback callback) {
    static_cast<DownloadTask&>(self)._onProgress.push_back(
        [&self, callback]() mutable { callback(self); });
    return self;
  }

  void Update() override;
  bool IsDisposed() const override { return _disposed; }

 protected:
  static constexpr int kTimeoutStatus = 408;

  DownloadTask(std::shared_ptr<WebRequest> request, bool isCached)
      : _request(std::move(request)), _isCached(isCached) {}

  // Requests that are not sent yet, and that only a stall can time out.
  static std::shared_ptr<WebRequest> MakeRequest(HttpRequest request);
  static std::shared_ptr<WebRequest> MakeBundleRequest(const std::string& url,
                                                       std::optional<Hash128> version,
                                                       uint32_t crc);

  WebRequest& Request() const { return *_request; }
  float LastProgress() const { return _lastProgress; }
  bool TimedOut() const { return _timedOut; }

  void Begin() override;
  void Finish(bool ranToCompletion) override;
  bool ShouldObserveException(const Fault& error) const override;
  void OnDisposed() override;

 private:
  virtual float ReadProgress() { return _request->Progress(); }
  virtual Fault RequestFault() const = 0;
  virtual Fault StatusFault(int status, std::string message) const = 0;

  void Conclude() { _request->Succeeded() ? Finish(true) : Throw(RequestFault()); }
  void ReportProgress();

  std::shared_ptr<WebRequest> _request;
  std::vector<std::function<void()>> _onProgress;
  float _lastProgress = -1, _timeout = 61;
  RealTime _lastProgressTime;
  bool _isCached, _timedOut = false, _disposed = false;
};

}  // namespace Framework
