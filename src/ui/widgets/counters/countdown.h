// Keeps a label showing the time that is left until a date of the server's clock.
//   ui::StartCountdown(_timeLeft, offer.end, {.ended = [this] { Refresh(); }});
#pragma once

#include <functional>
#include <string>

#include "core/text/time_texts.h"
#include "engine/time/date_time.h"
#include "engine/world/ref.h"
#include "ui/fwd.h"

namespace ui {

// The functions get whole seconds, in which a started second counts, and never less than zero.
struct CountdownOptions {
  std::function<std::string(TimeSpan left)> format = Utils::SpecifiedTimeFormat;
  // Called after each new text, for a progress bar or a price that goes with the time.
  std::function<void(TimeSpan left)> ticked;
  // Called in the first frame in which the label is active and the date has passed. It is never
  // called by `StartCountdown` itself, and only once for a date, so it may start the countdown
  // again.
  std::function<void()> ended;
};

// Writes the label now, and then whenever the second changes while the label is active. It replaces
// the countdown that the label had. An unset date shows zero and never ends. The result tells
// whether any time is left.
bool StartCountdown(const Ref<Text>& label, DateTime end, CountdownOptions options = {});
// Leaves the label's text as it is. A list cell calls this for a row without a countdown.
void StopCountdown(const Ref<Text>& label);

}  // namespace ui
