#pragma once

#include <functional>

#include "core/app/singleton.h"
#include "platform/localization/localization_key.h"
#include "ui/popups/popup_displayer.h"
#include "ui/screens/lazy.h"
#include "ui/screens/menus_screen.h"
#include "ui/screens/screen_stack.h"
#include "ui/screens/window_priority.h"

namespace engine {
class BlurEffect;
}

namespace GameScreen {

// The stack of screens that the player has gone through, the back key, and the queue of popups. Its
// object is the canvas of the menus. A derived class adds an entry for each screen and window (see
// lazy.h). Windows and screens are passed as an entry, a `Ref` or a pointer, so passing one needs
// no header of its class.
class ScreenManager : public Framework::Singleton<ScreenManager>, public IPopUpDisplayer {
  friend class AnyLazy;
  std::vector<const AnyLazy*> _entries;  // Ahead of the entries, which list themselves here.

 public:
  using WindowPriority = GameScreen::WindowPriority;
  using Presented = std::function<void(UIScreen&)>;
  static constexpr float kPopupDelay = 0.8f;

  // What is shown first for an `AwakeScreen`: the screen, else the window.
  struct ScreenMapping {
    MenusScreen key;
    const LazyScreen* screen = nullptr;
    const AnyLazy* window = nullptr;
    float delay = 0;
  };
  struct TopBarContentMatch {
    const LazyScreen* screen;
    LocalizationKey titleKey;
    bool hasRuleIcon = false;
  };

  LazyScreen GarageHome{this, "GarageHome"}, PremiumScreen{this, "PremiumScreen"};

  // For the top bar. On the screens of the first level it has no back button.
  std::vector<const LazyScreen*> OneLevelMenuList, TopHasPanelLineList;
  std::vector<TopBarContentMatch> _topBarContentMatch;

  // Both carry the screen that was last popped, or null; not the one that is shown or hidden.
  Event<UIScreen*> ShowScreenEvent, HideScreenEvent;
  // With whether the scene is blurred.
  Event<bool> ShowWindowEvent;

  // The stack.
  UIScreen* Top() const { return _screens.Top(); }
  const std::vector<Ref<UIScreen>>& Screens() const { return _screens.All(); }
  int Count() const { return _screens.Count(); }
  UIScreen& BootScreen() const { return **_bootScreen; }
  bool IsActiveScreen(const AnyRef& screen) const { return screen && screen == Top(); }
  bool IsActiveScreen(const AnyLazy& screen) const { return screen == Top(); }
  bool IsOnTop(const AnyRef& window) const { return Top() && Top()->Holds(window); }
  bool IsOnTop(const AnyLazy& window) const { return window.IsBuilt() && IsOnTop(AnyRef(window)); }

  void ShowScreen(const AnyRef& screen);
  // These show something over the top screen, which stays; nothing happens on an empty stack.
  UIScreen* AppendNewWindow(const AnyRef& window);
  void AppendWindow(const AnyRef& window) { AppendNewWindow(window); }
  void AppendScreen(const AnyRef& screen);

  // Both are refused unless `CanDismiss`.
  void Back();
  bool Pop(const AnyRef& screen);
  // The back key: on the last screen it asks whether to quit.
  void Escape();

  bool CanDismiss() const { return _canDismissExternal && CanDismissInternal(); }
  // False while the screen that was last popped is still closing.
  bool CanDismissInternal() const {
    return !_dismissingScreen || !_dismissingScreen->IsDimissing();
  }
  bool CanDismissExternal() const { return _canDismissExternal; }
  void SetCanDismissExternal(bool can) { _canDismissExternal = can; }

  // Set before the first frame.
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
  // Nobody waits for a last popup: at the front of the queue it does not count as a schedule.
  void AddLastPopup(const AnyRef& window) { _lastPopup.push_back(window); }
  void RemoveLastPopup(const AnyRef& window);
  bool HasWindowSchedule() const { return !_windows.empty() && !IsLastPopup(_windows.front()); }
  int WindowsCount() const { return static_cast<int>(_windows.size()); }
  void WindowschedulesAddTime(float seconds);

  void ShowPopUp(SceneObject& popup) override;
  void HidePopUp(SceneObject& popup) override;

  const std::vector<const AnyLazy*>& Entries() const { return _entries; }

 protected:
  // Overrides call these first.
  void OnCreated() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisabled() override;

  const LazyScreen* _bootScreen = &GarageHome;
  std::vector<ScreenMapping> _mappings;

 private:
  struct WindowSchedule {
    Ref<Component> target;  // A window or a screen.
    WindowPriority priority;
    Presented action;
    float delay;
  };

  Routine ShowFirst(ScreenMapping mapping);
  void Present(UIScreen& screen);
  void RunShowHooks(UIScreen& screen);
  void RunHideHooks(UIScreen& screen);
  void ReportOpenTime(UIScreen& screen);
  void ShowQuitGamePopup();

  void Enqueue(WindowSchedule entry, bool isOnTop);
  void Dequeue(const AnyRef& target, std::string_view kind);
  bool IsLastPopup(const WindowSchedule& entry) const;
  bool IsQueueHeld() const;
  void AdvanceQueue();

  Ref<BlurEffect> _cameraBlur;
  LocalizationKey _leaveTitleMessage = "quit.title", _leaveMessage = "quit.message";
  MenusScreen _awakeScreen = MenusScreen::Garage;

  ScreenStack _screens;
  Ref<UIScreen> _dismissingScreen;
  std::vector<std::pair<Ref<UIScreen>, RealTime>> _screenTimes;
  bool _canDismissExternal = true;

  std::vector<WindowSchedule> _windows;
  std::vector<AnyRef> _lastPopup;
  bool _canScheduleExternal = false;
};

}  // namespace GameScreen
