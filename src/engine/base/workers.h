// Work on other threads. It must not throw, has no world, and may not touch one.
#pragma once

#include <functional>

namespace engine {

// Runs `work` on another thread, after what was ordered before it. What has not begun when the
// program ends is dropped.
void RunInBackground(std::function<void()> work);

// Calls `work` with each number below `count`, on all cores at once, and waits for the end.
void OnAllCores(int count, const std::function<void(int)>& work);

}  // namespace engine
