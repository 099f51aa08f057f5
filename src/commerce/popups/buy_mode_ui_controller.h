#pragma once

#include "engine/world/event.h"
#include "ui/widget.h"

// The switch of a window between the normal currencies and points. It has its own layout: give the
// window a field of this type. It starts in the normal mode whenever it is shown. Of several that
// are shown, the latest decides `App::PointModeActive`, and the one before gets its mode back.
class BuyModeUiController final : public ui::Widget {
 public:
  bool IsPointMode() const { return _isPointMode; }
  void ChangeBuyMode();
  // Tells how points are earned.
  void PointInforButton();
  void RefreshPoint();
  void RefreshModeState(bool active);

  // Raised with the new mode, and with false when the switch is shown. Bind it once, in `Wire`.
  Event<bool> IsPointModeAciton;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void SetMode(bool pointMode);
  static void ApplyLatestMode();

  bool _isPointMode = false;

  Ref<Button> _modeButton, _infoButton;
  Ref<SceneObject> normalButtonGo, pointButtonGo, pointNumberGo;
  Ref<Text> pointNumberText;
  // The top bar shows the balance of points, in place of `pointNumberGo`.
  bool _topActivePointNumber = false;
  FIELDS(_modeButton, _infoButton, normalButtonGo, pointButtonGo, pointNumberGo, pointNumberText,
         _topActivePointNumber)
};
