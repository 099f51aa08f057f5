#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace GameScreen {

// The base of every window. It opens and closes through the animator on its object, by the flag
// "Open" and the states "Open" and "Close"; without an animator, at once. Screens stack windows.
class Window : public ui::Widget {
 public:
  static constexpr std::string_view OpenTransitionName = "Open", CloseStateName = "Close";

  struct FuzzyParameter {
    int itertions = 4;
    float blurSpread = 0.5f;
    FIELDS(itertions, blurSpread)
  };

  Event<Window&> EventOnOpenTransitionStarted, EventOnOpenTransitionFinished;
  Event<Window&> EventOnCloseTransitionStarted, EventOnCloseTransitionFinished;
  // Raised once a frame during the animation, with its progress from 0 to 1.
  Event<Window&, float> EventOnOpenTransitionProgress, EventOnCloseTransitionProgress;

  // Both stop all routines of the window: an override starts its own after calling these.
  virtual void Show();
  virtual void Dismiss();
  // For the window's own back button: leaves the top screen. The back key does not come here.
  virtual void Back();
  void ShowAtFront() { Show(); }
  // Despite its name it plays the same sound.
  void BackWithoutSound() { Window::Back(); }
  void Hide() { SetActive(_keepActiveOnClose); }

  // True while the window is shown, opening or closing.
  bool Active() const { return ActiveInHierarchy() || _appearing || _dismissing; }
  bool Appearing() const { return _appearing; }
  void SetAppearing(bool appearing) { _appearing = appearing; }
  bool Dismissing() const { return _dismissing; }
  void SetDismissing(bool dismissing) { _dismissing = dismissing; }

  bool AllowEscape() const { return _allowEscape; }
  void SetAllowEscape(bool allow) { _allowEscape = allow; }
  bool DestroyOnDismiss() const { return _destroyOnDismiss; }
  void SetDestroyOnDismiss(bool destroy) { _destroyOnDismiss = destroy; }
  // Whether the window asks for the scene behind it to be blurred, and how strongly.
  bool IsWindow() const { return _isWindow; }
  FuzzyParameter FuzzyParameterInfo() const { return _fuzzyParameter; }

  // Plays the closing animation without dismissing the window.
  void DisssionAnimator();
  // Switches the animator off.
  void SetEnableAnimator();
  // Plays the opening motion again.
  void RestartAnimator();

  // Draws it over the windows of its own sorting order, and at least at `order`.
  void BringToFront(int order = 0);

 protected:
  // An override must call the base method first.
  void OnAssembled() override;
  void OnCreated() override;
  void OnDisabled() override;

  // Ends one frame after the animator has played the state to its end. There is no time-out.
  Routine WaitTransition(std::string name, Event<Window&, float>* progress = nullptr);

  bool _keepActiveOnClose = false, _allowEscape = true, _destroyOnDismiss = false;
  bool _isWaitPowerOn = false;  // Opens only once the screen has faded in.
  bool _isWindow = false;
  FuzzyParameter _fuzzyParameter;
  int _sortingOrder = 0;
  Ref<Animator> _animator;

 private:
  void OnCrossTapped();
  void Open();
  Routine WaitScenefinish();
  Routine CheckOpenFinished();
  Routine CheckCloseFinished();
  Routine LateTrue();
  void EndClose();

  bool _appearing = false, _dismissing = false;
  FIELDS(_keepActiveOnClose, _allowEscape, _destroyOnDismiss, _isWaitPowerOn, _isWindow,
         _fuzzyParameter, _sortingOrder)
};

}  // namespace GameScreen
