#pragma once

#include "engine/storage/resources.h"

namespace engine {

enum class FontStyle { Normal, Bold, Italic, BoldItalic };

class Typeface;

// A font file of our own. A text needs none: it then uses the system's sans-serif font. Either way,
// the characters that a font lacks come from other installed ones.
class Font : public Resource {
 public:
  static constexpr std::array kExtensions{".ttf", ".otf"};
  static Expected<std::shared_ptr<Font>> Decode(std::string_view bytes, std::string_view file);

  // The system's font.
  Font() = default;

  // Null for the system's font.
  Typeface* OwnTypeface() const { return _typeface.get(); }

 private:
  std::shared_ptr<Typeface> _typeface;
};

}  // namespace engine
