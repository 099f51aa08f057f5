#pragma once

#include "engine/net/http.h"
#include "engine/world/world.h"

namespace engine {

// Stands in for the network. Requests arrive in the frame after they were sent.
class FakeHttp : public HttpTransport {
 public:
  static FakeHttp& Install() {
    auto fake = std::make_shared<FakeHttp>();
    Service<Http>().transport = fake;
    return *fake;
  }

  // Answers each request as it arrives. Without it they wait for the test's `Answer` or `Fail`.
  std::function<HttpResponse(const HttpRequest&)> respond;
  std::vector<std::shared_ptr<WebRequest>> requests;

  void Start(std::shared_ptr<WebRequest> request, const HttpProxyAddress&) override {
    requests.push_back(request);
    if (respond) request->Answer(respond(request->Request()));
  }
};

}  // namespace engine
