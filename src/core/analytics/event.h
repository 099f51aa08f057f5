// Most events are constants that are called like functions, so that one line declares, types and
// implements each:
//
//   inline constexpr ServiceEvent<int> FirstPay{"first_pay_claim_info", {"first_pay_claim_Gear"}};
#pragma once

#include <array>
#include <span>

#include "core/analytics/sinks.h"

namespace Analytics {

void RecordServiceEvent(Text name, std::span<const Text> keys, std::span<Json> values, Text log);

// An event whose parameters are its arguments. One without a key is not recorded.
template <class... Args>
struct ServiceEvent {
  Text name;
  std::array<Text, sizeof...(Args)> keys{};
  Text log{};  // A debug line; {0}, {1} ... are the arguments.

  void operator()(const Args&... args) const {
    if (log.empty() && !EventServiceListens()) return;
    std::array<Json, sizeof...(Args)> values{Json(args)...};
    RecordServiceEvent(name, keys, values, log);
  }
};

// A module event without parameters, once for each installation.
struct OneTimeEvent {
  Text name;
  void operator()() const { LogEvent(name, {}, true); }
};

struct CurrencyEvent {
  Text name;
  void operator()() const { LogEventCurrency(name); }
};

// A moment that features report and nobody records. Its arguments are still evaluated: pass what is
// at hand, and dereference nothing for it.
struct Silent {
  constexpr Silent() {}
  void operator()(const auto&...) const {}
};

}  // namespace Analytics
