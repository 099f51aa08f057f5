/*
 * Keeps the stack of screens: full pages, and appended screens that lie over a page. `ShowScreen`
 * is the way in, and a single window gets a screen of its own from `AppendNewWindow`; `Pop` and
 * `Back` are ways out. A screen's open time starts with its show hooks and is reported with its
 * hide hooks, which also tell the game about the change. Showing a screen or going back then works
 * out the camera blur again from the screen in use. Popups arrive through the displayer that is
 * registered in `OnCreated`.
 */
#include "ui/screen_manager.h"

#include "core/analytics/events/connection.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/dropdown.h"
#include "engine/graphics/camera_effects.h"
#include "engine/world/component_class.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_hooks.h"
#include "ui/screens/back_key.h"
#include "ui/screens/escape_handler.h"
#include "ui/screens/overlay.h"
#include "ui/screens/screen_in_use.h"
#include "ui/window.h"

namespace GameScreen {
namespace {

// Appended screens are drawn over the bars, each over the one before.
constexpr int kFirstPopupOrder = 100, kPopupOrderStep = 10;

template <class T>
T* As(const AnyRef& target) {
  return dynamic_cast<T*>(target.Untyped());
}

}  // namespace

REGISTER_COMPONENT(ScreenManager)
    .Operation("Back", &ScreenManager::Back)
    .Operation("Escape", &ScreenManager::Escape);

void ScreenManager::OnCreated() {
  Remembered() = this;
  Object().GetOrAddComponent<Canvas>();
  Object().GetOrAddComponent<EscapeHandler>()._escapePressed.Bind(this, &ScreenManager::Escape);
  PopUp::Displayers().emplace_back(this);
}

void ScreenManager::OnStart() {
  BootScreen().EventOnOpenTransitionFinished.Bind(this, [this] { _canScheduleExternal = true; });
  const ui::ScreenKey* first = &_home;
  for (const ui::ScreenKey* screen : ui::ScreenKey::All()) {
    // The loop goes on after a match, so the last screen that opens for the awake screen wins.
    if (std::ranges::count(screen->Options().opensFor, _awakeScreen)) first = screen;
  }
  // An appended or delayed first screen needs something beneath it, so the home comes up at once.
  // Another first page gets the boot screen under it on the stack instead.
  if (first->Options().appended || first->Options().openDelay > 0)
    ShowScreen(_home);
  else if (first != &_home)
    _screens.Push(BootScreen());
  Start(ShowFirst(first));
  Service<ui::ScreenHooks>().QueuePremiumScreen();
}

Routine ScreenManager::ShowFirst(const ui::ScreenKey* screen) {
  co_await Seconds{screen->Options().openDelay};
  ShowScreen(*screen);
}

void ScreenManager::OnFrame() {
  // If a guard's owner was hidden, the guard ends for good, even if the owner is shown again.
  std::erase_if(_guards, [](const Guard& guard) { return !guard.Holds(); });
  AdvanceClosing();
  AdvanceQueue();
}

void ScreenManager::OnDisabled() {
  // A screen that is still shown has not been through the hide hooks, so its time would be lost.
  if (UIScreen* shown = ScreenUnderPopups()) ReportOpenTime(*shown);
}

void ScreenManager::ShowScreen(const AnyRef& target) {
  UIScreen& screen = *Ref(As<UIScreen>(target));
  // A screen that was waiting to close and is asked for again must not close after all.
  std::erase(_closing, target);
  // A page first dismisses the popups on top. With page A under popups P and Q, showing page B
  // removes Q, then P, and `previous` becomes A. Showing A itself removes them too and then stops,
  // as A is already on top.
  while (!screen.IsAppended() && Top() && Top()->IsAppended()) {
    const Ref<UIScreen> popup = _screens.Pop();
    // A page that stays gets its title and its back button again.
    if (Top() == &screen) Service<ui::ScreenHooks>().CheckBackActive(*popup);
    popup->Dismiss();
  }
  const Ref<UIScreen> previous = Top();
  if (previous == &screen) {
    Log::Info("Not displaying screen because it is already active");
    return TurnOnBlur();  // The popups that asked for it may just have gone.
  }
  _screens.PopInStack(&screen, &UIScreen::Dismiss);
  _screens.Push(screen);
  // An appended screen leaves the page beneath it in place. The hide hooks run before the show
  // hooks, and both check the back button, so the new screen has the last word.
  if (previous && !screen.IsAppended()) {
    RunHideHooks(*previous);
    previous->Dismiss();
  }
  RunShowHooks(screen);
  Present(screen);
  TurnOnBlur();
}

void ScreenManager::BringToFront(UIScreen& screen) {
  // The front entry has the greatest height: with three screens it is 3, which gives an appended
  // one the order 130, and the next one 120. The screen must be on the stack already, or the
  // height is 0.
  const int height = Screens().end() - std::ranges::find(Screens(), AnyRef(&screen));
  const int order = screen.IsAppended() ? kFirstPopupOrder + kPopupOrderStep * height : 0;
  for (const Ref<Window>& window : screen.Windows()) window->BringToFront(order);
}

void ScreenManager::Present(UIScreen& screen) {
  BringToFront(screen);
  screen.Show();
}

UIScreen* ScreenManager::AppendNewWindow(const AnyRef& target) {
  Window* window = As<Window>(target);
  if (!window || Count() == 0) return nullptr;
  ui::Sounds().PlayPopUpOpen();
  UIScreen& screen =
      Object().AddChild("AppendedScreen" + window->Object().name).AddComponent<UIScreen>();
  screen.SetAllowEscape(window->AllowEscape());
  screen.Append(*window);
  ShowScreen(&screen);
  return &screen;
}

void ScreenManager::AppendScreen(const AnyRef& screen) {
  if (Count() == 0) return;
  Ref(As<UIScreen>(screen))->SetIsAppended(true);
  ShowScreen(screen);
}

bool ScreenManager::Pop(const AnyRef& target) {
  UIScreen* screen = As<UIScreen>(target);
  // `CanDismiss` is asked first, so a refusal leaves the stack untouched. Showing the screen that
  // is uncovered is left to the caller.
  if (!CanDismiss() || !_screens.Remove(screen)) return false;
  _dismissingScreen = screen;
  RunHideHooks(*screen);
  screen->Dismiss();
  return true;
}

void ScreenManager::Back() {
  if (Count() <= 1) return;
  UIScreen* used = ScreenInUse(*this);
  if (used && used != Top() && used != Screens().back()) {
    if (CanDismiss()) CloseBelowTop(*used);
    return;
  }
  // Asked before `Pop`, which changes the top. Only a removed page uncovers a screen that has to
  // be shown again; the page under a popup was never dismissed.
  const bool wasAppended = Top() && Top()->IsAppended();
  if (Pop(Top()) && !wasAppended && Top()) {
    UIScreen& uncovered = *Top();
    Present(uncovered);
    RunShowHooks(uncovered);
  }
  TurnOnBlur();
}

// One key press does one thing: it closes an open list, else a reward's tip. On the last screen it
// then asks whether to quit. Elsewhere an overlay comes next, then a window's own handler, and
// `Back` comes last.
void ScreenManager::Escape() {
  if (engine::Dropdown::CloseOpenList()) return;
  if (Service<ui::ScreenHooks>().CloseRewardTip()) return;
  if (Count() == 1 && CanDismiss()) return ShowQuitGamePopup();
  UIScreen* used = ScreenInUse(*this);
  if (Count() <= 1 || !used || !used->AllowEscape()) return;
  for (const Ref<Window>& window : used->Windows()) {
    if (window && ui::Overlay::CloseIn(window->Object())) return;
    auto* handler = dynamic_cast<IBackKeyHandler*>(window.Get());
    if (handler && CanDismiss()) return handler->OnBackKey();
  }
  Back();
}

void ScreenManager::ShowQuitGamePopup() {
  PopUp::Build()
      .WithNoYes(_leaveTitleMessage.GetLocalized(), _leaveMessage.GetLocalized(),
                 [] { Service<ui::ScreenHooks>().Quit(); })
      .Destructive()
      .Show();
}

void ScreenManager::RunShowHooks(UIScreen& screen) {
  std::erase_if(_screenTimes, [](const auto& shown) { return !shown.first; });
  // An entry that exists keeps its start, so hooks that run twice for a screen do not cut its time
  // short.
  if (std::ranges::none_of(_screenTimes, [&](const auto& shown) { return shown.first == &screen; }))
    _screenTimes.emplace_back(&screen, Time::Real());

  ui::ScreenHooks& hooks = Service<ui::ScreenHooks>();
  hooks.CheckBackActive(screen);
  if (_home == &screen) hooks.TeamIsOpen();
  hooks.RefreshOfferMarks();
  hooks.RefreshLeftPanel();
  hooks.ShowFackBookPopup();
  hooks.TutorialScreenShown(screen);
  hooks.VipWindowShow();
  ShowScreenEvent.Raise(_dismissingScreen.Get());
  hooks.CloseTips();
}

void ScreenManager::RunHideHooks(UIScreen& screen) {
  if (!screen.IsAppended()) _canScheduleExternal = false;
  ReportOpenTime(screen);

  ui::ScreenHooks& hooks = Service<ui::ScreenHooks>();
  hooks.CheckBackActive(screen);
  hooks.RefreshOfferMarks();
  hooks.CancelDownload(screen);
  hooks.CheckDebt();
  hooks.TutorialScreenHidden(screen);
  hooks.RightPanelScreenHidden(screen);
  HideScreenEvent.Raise(_dismissingScreen.Get());
  hooks.HideItemPopup();
  hooks.CloseRewardTip();
}

void ScreenManager::ReportOpenTime(UIScreen& screen) {
  const auto shown =
      std::ranges::find_if(_screenTimes, [&](const auto& entry) { return entry.first == &screen; });
  // Without an entry, the time was reported already or never started.
  if (shown == _screenTimes.end()) return;
  Analytics::ScreenOpenTime(screen.Object().name, Time::Real() - shown->second);
  _screenTimes.erase(shown);
}

void ScreenManager::SetCameraBlur(BlurEffect* blur) { _cameraBlur = blur; }

void ScreenManager::TurnOnBlur() {
  if (!_cameraBlur) return;
  UIScreen* used = ScreenInUse(*this);
  const std::vector<Ref<Window>> windows = used ? used->Windows() : std::vector<Ref<Window>>();
  const auto asking =
      std::ranges::find_if(windows, [](const auto& window) { return window->IsWindow(); });
  if (asking != windows.end()) {
    _cameraBlur->iterations = (*asking)->FuzzyParameterInfo().itertions;
    _cameraBlur->blurSpread = (*asking)->FuzzyParameterInfo().blurSpread;
  }
  _cameraBlur->SetEnabled(asking != windows.end());
  ShowWindowEvent.Raise(_cameraBlur->Enabled());
}

void ScreenManager::ShowPopUp(SceneObject& popup) {
  AppendWindow(popup.GetComponent<Window>());
  ui::Sounds().PlayPopUpOpen();
}

void ScreenManager::HidePopUp(SceneObject& popup) {
  Close(popup.GetComponent<Window>());
  ui::Sounds().PlayBackWithoutAnimation();
}

}  // namespace GameScreen
