#pragma once

#include <functional>

namespace engine {

// Calls `work` with each number below `count`, on all cores at once, and waits for the end. `work`
// must not throw, and has no world. Within `work` a further call stays on its own core.
void OnAllCores(int count, const std::function<void(int)>& work);

}  // namespace engine
