// The small things that are pinned to cards, tiles and buttons.
#pragma once

#include "engine/math/color.h"
#include "ui/widget.h"
#include "ui/widgets/counters/countdown.h"

namespace ui {

// Tells that something waits behind a button. It is hidden until it is given something to show.
class RedDot final : public Widget {
 public:
  // Shows the number, "99+" at the most; zero hides the dot.
  void ShowCount(int count);
  // Shows a dot without a number.
  void Show(bool shown);

 private:
  Ref<SceneObject> _dot;
  Ref<Text> _count;
  FIELDS(_dot, _count)
};

// The flag on the corner of an offer. It is hidden until it is given something to show.
class DiscountRibbon final : public Widget {
 public:
  // "-30%"; zero hides the ribbon.
  void ShowPercent(int percent);
  // Any short word, such as "New" or "Best value"; an empty one hides the ribbon.
  void Show(std::string text, std::optional<Color> color = {});

 private:
  Ref<Image> _cloth;
  Ref<Text> _label;
  FIELDS(_cloth, _label)
};

// The time that is left, behind a clock. It turns red in the last hour.
class TimerChip final : public Widget {
 public:
  // Shows the chip and counts down to a date of the server's clock.
  void CountTo(DateTime end, CountdownOptions options = {});
  // Shows the chip with a duration that does not run.
  void Show(TimeSpan duration);

 private:
  Ref<Text> _time;
  FIELDS(_time)
};

// Darkens what it lies over, and tells how to unlock it. Taps go to the button around it.
class LockCover final : public Widget {
 public:
  // An empty reason hides the cover.
  void Show(std::string reason);

 private:
  Ref<SceneObject> _cover;
  Ref<Text> _reason;
  FIELDS(_cover, _reason)
};

}  // namespace ui
