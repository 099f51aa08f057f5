#pragma once

#include <functional>

#include "core/app/singleton.h"
#include "platform/localization/localization_key.h"
#include "ui/popups/popup_displayer.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/screens/keys.h"
#include "ui/screens/menus_screen.h"
#include "ui/screens/screen_stack.h"
#include "ui/screens/window_priority.h"

namespace engine {
class BlurEffect;
}

namespace GameScreen {

// The stack of screens that the player has gone through, the back key, and the queue of popups. Its
// object is the canvas of the menus. It knows no window and no screen but the home screen; keys.h
// tells how they are found. They are passed as a key, a `Ref` or a pointer.
class ScreenManager final : public Framework::Singleton<ScreenManager>, public IPopUpDisplayer {
 public:
  using WindowPriority = GameScreen::WindowPriority;
  using Presented = std::function<void(UIScreen&)>;
  static constexpr float kPopupDelay = 0.8f;

  // The home screen is the bottom of the stack.
  explicit ScreenManager(const ui::ScreenKey& home) : _home(home) {}

  // Both pass the screen that was last popped, or null, and not the one that is shown or hidden.
  Event<UIScreen*> ShowScreenEvent, HideScreenEvent;
  // Passes whether the scene behind the windows is blurred.
  Event<bool> ShowWindowEvent;

  // The stack.
  UIScreen* Top() const { return _screens.Top(); }
  const std::vector<Ref<UIScreen>>& Screens() const { return _screens.All(); }
  int Count() const { return _screens.Count(); }
  UIScreen& BootScreen() const { return *_home; }
  bool IsActiveScreen(const AnyRef& screen) const { return screen && screen == Top(); }
  bool IsActiveScreen(const ui::AnyKey& screen) const { return screen == Top(); }
  bool IsOnTop(const AnyRef& window) const { return Top() && Top()->Holds(window); }
  bool IsOnTop(const ui::AnyKey& window) const {
    return window.IsBuilt() && IsOnTop(AnyRef(window));
  }

  void ShowScreen(const AnyRef& screen);
  // These show a window or a screen over the top screen, which stays visible. With an empty stack
  // they do nothing.
  UIScreen* AppendNewWindow(const AnyRef& window);
  void AppendWindow(const AnyRef& window) { AppendNewWindow(window); }
  void AppendScreen(const AnyRef& screen);

  // Closes the screen that holds this window, wherever it is in the stack, as soon as `CanDismiss`.
  // The window's own guards do not keep it open. A window that is only queued leaves the queue, and
  // one that is closed already or empty is ignored. Code that ends a window uses this.
  void Close(const AnyRef& window);
  // `Back` leaves whatever screen is on top. Both do nothing unless `CanDismiss`.
  void Back();
  bool Pop(const AnyRef& screen);
  // The back key: on the last screen it asks whether to quit.
  void Escape();

  bool CanDismiss() const { return CanDismissExternal() && CanDismissInternal(); }
  // False while the screen that was last popped is still closing.
  bool CanDismissInternal() const {
    return !_dismissingScreen || !_dismissingScreen->IsDimissing();
  }
  // False while any guard holds.
  bool CanDismissExternal() const;
  // Forbids the player to leave for as long as the guard is kept: in a local variable of a routine,
  // or in a member of the window. Call it in `Show` or later, because the guard of a hidden owner
  // ends with the frame.
  DismissGuard ForbidDismiss(Component& owner);

  // Set it before the first frame.
  MenusScreen AwakeScreen() const { return _awakeScreen; }
  void SetAwakeScreen(MenusScreen screen) { _awakeScreen = screen; }

  void SetCameraBlur(BlurEffect* blur);
  void TurnOnBlur();

  // The queue presents one entry at a time, while the player rests on the garage's home. An entry's
  // delay runs only while it is the first.
  void EnqueueWindow(const AnyRef& window, WindowPriority priority, Presented presented = {},
                     float delay = kPopupDelay);
  void EnqueueScreen(const AnyRef& screen, WindowPriority priority, Presented presented = {},
                     float delay = kPopupDelay);
  void DequeueWindow(const AnyRef& window);
  void DequeueScreen(const AnyRef& screen);
  // Marks a window as a last popup, for which nothing needs to wait: `HasWindowSchedule` is false
  // while one is at the front of the queue.
  void AddLastPopup(const AnyRef& window) { _lastPopup.push_back(window); }
  void RemoveLastPopup(const AnyRef& window);
  bool HasWindowSchedule() const { return !_windows.empty() && !IsLastPopup(_windows.front()); }
  int WindowsCount() const { return static_cast<int>(_windows.size()); }
  void WindowschedulesAddTime(float seconds);

  void ShowPopUp(SceneObject& popup) override;
  void HidePopUp(SceneObject& popup) override;

 private:
  struct WindowSchedule {
    Ref<Component> target;  // A window or a screen.
    WindowPriority priority;
    Presented action;
    float delay;
  };

  struct Guard {
    bool Holds() const;

    Ref<Component> owner;
    std::weak_ptr<const bool> token;
  };

  void OnCreated() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisabled() override;

  Routine ShowFirst(const ui::ScreenKey* screen);
  void BringToFront(UIScreen& screen);
  void Present(UIScreen& screen);
  void RunShowHooks(UIScreen& screen);
  void RunHideHooks(UIScreen& screen);
  void ReportOpenTime(UIScreen& screen);
  void ShowQuitGamePopup();

  // closing.cpp
  void AdvanceClosing();
  void CloseBelowTop(UIScreen& screen);
  UIScreen* ScreenUnderPopups() const;

  // popup_queue.cpp
  void Enqueue(WindowSchedule entry, bool isOnTop);
  void Dequeue(const AnyRef& target, std::string_view kind);
  bool IsLastPopup(const WindowSchedule& entry) const;
  bool IsQueueHeld() const;
  void AdvanceQueue();

  const ui::ScreenKey& _home;
  Ref<BlurEffect> _cameraBlur;
  LocalizationKey _leaveTitleMessage = "quit.title", _leaveMessage = "quit.message";
  MenusScreen _awakeScreen = MenusScreen::Garage;

  ScreenStack _screens;
  Ref<UIScreen> _dismissingScreen;
  std::vector<std::pair<Ref<UIScreen>, RealTime>> _screenTimes;
  std::vector<Guard> _guards;
  std::vector<Ref<UIScreen>> _closing;  // The screens that wait for `CanDismiss`.

  std::vector<WindowSchedule> _windows;
  std::vector<AnyRef> _lastPopup;
  bool _canScheduleExternal = false;
};

}  // namespace GameScreen
