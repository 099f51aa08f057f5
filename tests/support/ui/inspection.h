// The check that sees a bad window. It reads the canvases and needs no display. `ui::Flaw` lists
// what it finds, and docs/windows.md tells how to use it.
#pragma once

#include <string>
#include <vector>

#include "engine/world/world.h"
#include "ui/intended.h"

namespace ui {

// In canvas units.
inline constexpr float kSmallestControl = 44;
// The ratio of the luminances of a text and of what lies behind it.
inline constexpr float kLeastContrast = 3;

struct Finding {
  Flaw flaw;
  std::string path;  // Of the object.
  std::string detail;

  std::string ToString() const;
};
inline void PrintTo(const Finding& finding, std::ostream* out) { *out << finding.ToString(); }

// Inspects the screen as it stands, and changes nothing. It passes over windows that are opening or
// closing. Other animations can cause findings that go away by themselves.
std::vector<Finding> Inspect(World& world);

// Inspects the screen in English and Russian at 16:9, 4:3 and 21:9, and then puts it back as it
// was. A flaw is reported once, with the first language and shape that show it. With a name and the
// variable BRAKMOR_PICTURES it also writes NAME.png, NAME.ru.4x3.png, and each view with a finding.
std::vector<Finding> InspectEveryView(World& world, std::string_view pictureName = {});

// How a test takes a picture of the game: waits for windows to finish opening or closing, calls
// `InspectEveryView`, and fails the test if anything is found.
void Picture(World& world, std::string_view name);

}  // namespace ui
