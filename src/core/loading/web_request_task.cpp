/*
 * Makes download tasks around requests that are not sent yet, and words the exception for a failed
 * one. Send starts the request and returns a second task that waits for the same request.
 */
#include "core/loading/web_request_task.h"

#include "engine/base/strings.h"
#include "engine/bundles/bundle_cache.h"

namespace Framework {
namespace {

// The error text comes first, followed by the status. Without one, the reason loses its blanks, as
// in 404 to "NotFound", and a status without a reason gives its digits.
std::string MessageOf(const WebRequest& request) {
  const int64_t status = request.Response().status;
  if (!request.ErrorText().empty()) return fmt::format("{} {}", request.ErrorText(), status);
  const std::string_view reason = HttpReason(status);
  return reason.empty() ? std::to_string(status) : Replace(reason, " ", "");
}

}  // namespace

WebRequestException::WebRequestException(const WebRequest& request)
    : DownloadException(static_cast<int>(request.Response().status), MessageOf(request)) {}

WebRequestTask::Ptr WebRequestTask::Get(std::string uri) {
  return MakeTask<WebRequestTask>(MakeRequest({.url = std::move(uri)}));
}

WebRequestTask::Ptr WebRequestTask::GetAssetBundle(const std::string& uri, uint32_t crc) {
  return MakeTask<WebRequestTask>(MakeBundleRequest(uri, std::nullopt, crc));
}

WebRequestTask::Ptr WebRequestTask::GetAssetBundle(const std::string& uri, Hash128 hash,
                                                   uint32_t crc) {
  // The cache is asked while the task is made, before Send can change the answer.
  return MakeTask<WebRequestTask>(MakeBundleRequest(uri, hash, crc),
                                  Service<BundleCache>().IsVersionCached(uri, hash));
}

std::shared_ptr<WebRequestTask::WaitSendTask> WebRequestTask::Send() {
  Request().Send();
  // This task shares the request but does not own its fate: cancelling it leaves the download
  // running, and it completes even if the download fails.
  return MakeTask<WaitSendTask>(Request().shared_from_this());
}

}  // namespace Framework
