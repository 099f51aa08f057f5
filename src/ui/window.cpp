/*
 * Opens and closes a window by setting a flag on its animator and waiting in a routine until the
 * matching state has played. Show and Dismiss first stop the routines, so the later call wins over
 * a transition under way. `_appearing` and `_dismissing` span the wait, and each way out of a
 * closing must clear `_dismissing` and reach EndClose once.
 */
#include "ui/window.h"

#include "core/app/screen_overlay.h"
#include "engine/canvas/canvas.h"
#include "engine/world/component_class.h"
#include "ui/build/window_frame.h"
#include "ui/build/window_motion.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/screens/screen_in_use.h"
#include "ui/wiring.h"

namespace GameScreen {
namespace {

constexpr std::string_view kOpenFlag = "Open";
constexpr float kLingerSeconds = 1;

bool IsScreenOpen() {
  const auto* overlay = Framework::ScreenOverlay::Current();
  // Without an overlay there is nothing to wait for, so the screen counts as open.
  return !overlay || overlay->IsScreenOpen();
}

}  // namespace

REGISTER_COMPONENT(Window).Operation("Back", &Window::Back).Operation("Dismiss", &Window::Dismiss);

void Window::OnAssembled() {
  ui::Widget::OnAssembled();
  _animator = GetComponent<Animator>();
  if (auto* canvas = GetComponent<Canvas>(); canvas && _sortingOrder != 0)
    canvas->SetSortingOrder(_sortingOrder);
  if (SceneObject* close = Object().Find(ui::WindowFrame::kCloseButtonPath))
    close->GetComponent<Button>()->Clicked.Bind(this, &Window::OnCrossTapped);
}

void Window::OnCreated() { _animator = GetComponent<Animator>(); }

// Deactivation ends the routines. A window left `Dismissing` would block the back key for good.
void Window::OnDisabled() {
  // Disabling just the component is not a closing.
  if (ActiveInHierarchy()) return;
  _appearing = false;
  if (!std::exchange(_dismissing, false)) return;
  // The cause may be a parent: without this the window would come back together with it.
  if (!_keepActiveOnClose) SetActive(false);
  EndClose();
}

void Window::Show() {
  StopAll();
  SetActive(true);
  // Without an animator only the finished event is raised, not the started one.
  if (!_animator) return EventOnOpenTransitionFinished.Raise(*this);
  _appearing = true;
  _dismissing = false;
  if (_isWaitPowerOn && ActiveInHierarchy() && !IsScreenOpen())
    Start(WaitScenefinish());
  else
    Open();
}

void Window::Open() {
  _animator->SetEnabled(true);
  _animator->SetBool(kOpenFlag, true);
  if (ActiveInHierarchy()) Start(CheckOpenFinished());
}

Routine Window::WaitScenefinish() {
  auto* motion = GetComponent<ui::WindowMotion>();
  if (motion && !_animator->GetBool(kOpenFlag)) motion->Pose(0);
  co_await WaitUntil(IsScreenOpen);
  Open();
}

Routine Window::CheckOpenFinished() {
  EventOnOpenTransitionStarted.Raise(*this);
  co_await WaitTransition(std::string(OpenTransitionName), &EventOnOpenTransitionProgress);
  _appearing = false;
  // `Open` and `DisssionAnimator` switch it on again before they set the flag.
  _animator->SetEnabled(false);
  EventOnOpenTransitionFinished.Raise(*this);
}

void Window::Dismiss() {
  if (!ActiveInHierarchy() || _dismissing) return;
  StopAll();
  if (!_animator) {
    Hide();
    return EndClose();
  }
  _appearing = false;
  _dismissing = true;
  DisssionAnimator();
  Start(CheckCloseFinished());
}

Routine Window::CheckCloseFinished() {
  EventOnCloseTransitionStarted.Raise(*this);
  co_await WaitTransition(std::string(CloseStateName), &EventOnCloseTransitionProgress);
  // Cleared before `Hide`, whose deactivation can lead to OnDisabled: with the flag still set,
  // that would call EndClose a second time.
  _appearing = _dismissing = false;
  Hide();
  EndClose();
}

void Window::EndClose() {
  EventOnCloseTransitionFinished.Raise(*this);
  // The object outlives the finished event by a second.
  if (_destroyOnDismiss) Object().Destroy(kLingerSeconds);
}

// The name is taken by value because it must survive the suspensions.
Routine Window::WaitTransition(std::string name, Event<Window&, float>* progress) {
  for (bool reached = false; !reached;) {
    // Just after the flag changes, the animator may still be in the previous state, whose time
    // must not count.
    if (_animator->IsIn(name)) {
      reached = _animator->NormalizedTime() > 1;
      if (progress) progress->Raise(*this, _animator->NormalizedTime());
    }
    co_await EndOfFrame{};
  }
}

void Window::Back() {
  if (ScreenManager* screens = ScreenManager::Instance())
    screens->Back();
  else
    Dismiss();
  ui::Sounds().PlayBackWithoutAnimation();
}

// Going back from a window that is covered, or that was shown outside of any screen, would close
// something else.
void Window::OnCrossTapped() {
  ScreenManager* screens = ScreenManager::Instance();
  const UIScreen* used = screens ? ScreenInUse(*screens) : nullptr;
  // Without a screen manager, or when the screen in use holds this window, the cross acts as Back;
  // otherwise this window alone is closed.
  !screens || (used && used->Holds(this)) ? Back() : screens->Close(this);
}

void Window::DisssionAnimator() {
  if (!_animator) return;
  _animator->SetEnabled(true);
  _animator->SetBool(kOpenFlag, false);
}

void Window::SetEnableAnimator() {
  if (_animator) _animator->SetEnabled(false);
}

void Window::RestartAnimator() {
  DisssionAnimator();
  if (_animator) Start("LateTrue", LateTrue());
}

Routine Window::LateTrue() {
  // The flag must stay false for a frame, or the animator would see no change.
  co_await NextFrame{};
  _animator->SetBool(kOpenFlag, true);
}

void Window::BringToFront(int order) {
  Object().SetAsLastSibling();
  // With `_sortingOrder` 5, an `order` of 0 gives 5 and one of 9 gives 9.
  if (auto* canvas = GetComponent<Canvas>())
    canvas->SetSortingOrder(std::max(order, _sortingOrder));
}

}  // namespace GameScreen
