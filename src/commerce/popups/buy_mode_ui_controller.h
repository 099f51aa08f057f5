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

  // Raised with the new mode, and with false when the switch is shown. Bind it once, in `Wire`.
  Event<bool> IsPointModeAciton;

 private:
  bool _isPointMode = false;
};
