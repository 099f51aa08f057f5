#pragma once

#include "engine/time/time_span.h"
#include "ui/widget.h"

// For how long something is the player's: without VIP and, beside a crown, with it.
class VipDurations final : public ui::Widget {
 public:
  // The time that does not count for this player is faint.
  void Show(TimeSpan withoutVip, TimeSpan withVip, bool hasVip);
  void ShowOne(TimeSpan duration);

 private:
  Ref<SceneObject> _withPremium;
  Ref<Text> _noPremiumDurationTime, _withPremiumDurationTime;
  Ref<CanvasGroup> _noPremiumCanvasGroup, _withPremiumCanvasGroup;
  FIELDS(_withPremium, _noPremiumDurationTime, _withPremiumDurationTime, _noPremiumCanvasGroup,
         _withPremiumCanvasGroup)
};
