#pragma once

#include <memory>

namespace GameScreen {

// While a guard holds, the player cannot leave any screen. `ScreenManager::ForbidDismiss` makes
// one. It stops holding when it is released or destroyed, and when its owner is closed, deactivated
// or destroyed. Any number of guards may hold at the same time.
class [[nodiscard]] DismissGuard {
 public:
  DismissGuard() = default;
  DismissGuard(DismissGuard&&) = default;
  DismissGuard& operator=(DismissGuard&&) = default;

  void Release() { _token.reset(); }

 private:
  friend class ScreenManager;
  std::shared_ptr<const bool> _token;
};

}  // namespace GameScreen
