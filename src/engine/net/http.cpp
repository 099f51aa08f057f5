#include "engine/net/http.h"

#include "engine/net/curl_transport.h"
#include "engine/world/world.h"

namespace engine {

Http::Http() { World::Current().On(Phase::Begin).Bind(this, &Http::Poll); }

void Http::Poll() {
  if (_queued.empty() && _running.empty()) return;
  if (!transport) transport = MakeCurlTransport();

  for (auto& request : std::exchange(_queued, {})) {
    if (request->IsDone()) continue;
    _running.push_back({request, Time::Real()});
    transport->Start(request, proxy);
  }
  // A request that ends after this line stays listed until the next frame, so that the transport
  // can drop it.
  std::erase_if(_running, [](const Running& running) { return running.request->IsDone(); });
  transport->Poll();
  for (const auto& [request, since] : _running) {
    const double timeout = request->Request().timeout;
    if (timeout > 0 && Time::Real() - since > timeout) request->Fail("Request timeout");
  }
}

}  // namespace engine
