#pragma once

#include <cstddef>

namespace engine {

// How many handlers the events of this thread hold. A test compares it before and after a cycle to
// find subscriptions that pile up.
ptrdiff_t BoundHandlerCount();

}  // namespace engine
