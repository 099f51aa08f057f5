/*
 * Shares out the numbers through one atomic counter, from which the calling thread and its helpers
 * draw until it reaches `count`.
 */
#include "engine/base/all_cores.h"

#include <atomic>
#include <thread>
#include <vector>

namespace engine {

void OnAllCores(int count, const std::function<void(int)>& work) {
  static thread_local bool isHelping = false;
  std::atomic<int> next = 0;
  const auto help = [&] {
    const bool wasHelping = std::exchange(isHelping, true);
    for (int i = next++; i < count; i = next++) work(i);
    isHelping = wasHelping;
  };
  // Declared after the counter and `help`, so its destructor joins the threads before those go.
  std::vector<std::jthread> helpers;
  const int cores = isHelping ? 1 : static_cast<int>(std::thread::hardware_concurrency());
  for (int i = 1; i < std::min(cores, count); ++i) helpers.emplace_back(help);
  help();
}

}  // namespace engine
