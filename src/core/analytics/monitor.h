#pragma once

#include "core/analytics/params.h"

namespace ZRV::Modules {

// Reports the technical incidents of one module, as "Id.eventId". It holds nothing but its two
// values, so `Monitor("RemoteConfig").LogEvent(...)` is the usual way.
class Monitor {
 public:
  explicit Monitor(std::string id, ::Analytics::Params defaultParameters = {})
      : _id(std::move(id)), _defaultParameters(std::move(defaultParameters)) {}

  const std::string& Id() const { return _id; }
  // The parameters are laid over the defaults. All go as texts, and the empty ones are left out.
  void LogEvent(std::string_view eventId, ::Analytics::Params parameters = {}) const;

 private:
  std::string _id;
  ::Analytics::Params _defaultParameters;
};

}  // namespace ZRV::Modules
