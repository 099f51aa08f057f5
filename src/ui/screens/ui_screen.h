#pragma once

#include "engine/world/component.h"
#include "engine/world/hook.h"
#include "ui/fwd.h"

namespace engine {
class Camera;
}

namespace ui {
struct ScreenOptions;
}

namespace GameScreen {

// A named group of windows that are shown and dismissed together.
class UIScreen : public Component {
 public:
  // Raised when all windows of the screen have opened. A screen without windows never raises it.
  Event<UIScreen&> EventOnOpenTransitionFinished;
  Hook<> _willShow, _willDismiss;

  virtual void Show();
  virtual void Dismiss();

  void Add(Window& window);
  // Makes this a screen that lies on top of another, and goes once it is dismissed.
  void Append(Window& window);
  // The windows that still exist.
  std::vector<Ref<Window>> Windows() const;
  bool Holds(const AnyRef& window) const;

  bool IsActive() const;
  bool IsDimissing() const;

  bool AllowEscape() const { return _allowEscape; }
  void SetAllowEscape(bool allow) { _allowEscape = allow; }
  bool IsAppended() const { return _isAppended; }
  void SetIsAppended(bool appended) { _isAppended = appended; }
  // The options of the screen's key; the defaults for the screen of an appended window.
  const ui::ScreenOptions& Options() const;
  void SetOptions(const ui::ScreenOptions& options);

  // True if both have the same name and the same set of windows.
  bool Equals(const UIScreen& other) const;

 private:
  void Opened(Window& window);

  bool _fullScreen = false, _allowEscape = true, _destroyOnDismiss = false, _isAppended = false;
  std::vector<Link<Window>> _windows;
  int _windowCount = 0;  // How many windows are still opening.
  Ref<Camera> _currentCam;
  const ui::ScreenOptions* _options = nullptr;
  FIELDS(_fullScreen, _allowEscape, _windows, _willShow, _willDismiss, _destroyOnDismiss,
         _isAppended)
};

}  // namespace GameScreen
