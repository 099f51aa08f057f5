/*
 * Takes a request from `Send` through the handler's look-up, the `Http` service and the handler's
 * processing to `Complete`. Each stage starts the next through `After` or through a report from
 * the transport. A request can be failed at any stage, so late reports and finished work check
 * `IsDone` first.
 */
#include "engine/net/web_request.h"

#include "engine/net/http.h"
#include "engine/world/world.h"

namespace engine {

std::shared_ptr<WebRequest> WebRequest::Fetch(HttpRequest request) {
  auto sent = std::make_shared<WebRequest>(std::move(request));
  sent->Send();
  return sent;
}

std::shared_ptr<WebRequest> WebRequest::Fetch(HttpRequest request, const Tracked* owner,
                                              std::function<void(WebRequest&)> done) {
  auto sent = Fetch(std::move(request));
  // A plain reference, because a shared pointer kept in the request's own event would make the
  // request own itself.
  sent->Completed.Bind(owner, [&request = *sent, done = std::move(done)] { done(request); });
  return sent;
}

void WebRequest::Send() {
  // A request that was aborted before it was sent stays unsent.
  if (std::exchange(_sent, true) || IsDone()) return;
  auto lookUp = handler ? handler->LookUp() : nullptr;
  if (!lookUp) return Transmit();
  // A failed look-up is no error of the request; it only means that the network is asked.
  After(lookUp, [this](const std::string& error) { error.empty() ? Complete() : Transmit(); });
}

void WebRequest::Transmit() {
  Service<Http>().Enqueue(std::static_pointer_cast<WebRequest>(shared_from_this()));
}

void WebRequest::After(std::shared_ptr<AsyncOperation> work,
                       std::function<void(const std::string&)> next) {
  if (work->IsDone()) return next(work->ErrorText());
  // The check is needed because the request may have been aborted while the work ran.
  work->Completed.Bind(this, [this, &work = *work, next = std::move(next)] {
    if (!IsDone()) next(work.ErrorText());
  });
}

void WebRequest::ReportDownload(uint64_t bytes, uint64_t total) {
  if (IsDone()) return;
  _downloadedBytes = bytes;
  // Without a length the figure must still move, or a sound download would look stalled.
  constexpr uint64_t kGuessedRest = 1 << 20;
  // With no total, 1 MiB gives 0.5 and 3 MiB give 0.75. With one, `max` keeps the figure at 1 when
  // more arrives than was announced.
  SetProgress(static_cast<double>(bytes) / (total ? std::max(total, bytes) : bytes + kGuessedRest));
}

void WebRequest::ReportUpload(uint64_t bytes, uint64_t total) {
  if (total) _uploadProgress = static_cast<double>(bytes) / total;
}

void WebRequest::Answer(HttpResponse response) {
  if (IsDone()) return;
  _response = std::move(response);
  _uploadProgress = 1;
  if (!_downloadedBytes) _downloadedBytes = _response.body.size();
  // The handler never sees the body of an error page, but the response keeps it.
  if (_response.status >= 400) {
    _httpError = true;
    return Complete(fmt::format("{} {}", _response.status, HttpReason(_response.status)));
  }
  auto processing = handler ? handler->Process(_response.body) : nullptr;
  if (!processing) return Complete();
  After(processing, [this](const std::string& error) { Complete(error); });
}

void WebRequest::Fail(std::string error, int64_t status) {
  if (IsDone()) return;
  if (status) _response.status = status;
  // An empty error text would read as success.
  Complete(error.empty() ? "Unknown error" : std::move(error));
}

}  // namespace engine
