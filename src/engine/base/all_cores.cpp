#include "engine/base/all_cores.h"

#include <atomic>
#include <thread>
#include <vector>

namespace engine {

void OnAllCores(int count, const std::function<void(int)>& work) {
  std::atomic<int> next = 0;
  const auto help = [&] {
    for (int i = next++; i < count; i = next++) work(i);
  };
  std::vector<std::jthread> helpers;
  const int cores = static_cast<int>(std::thread::hardware_concurrency());
  for (int i = 1; i < std::min(cores, count); ++i) helpers.emplace_back(help);
  help();
}

}  // namespace engine
