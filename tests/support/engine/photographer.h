#pragma once

#include <gmock/gmock.h>

#include "engine/display/display.h"

namespace engine {

// Draws a test's world offscreen, only when asked. `Screen::SetSize` sets the size.
//   Photographer photographer{world};   // A member of the fixture, or a local.
//   EXPECT_THAT(photographer.Take().GetPixel(10, 10), LooksLike(0xFF0000));
//   photographer.Save("store");
class Photographer {
 public:
  explicit Photographer(World& world) : _world(world) {}

  // The world as it stands; step a frame first for what layouts and animations have to do.
  Texture Take();
  // Writes NAME.png into the folder that the variable BRAKMOR_PICTURES names. Without it, it does
  // nothing, so the call can stay in a test: `BRAKMOR_PICTURES=/tmp/pictures ./test game 'Store*'`.
  void Save(std::string_view name);

 private:
  World& _world;
  std::unique_ptr<Display> _display;
};

// Matches a pixel whose red, green and blue are each near those of 0xRRGGBB.
testing::Matcher<Color32> LooksLike(uint32_t rgb, int tolerance = 3);
void PrintTo(Color32 color, std::ostream* out);

}  // namespace engine
