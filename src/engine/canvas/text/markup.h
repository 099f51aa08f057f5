#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/text/font.h"
#include "engine/math/color.h"

namespace engine {

struct CharacterStyle {
  bool bold = false, italic = false;
  int size = 0;  // 0 for that of the text.
  std::optional<Color> color;
};

// A text without its tags.
struct StyledText {
  std::u32string characters;
  std::vector<CharacterStyle> styles;  // One for each character.

  static StyledText Plain(std::string_view text, FontStyle style);
  // A tag that is never closed holds to the end; one that is unknown or closes nothing stays as
  // text.
  static StyledText FromMarkup(std::string_view text, FontStyle style);
};

}  // namespace engine
