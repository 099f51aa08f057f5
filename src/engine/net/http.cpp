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
  // What ends after this line is still listed in the next frame, so the transport gets to drop it.
  std::erase_if(_running, [](const Running& running) { return running.request->IsDone(); });
  transport->Poll();
  for (const auto& [request, since] : _running) {
    const double timeout = request->Request().timeout;
    if (timeout > 0 && Time::Real() - since > timeout) request->Fail("Request timeout");
  }
}

}  // namespace engine
