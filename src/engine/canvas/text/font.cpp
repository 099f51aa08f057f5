/*
 * Wraps the bytes of a font file in a font that holds the parsed typeface, or returns a failure.
 */
#include "engine/canvas/text/font.h"

#include "engine/canvas/text/text_mesh.h"

namespace engine {

Expected<std::shared_ptr<Font>> Font::Decode(std::string_view bytes, std::string_view file) {
  auto font = std::make_shared<Font>();
  font->_typeface = Typeface::FromBytes(bytes);
  if (!font->_typeface) return Failure("it is no TrueType or OpenType font");
  return font;
}

}  // namespace engine
