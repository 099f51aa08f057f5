/*
 * Turns the return addresses on the stack into offsets within their modules, which stay the same
 * wherever a module is loaded.
 */
#include "engine/base/stack_trace.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

#include <filesystem>

namespace engine {

std::string StackTrace() {
  constexpr int kMostFrames = 16;
  void* frames[kMostFrames];
  const int count = backtrace(frames, kMostFrames);
  std::string trace;
  // Frame 0 is this function itself.
  for (int frame = 1; frame < count; ++frame) {
    Dl_info module;
    // An address that belongs to no loaded module is left out.
    if (!dladdr(frames[frame], &module)) continue;
    // A return address lies just behind its call.
    const auto offset =
        static_cast<char*>(frames[frame]) - 1 - static_cast<char*>(module.dli_fbase);
    trace += fmt::format("{}{}+{:#x}", trace.empty() ? "" : "\n",
                         std::filesystem::path(module.dli_fname).filename().string(), offset);
  }
  return trace;
}

}  // namespace engine
