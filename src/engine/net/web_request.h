// One HTTP exchange:
//
//   auto request = co_await WebRequest::Fetch({.url = url});
//   if (request->Succeeded()) Use(request->Response().body);
//
// It never ends inside `Send`, and always on the world's thread.
#pragma once

#include "engine/loading/async_operation.h"
#include "engine/net/http_message.h"

namespace engine {

// Turns a download into a product. Both steps answer with the work they have started, or null.
class DownloadHandler {
 public:
  virtual ~DownloadHandler() = default;
  // Runs first. When its work succeeds, nothing is sent.
  virtual std::shared_ptr<AsyncOperation> LookUp() { return nullptr; }
  // Runs on the body of a good answer, which it may take. When its work fails, so does the request.
  virtual std::shared_ptr<AsyncOperation> Process(std::string& body) { return nullptr; }
};

class WebRequest final : public AsyncOperation {
 public:
  explicit WebRequest(HttpRequest request, std::shared_ptr<DownloadHandler> handler = nullptr)
      : handler(std::move(handler)), _request(std::move(request)) {}

  // Makes and sends one. It runs to its end even if nobody holds it.
  static std::shared_ptr<WebRequest> Fetch(HttpRequest request);
  // The same with a callback, which is not called once `owner` is gone.
  static std::shared_ptr<WebRequest> Fetch(HttpRequest request, const Tracked* owner,
                                           std::function<void(WebRequest&)> done);

  void Send();
  void Abort() { Fail("Request aborted"); }

  const HttpRequest& Request() const { return _request; }
  // The status is 0 until a server has answered.
  const HttpResponse& Response() const { return _response; }
  bool Succeeded() const { return IsDone() && ErrorText().empty(); }
  // No whole and usable answer came.
  bool IsNetworkError() const { return !ErrorText().empty() && !_httpError; }
  // A whole answer came, with a status from 400 up. The error text is then like "404 Not Found".
  bool IsHttpError() const { return _httpError; }
  uint64_t DownloadedBytes() const { return _downloadedBytes; }
  float UploadProgress() const { return _uploadProgress; }

  std::shared_ptr<DownloadHandler> handler;

  // For the transport. A total of 0 is unknown.
  void ReportDownload(uint64_t bytes, uint64_t total);
  void ReportUpload(uint64_t bytes, uint64_t total);
  void Answer(HttpResponse response);
  void Fail(std::string error, int64_t status = 0);

 private:
  void Transmit();
  void After(std::shared_ptr<AsyncOperation> work,
             std::function<void(const std::string& error)> next);

  HttpRequest _request;
  HttpResponse _response{.status = 0};
  uint64_t _downloadedBytes = 0;
  float _uploadProgress = 0;
  bool _sent = false, _httpError = false;
};

}  // namespace engine
