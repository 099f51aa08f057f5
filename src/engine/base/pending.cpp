/*
 * Logs a feature the first time a thread meets it; each thread remembers its own.
 */
#include "engine/base/pending.h"

#include <set>
#include <string>

#include "engine/base/log.h"

namespace engine {

void Pending(std::string_view feature) {
  thread_local std::set<std::string, std::less<>> reported;
  if (reported.contains(feature)) return;
  reported.emplace(feature);
  Log::Debug("Not there yet: {}", feature);
}

}  // namespace engine
