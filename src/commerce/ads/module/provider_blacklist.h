#pragma once

#include <map>
#include <string>

#include "engine/time/clock.h"

namespace ZRV::Modules {

// The providers that have not answered a request yet. They are not asked again until they do, or
// until the time is up. Times are in seconds.
class ProviderBlacklist {
 public:
  // One that is still listed keeps its first time.
  void Add(const std::string& providerId, double hardTimeout);
  // Forgets one whose time is up.
  bool IsBlacklisted(const std::string& providerId, double hardTimeout);
  void Remove(const std::string& providerId) { _since.erase(providerId); }
  void Clear() { _since.clear(); }

 private:
  std::map<std::string, engine::RealTime> _since;
};

}  // namespace ZRV::Modules
