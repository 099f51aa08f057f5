#pragma once

#include <cstdint>
#include <future>
#include <string>

#include "engine/base/expected.h"

namespace engine {

// Finds a host's IPv4 address, in network byte order, on a thread of its own. Dropping the future
// does not wait for it. The failure has no text for a host that has no such address.
std::future<Expected<uint32_t>> LookUpHost(std::string host);

}  // namespace engine
