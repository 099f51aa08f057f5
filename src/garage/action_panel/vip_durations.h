#pragma once

#include "engine/time/time_span.h"
#include "ui/widget.h"

// Shows how long an item lasts: without VIP and, beside a crown, with VIP.
class VipDurations final : public ui::Widget {
 public:
  // The duration that does not apply to this player is drawn faintly.
  void Show(TimeSpan withoutVip, TimeSpan withVip, bool hasVip);
  void ShowOne(TimeSpan duration);

 private:
  Ref<SceneObject> _withPremium;
  Ref<Text> _noPremiumDurationTime, _withPremiumDurationTime;
  Ref<CanvasGroup> _noPremiumCanvasGroup, _withPremiumCanvasGroup;
  FIELDS(_withPremium, _noPremiumDurationTime, _withPremiumDurationTime, _noPremiumCanvasGroup,
         _withPremiumCanvasGroup)
};
