/*
 * Takes pictures of a test's world through an offscreen display, and matches their pixels with
 * some tolerance. The first picture opens the display and later ones use it again, so a test
 * without pictures opens none.
 */
#include "support/engine/photographer.h"

#include <SDL_hints.h>

#include "engine/storage/files.h"

namespace engine {
namespace {

MATCHER_P2(IsNear, expected, tolerance, fmt::format("looks like #{}", expected.ToColor().ToHex())) {
  // The channel that is furthest off decides, and alpha is not compared. With a tolerance of 3,
  // FC0303 still matches FF0000, while FB0000 does not.
  return std::max({std::abs(arg.r - expected.r), std::abs(arg.g - expected.g),
                   std::abs(arg.b - expected.b)}) <= tolerance;
}

}  // namespace

Texture Photographer::Take() {
  if (!_display) {
    // Nobody pumps events here, so a signal that became one would not end the tests.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    auto opened = Display::Open(_world, {.offscreen = true, .smoothEdges = true});
    // Without a display there is no picture to return, so this throws instead of recording a
    // failure.
    if (!opened) throw Error(opened.error());
    _display = std::move(*opened);
    _display->drawsEveryFrame = false;
  }
  return _display->TakePicture();
}

void Photographer::Save(std::string_view name) {
  const char* folder = std::getenv("BRAKMOR_PICTURES");
  // Leaving before `Take` also spares the opening of a display.
  if (!folder) return;
  const Expected<> written = WriteFile(fmt::format("{}/{}.png", folder, name), Take().EncodePng());
  EXPECT_TRUE(written) << written.error();
}

testing::Matcher<Color32> LooksLike(uint32_t rgb, int tolerance) {
  return IsNear(Color32(Color::Rgb(rgb)), tolerance);
}

void PrintTo(Color32 color, std::ostream* out) { *out << '#' << color.ToColor().ToHex(); }

}  // namespace engine
