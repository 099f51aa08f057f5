#pragma once

#include "engine/net/web_request.h"
#include "engine/time/clock.h"

namespace engine {

struct HttpProxyAddress {
  std::string host;  // Empty for none.
  int port = 80;
};

// Carries requests, and reports to them through `Answer`, `Fail` and the progress calls.
class HttpTransport {
 public:
  virtual ~HttpTransport() = default;
  virtual void Start(std::shared_ptr<WebRequest> request, const HttpProxyAddress& proxy) = 0;
  // Once a frame. A request that is done by now was aborted or has timed out.
  virtual void Poll() {}
};

// A world's HTTP client; a service. It works at the beginning of each frame.
class Http : public Tracked {
 public:
  Http();

  // The real one is made at the first request; a test puts its own here.
  std::shared_ptr<HttpTransport> transport;
  // For all later requests but those to this machine. Plain requests reach it with only path and
  // query in the request line; https is tunnelled.
  HttpProxyAddress proxy;

 private:
  friend class WebRequest;
  struct Running {
    std::shared_ptr<WebRequest> request;
    RealTime since;
  };

  void Enqueue(std::shared_ptr<WebRequest> request) { _queued.push_back(std::move(request)); }
  void Poll();

  std::vector<std::shared_ptr<WebRequest>> _queued;
  std::vector<Running> _running;
};

}  // namespace engine
