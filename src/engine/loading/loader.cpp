/*
 * Spends a frame's budget of work on the loads in order of priority, then drops those that are
 * over.
 */
#include "engine/loading/loader.h"

namespace engine {

void Loader::Run() {
  if (_loads.empty()) return;
  std::ranges::stable_sort(_loads, std::greater(), [](const auto& load) { return load->priority; });
  int budget = 1 << static_cast<int>(backgroundPriority);
  // Goes over a copy, since a step or a handler may start another load and so change `_loads`.
  for (const auto& load : std::vector(_loads)) {
    try {
      if (load->Advance() && --budget == 0) break;
    } catch (...) {
      LogFault(Fault::Current(), "A load");
      load->Complete(Fault::Current().ToString());
    }
  }
  std::erase_if(_loads, [](const auto& load) {
    // With the loader as the only owner, nobody is left to allow the activation.
    const bool heldForEver = !load->allowSceneActivation && load.use_count() == 1;
    return load->IsDone() || heldForEver;
  });
}

}  // namespace engine
