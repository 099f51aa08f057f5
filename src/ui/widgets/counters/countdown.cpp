/*
 * Keeps a label's text in step with the server's clock through a component on the label's own
 * object. Starting a countdown hands it the date and options and writes at once; after that each
 * frame compares whole seconds and touches the label when they differ. The end is reported from
 * the frame update, after the last text is written. Stopping drops the options, which turns the
 * updates off.
 */
#include "ui/widgets/counters/countdown.h"

#include <cmath>

#include "core/server_clock.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

namespace ui {

// The component on a label's object that keeps the label up to date.
class Countdown final : public Component {
 public:
  void Run(const Ref<Text>& label, DateTime end, CountdownOptions options) {
    _label = label;
    _end = end;
    _options = std::make_shared<const CountdownOptions>(std::move(options));
    // Write never computes a negative number, so the first one after this writes even if the
    // seconds are the same as before.
    _shownSeconds = -1;
    Write();
  }
  void Halt() { _options = nullptr; }

 private:
  void OnEnabled() override { Write(); }

  void OnFrame() override {
    Write();
    if (!_options || _shownSeconds > 0 || !_end.IsSet()) return;
    // Remembers the date it reported, so starting again with the same past date does not call
    // `ended` over and over.
    if (std::exchange(_reportedEnd, _end) == _end) return;
    if (const auto options = _options; options->ended) options->ended();
  }

  void Write() {
    const auto options = _options;  // A callback may start another countdown.
    if (!options || !_label) return;
    // Rounds up, so 59.2 seconds left show as 60, and zero appears when the date is reached. A
    // past date gives zero.
    const double seconds = std::max(0.0, std::ceil((_end - ServerClock::Now()).TotalSeconds()));
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    _label->SetText(options->format(TimeSpan::FromSeconds(seconds)));
    if (options->ticked) options->ticked(TimeSpan::FromSeconds(seconds));
  }

  Ref<Text> _label;
  DateTime _end, _reportedEnd;
  std::shared_ptr<const CountdownOptions> _options;  // Null while it does not run.
  double _shownSeconds = -1;
};

REGISTER_COMPONENT(Countdown);

bool StartCountdown(const Ref<Text>& label, DateTime end, CountdownOptions options) {
  label->Object().GetOrAddComponent<Countdown>().Run(label, end, std::move(options));
  return end > ServerClock::Now();
}

void StopCountdown(const Ref<Text>& label) {
  if (auto* countdown = label->GetComponent<Countdown>()) countdown->Halt();
}

}  // namespace ui
