#pragma once

#include "engine/world/event.h"
#include "ui/widget.h"

// Switches a window between the normal currencies and points. To use it, give the window a field of
// this type; it has its own layout. It starts in the normal mode whenever it is shown. If several
// switches are shown, the last one sets `App::PointModeActive`. When it closes, the mode of the
// previous one is restored.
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
  // If true, the top bar shows the balance of points, and not `pointNumberGo`.
  bool _topActivePointNumber = false;
  FIELDS(_modeButton, _infoButton, normalButtonGo, pointButtonGo, pointNumberGo, pointNumberText,
         _topActivePointNumber)
};
