/*
 * Matches answers to requests by id, and pushes to handlers by route. A request leaves the map
 * through its answer, its deadline or `Dispose`; an overdue one may come back through `resend`
 * under another id.
 */
#include "metagame/link/event_manager.h"

#include "engine/base/error.h"
#include "metagame/link/message_protocol.h"

namespace MetagameLink::Client {

void PendingRequest::Conclude(std::optional<Json> response) const {
  // One warning for each time it was sent: none for a request that never left.
  for (int send = 0; !response && send < sends; ++send) Log::Warning("[LinkClient] response null.");
  try {
    if (action) action(std::move(response));
  } catch (...) {
    Log::Error("[LinkClient] request checkAction error: {}", Fault::Current().ToString());
  }
}

uint32_t EventManager::NextId() {
  // After `kRepeat` - 1 the count wraps to 0, which is skipped, and goes on with 1.
  while ((_reqId = (_reqId + 1) % kRepeat) == 0 || _callBackMap.contains(_reqId)) {
    Log::Error("[EventManager] AddCallBack error: id {} cannot be used", _reqId);
  }
  return _reqId;
}

void EventManager::AddCallBack(uint32_t id, PendingRequest request) {
  const Deadline deadline(request.timeoutSeconds);
  _callBackMap.emplace(id, Entry{std::move(request), deadline});
}

void EventManager::InvokeCallBack(uint32_t id, Json data) {
  if (auto entry = _callBackMap.extract(id)) entry.mapped().request.Conclude(std::move(data));
}

void EventManager::CheckTimeout(const std::function<void(PendingRequest)>& resend) {
  // The ids are gathered first because `resend` and the callbacks may change the map during the
  // loop. For the same reason each id is looked up again below.
  std::vector<uint32_t> overdue;
  for (auto& [id, entry] : _callBackMap) {
    if (entry.deadline.HasPassed()) overdue.push_back(id);
  }
  for (uint32_t id : overdue) {
    auto entry = _callBackMap.extract(id);
    if (!entry) continue;
    PendingRequest& request = entry.mapped().request;
    // With 2 retries left, the first two timeouts resend the request and the third gives it up.
    if (request.retriesLeft-- > 0) {
      resend(std::move(request));
    } else {
      request.Conclude(std::nullopt);
    }
  }
}

void EventManager::AddOnEvent(const std::string& route, PushHandler handler) {
  _eventMap[route].push_back(std::move(handler));
}

void EventManager::InvokeOnEvent(const std::string& route, const Json& data) {
  const auto found = _eventMap.find(route);
  if (found == _eventMap.end()) return;
  // Loops over a copy, so a handler may add handlers or dispose the manager meanwhile.
  for (const PushHandler& handler : auto(found->second)) Guarded(route, [&] { handler(data); });
}

void EventManager::Dispose() {
  _eventMap.clear();
  for (const auto& [id, entry] : std::exchange(_callBackMap, {}))
    entry.request.Conclude(std::nullopt);
}

}  // namespace MetagameLink::Client
