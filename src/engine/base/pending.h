#pragma once

#include <string_view>

namespace engine {

// Marks a body that waits for a feature still to come. Logs once for each feature, at debug level.
void Pending(std::string_view feature);

}  // namespace engine
