/*
 * Fills the small marks on cards and buttons. Each hides itself when it is given nothing to show,
 * except the timer, which both of its methods switch on.
 */
#include "ui/kit/marks.h"

#include "engine/world/component_class.h"
#include "ui/kit/labels.h"
#include "ui/theme.h"

namespace ui {

REGISTER_COMPONENT(RedDot);
REGISTER_COMPONENT(DiscountRibbon);
REGISTER_COMPONENT(TimerChip);
REGISTER_COMPONENT(LockCover);

void RedDot::ShowCount(int count) {
  _dot->SetActive(count > 0);
  ShowOrHide(*_count, count > 99 ? "99+" : std::to_string(count));
}

void RedDot::Show(bool shown) {
  _dot->SetActive(shown);
  ShowOrHide(*_count, "");
}

void DiscountRibbon::ShowPercent(int percent) {
  Show(percent > 0 ? fmt::format("-{}%", percent) : "");
}

void DiscountRibbon::Show(std::string text, std::optional<Color> color) {
  _cloth->SetActive(!text.empty());
  // The colour is set on each call, so one that an earlier caller chose does not linger.
  _cloth->SetColor(color.value_or(*Theme::ColorNamed("enemy")));
  _label->SetText(std::move(text));
}

void TimerChip::CountTo(DateTime end, CountdownOptions options) {
  SetActive(true);
  // Wraps the caller's own callback: the colour is set first, at 59 minutes to coral, and then the
  // caller is told.
  options.ticked = [label = _time, ticked = std::move(options.ticked)](TimeSpan left) {
    label->SetColor(left.TotalHours() < 1 ? *Theme::ColorNamed("coral") : Theme::kText);
    if (ticked) ticked(left);
  };
  StartCountdown(_time, end, std::move(options));
}

void TimerChip::Show(TimeSpan duration) {
  SetActive(true);
  // A countdown that is still running would write over the fixed duration.
  StopCountdown(_time);
  _time->SetColor(Theme::kText);
  _time->SetText(Utils::SpecifiedTimeFormat(duration));
}

void LockCover::Show(std::string reason) {
  _cover->SetActive(!reason.empty());
  _reason->SetText(std::move(reason));
}

}  // namespace ui
