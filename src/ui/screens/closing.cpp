// How the screen manager closes a given window, and the guards that forbid closing for a while.
#include <ranges>

#include "ui/screen_manager.h"
#include "ui/screens/screen_in_use.h"
#include "ui/window.h"

namespace GameScreen {

DismissGuard ScreenManager::ForbidDismiss(Component& owner) {
  DismissGuard guard;
  guard._token = std::make_shared<const bool>();
  _guards.push_back({&owner, guard._token});
  return guard;
}

bool ScreenManager::Guard::Holds() const {
  if (token.expired() || !owner || !owner->ActiveInHierarchy()) return false;
  const Window* window = owner->Object().GetComponentInParent<Window>();
  return !window || !window->Dismissing();
}

bool ScreenManager::CanDismissExternal() const {
  return std::ranges::none_of(_guards, &Guard::Holds);
}

void ScreenManager::Close(const AnyRef& target) {
  auto* window = dynamic_cast<Window*>(target.Untyped());
  if (!window) return;
  std::erase_if(_guards, [&](const Guard& guard) {
    return guard.owner && guard.owner->Object().GetComponentInParent<Window>() == window;
  });
  std::erase_if(_windows, [&](const WindowSchedule& entry) { return entry.target == target; });
  const auto screen =
      std::ranges::find_if(Screens(), [&](const auto& one) { return one && one->Holds(target); });
  if (screen == Screens().end()) return window->Dismiss();
  if (*screen == Screens().back()) return;  // The last screen always stays.
  _closing.push_back(*screen);
  AdvanceClosing();
}

void ScreenManager::AdvanceClosing() {
  while (!_closing.empty() && CanDismiss()) {
    const Ref<UIScreen> screen = _closing.front();
    _closing.erase(_closing.begin());
    if (!screen || std::ranges::count(Screens(), screen) == 0) continue;
    // Going back leaves the screen under a passing window.
    screen == Top() && !IsPassing(*screen) ? Back() : CloseBelowTop(*screen);
  }
}

UIScreen* ScreenManager::ScreenUnderPopups() const {
  const auto found = std::ranges::find_if(
      Screens(), [](const auto& screen) { return screen && !screen->IsAppended(); });
  return found == Screens().end() ? nullptr : found->Get();
}

void ScreenManager::CloseBelowTop(UIScreen& screen) {
  const bool wasUnderPopups = &screen == ScreenUnderPopups();
  // If another screen has replaced this one, it is hidden already. Closing it would also close
  // windows that the two share.
  if (wasUnderPopups || screen.IsAppended())
    Pop(&screen);
  else
    _screens.Remove(&screen);
  if (UIScreen* uncovered = wasUnderPopups ? ScreenUnderPopups() : nullptr) {
    Present(*uncovered);
    RunShowHooks(*uncovered);
  }
  for (const Ref<UIScreen>& stacked : Screens() | std::views::reverse) {
    if (stacked && stacked->IsAppended()) BringToFront(*stacked);
  }
  TurnOnBlur();
}

}  // namespace GameScreen
