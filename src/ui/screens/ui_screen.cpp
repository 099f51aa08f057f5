/*
 * Shows and dismisses a group of windows as one. Show counts the living windows and binds Opened
 * to each; Opened counts down, and at zero it turns off the main camera for a full-screen screen
 * and raises the event. Dismiss unbinds Opened and turns that camera on again.
 */
#include "ui/screens/ui_screen.h"

#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

namespace GameScreen {

REGISTER_COMPONENT(UIScreen);

void UIScreen::Show() {
  const std::vector<Ref<Window>> windows = Windows();
  _windowCount = static_cast<int>(windows.size());
  for (const Ref<Window>& window : windows) {
    // Bound before the window is shown, and after the count is set, so that a window that opens at
    // once is counted too.
    window->EventOnOpenTransitionFinished.BindOnce(this, &UIScreen::Opened);
    window->Show();
  }
  _willShow.Raise();
}

void UIScreen::Opened(Window&) {
  if (--_windowCount != 0) return;
  if (Camera* camera = _fullScreen ? Camera::Main() : nullptr) {
    _currentCam = camera;
    camera->SetEnabled(false);
  }
  EventOnOpenTransitionFinished.Raise(*this);
}

void UIScreen::Dismiss() {
  constexpr float kLingerSeconds = 1;
  for (const Ref<Window>& window : Windows()) {
    // A window dismissed while it is still opening must not count down any more.
    window->EventOnOpenTransitionFinished.Remove(this, &UIScreen::Opened);
    window->Dismiss();
  }
  if (_destroyOnDismiss) Object().Destroy(kLingerSeconds);
  _willDismiss.Raise();
  // The exchange forgets the camera, so a second Dismiss does not enable it again.
  if (const Ref<Camera> camera = std::exchange(_currentCam, nullptr)) camera->SetEnabled(true);
}

const ui::ScreenOptions& UIScreen::Options() const {
  static const ui::ScreenOptions kDefaults;
  return _options ? *_options : kDefaults;
}

void UIScreen::SetOptions(const ui::ScreenOptions& options) {
  // Only the address is kept, so the options must outlive the screen.
  _options = &options;
  _fullScreen = options.fullScreen;
  _allowEscape = options.allowEscape;
  _isAppended = options.appended;
}

void UIScreen::Add(Window& window) { _windows.emplace_back(&window); }

void UIScreen::Append(Window& window) {
  _destroyOnDismiss = _isAppended = true;
  Add(window);
}

std::vector<Ref<Window>> UIScreen::Windows() const {
  std::vector<Ref<Window>> windows(_windows.begin(), _windows.end());
  std::erase(windows, AnyRef());
  return windows;
}

bool UIScreen::Holds(const AnyRef& window) const {
  return window && std::find(_windows.begin(), _windows.end(), window) != _windows.end();
}

bool UIScreen::IsActive() const {
  return std::ranges::any_of(_windows,
                             [](const auto& window) { return window && window->Active(); });
}

bool UIScreen::IsDimissing() const {
  return std::ranges::any_of(_windows,
                             [](const auto& window) { return window && window->Dismissing(); });
}

bool UIScreen::Equals(const UIScreen& other) const {
  const auto holdsAllOf = [](const UIScreen& a, const UIScreen& b) {
    return std::ranges::all_of(b.Windows(), [&](const AnyRef& window) { return a.Holds(window); });
  };
  // Both directions are needed: {A, B} holds all of {A}, but not the other way round.
  return Object().name == other.Object().name && holdsAllOf(*this, other) &&
         holdsAllOf(other, *this);
}

}  // namespace GameScreen
