#pragma once

#include <map>
#include <string>

#include "engine/time/clock.h"

namespace ZRV::Modules {

// The providers that have not answered a request yet. They are not asked again until they do, or
// until the time is up. Times are in seconds.
class ProviderBlacklist {
 public:
  // Adds the provider. If it is already listed, its time does not start again.
  void Add(const std::string& providerId, double hardTimeout);
  // Whether the provider is listed. If its time is up, it is removed from the list.
  bool IsBlacklisted(const std::string& providerId, double hardTimeout);
  void Remove(const std::string& providerId) { _since.erase(providerId); }
  void Clear() { _since.clear(); }

 private:
  std::map<std::string, engine::RealTime> _since;
};

}  // namespace ZRV::Modules
