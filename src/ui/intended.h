#pragma once

#include <vector>

#include "engine/world/component.h"
#include "ui/fwd.h"

namespace ui {

// What the tests' inspection finds wrong on a screen; see docs/windows.md.
enum class Flaw {
  StandIn,       // A picture or caption that the builder made from a field's name.
  MissingText,   // A key without a text in the language that is shown.
  Overflow,      // A text leaves its box or its panel.
  CutOff,        // A text loses letters or lines, or a word is split.
  SmallText,     // Too small to read.
  FaintText,     // Too close to the colour behind it.
  Overlap,       // Two controls, or two texts, lie on each other.
  SmallControl,  // Too small for a finger.
  OffScreen,     // A control or a text reaches over the screen's edge.
  Covered,       // Something other than a dialog or a mask takes a control's taps.
  Filled,        // The frame or the light around something hides it.
};

// Says that these flaws are by design, on this object and below it: a drawer covers other controls,
// and the names over tanks cross the screen's edge. A layout writes `"intended": ["covered"]`.
class Intended final : public Component {
 public:
  std::vector<Flaw> flaws;
  FIELDS(flaws)
};

}  // namespace ui
