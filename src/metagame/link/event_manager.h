#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/json/json.h"
#include "metagame/link/deadline.h"

namespace MetagameLink::Client {

// Gets the answer, or none when the request was given up.
using ResponseCallback = std::function<void(std::optional<Json>)>;
using PushHandler = std::function<void(const Json&)>;

struct PendingRequest {
  std::string route;
  Json msg;
  ResponseCallback action;
  int retriesLeft = 0;
  double timeoutSeconds = 0;
  uint32_t id = 0;  // The id under which the request was last sent; 0 before that.
  int sends = 0;

  // An error in the callback is logged.
  void Conclude(std::optional<Json> response) const;
};

// Keeps track of who waits for which answer, and who listens to which push. A request is removed
// before its callback runs. So the callback may send requests or close the connection, and still
// runs only once.
class EventManager {
 public:
  // Returns an id that is not in use, from 1 to `kRepeat` - 1.
  uint32_t NextId();
  void AddCallBack(uint32_t id, PendingRequest request);
  // Ignores an id that nobody waits for any more.
  void InvokeCallBack(uint32_t id, Json data);
  // Hands each overdue request that has retries left to `resend`, and gives up the others.
  void CheckTimeout(const std::function<void(PendingRequest)>& resend);

  void AddOnEvent(const std::string& route, PushHandler handler);
  void InvokeOnEvent(const std::string& route, const Json& data);

  // Gives up all requests, and forgets the handlers.
  void Dispose();

 private:
  struct Entry {
    PendingRequest request;
    Deadline deadline;
  };

  uint32_t _reqId = 0;
  std::map<uint32_t, Entry> _callBackMap;
  std::map<std::string, std::vector<PushHandler>> _eventMap;
};

}  // namespace MetagameLink::Client
