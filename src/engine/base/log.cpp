#include "engine/base/log.h"

#include <cstdio>
#include <mutex>
#include <vector>

#include "engine/base/scope_exit.h"

namespace engine::Log {
namespace {

struct State {
  std::recursive_mutex mutex;
  std::optional<Level> printed = Level::Info;
  std::vector<const Listener::Callback*> listeners;
  bool notifying = false;
};

// Never destroyed: destructors of static objects may still log.
State& Shared() {
  static State& state = *new State;
  return state;
}

constexpr std::string_view kLevelNames[] = {"debug", "info", "warning", "error"};

}  // namespace

void Write(Level level, std::string_view message) {
  State& state = Shared();
  std::scoped_lock lock(state.mutex);
  if (state.printed && level >= *state.printed) {
    // Unlike `fmt::print`, this raises no error when standard error is full or closed.
    const std::string line = fmt::format("{}: {}\n", kLevelNames[static_cast<int>(level)], message);
    std::fwrite(line.data(), 1, line.size(), stderr);
  }
  if (std::exchange(state.notifying, true)) return;  // A listener does not hear its own lines.
  ScopeExit done([&] { state.notifying = false; });
  for (size_t i = 0; i < state.listeners.size(); ++i) (*state.listeners[i])(level, message);
}

void SetPrintedLevel(std::optional<Level> level) {
  std::scoped_lock lock(Shared().mutex);
  Shared().printed = level;
}

Listener::Listener(Callback callback) : _callback(std::move(callback)) {
  std::scoped_lock lock(Shared().mutex);
  Shared().listeners.push_back(&_callback);
}

Listener::~Listener() {
  std::scoped_lock lock(Shared().mutex);
  std::erase(Shared().listeners, &_callback);
}

}  // namespace engine::Log
