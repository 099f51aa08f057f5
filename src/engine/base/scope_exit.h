#pragma once

#include <utility>

namespace engine {

// Runs an action on every way out of a scope, also when a waiting routine is dropped.
template <class Action>
class [[nodiscard]] ScopeExit {
 public:
  explicit ScopeExit(Action action) : _action(std::move(action)) {}
  ScopeExit(const ScopeExit&) = delete;
  ScopeExit& operator=(const ScopeExit&) = delete;
  ~ScopeExit() { _action(); }

 private:
  Action _action;
};

}  // namespace engine
