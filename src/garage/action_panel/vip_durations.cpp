/*
 * Fills in the labels for one or two durations and fades the one that doesn't apply.
 */
#include "garage/action_panel/vip_durations.h"

#include "core/text/time_texts.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(VipDurations);

void VipDurations::Show(TimeSpan withoutVip, TimeSpan withVip, bool hasVip) {
  constexpr float kFaint = 0.4f;
  // Has to come first, because ShowOne() hides the VIP part that is shown next.
  ShowOne(withoutVip);
  _withPremium->SetActive(true);
  _withPremiumDurationTime->SetText(Utils::FormatTimeSpanShorter(withVip));
  _noPremiumCanvasGroup->SetAlpha(hasVip ? kFaint : 1);
  _withPremiumCanvasGroup->SetAlpha(1);
}

void VipDurations::ShowOne(TimeSpan duration) {
  SetActive(true);
  _withPremium->SetActive(false);
  _noPremiumCanvasGroup->SetAlpha(1);
  // A negative duration, such as -5 seconds, is shown as zero.
  _noPremiumDurationTime->SetText(
      Utils::FormatTimeSpanShorter(std::max(duration, TimeSpan::Zero())));
}
