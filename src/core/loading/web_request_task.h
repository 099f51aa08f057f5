/*
 * Offers a download that can be set up before it starts. The maker adds callbacks or a handler,
 * then calls Send; the base class follows the request and ends the task by completion or with a
 * WebRequestException.
 */
#pragma once

#include "core/loading/download_task.h"

namespace Framework {

struct WebRequestException : DownloadException {
  using DownloadException::DownloadException;
  explicit WebRequestException(const WebRequest& request);
};

// A download that its maker sends, as a rule after adding callbacks.
class WebRequestTask final : public DownloadTask {
 public:
  using Ptr = std::shared_ptr<WebRequestTask>;
  using WaitSendTask = AsyncOperationTask<>;

  explicit WebRequestTask(std::shared_ptr<WebRequest> request, bool isCached = false)
      : DownloadTask(std::move(request), isCached) {}

  static Ptr Get(std::string uri);
  // Past the cache.
  static Ptr GetAssetBundle(const std::string& uri, uint32_t crc = 0);
  static Ptr GetAssetBundle(const std::string& uri, Hash128 hash, uint32_t crc);
  // The crc has no default, since a call with a single number would then be ambiguous with the
  // overload that takes just a crc. Version 3 is the same as Hash128{0, 3}.
  static Ptr GetAssetBundle(const std::string& uri, uint32_t version, uint32_t crc) {
    return GetAssetBundle(uri, Hash128{0, version}, crc);
  }

  std::shared_ptr<WaitSendTask> Send();

  // Clamped because the base starts at -1, which reads as 0 here.
  float Progress() const { return Clamp01(LastProgress()); }
  // A stall is found by the task, not told by the server, so 408 replaces the status of the
  // response.
  int64_t StatusCode() const { return TimedOut() ? kTimeoutStatus : Response().status; }
  const HttpResponse& Response() const { return Request().Response(); }
  std::shared_ptr<engine::DownloadHandler> DownloadHandler() const { return Request().handler; }
  void SetDownloadHandler(std::shared_ptr<engine::DownloadHandler> handler) {
    Request().handler = std::move(handler);
  }

 private:
  Fault RequestFault() const override { return WebRequestException(Request()); }
  Fault StatusFault(int status, std::string message) const override {
    return WebRequestException(status, std::move(message));
  }
};

}  // namespace Framework
