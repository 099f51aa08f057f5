// The log of the ads module. It is silent until somebody switches it on.
#pragma once

#include "commerce/ads/networks/ad_service.h"
#include "engine/base/log.h"
#include "engine/world/world.h"

namespace ZRV::Modules::AdsLogger {

struct Switch {
  bool on = false;
};
inline bool& LogsEnabled() { return Service<Switch>().on; }

// Which part of the module speaks, such as "[VideoController] ".
std::string_view PrefixOf(AdType type);

template <class... Args>
void Log(fmt::format_string<Args...> format, Args&&... args) {
  if (LogsEnabled()) Log::Info("{}", fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Log(AdType type, fmt::format_string<Args...> format, Args&&... args) {
  if (LogsEnabled())
    Log::Info("{}{}", PrefixOf(type), fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Warn(fmt::format_string<Args...> format, Args&&... args) {
  if (LogsEnabled()) Log::Warning("{}", fmt::format(format, std::forward<Args>(args)...));
}

}  // namespace ZRV::Modules::AdsLogger
