#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/math/vectors.h"

struct hb_blob_t;
struct hb_font_t;
struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace engine {

// Lengths are in ems, so one shaping serves all sizes.
struct ShapedGlyph {
  uint32_t index = 0;
  uint32_t cluster = 0;  // The first of the characters that it stands for.
  float advance = 0;
  Vector2 offset{0};
};

struct GlyphPicture {
  glm::ivec2 size{0};
  glm::ivec2 corner{0};           // The lower left one, from the pen.
  std::vector<uint8_t> coverage;  // From the bottom row up.
};

// One face of a font file: HarfBuzz shapes with it, FreeType draws.
class Typeface : public std::enable_shared_from_this<Typeface> {
 public:
  // Both answer null for what is no font.
  static std::shared_ptr<Typeface> Open(const char* path, int index = 0);
  static std::shared_ptr<Typeface> FromBytes(std::string_view bytes);
  // Has no characters, and draws a box for each.
  static std::shared_ptr<Typeface> StandIn();

  Typeface(hb_blob_t* adopted, int index);
  Typeface(const Typeface&) = delete;
  ~Typeface();

  bool Has(char32_t character) const;
  bool IsBold() const;

  // Shapes one run of `text`, of one script and direction. The glyphs come in reading order.
  std::vector<ShapedGlyph> Shape(std::u32string_view text, size_t start, size_t length,
                                 bool rightToLeft) const;
  // `shift` is the share of a pixel by which the pen stands further right.
  GlyphPicture Draw(uint32_t glyph, float pixelsPerEm, float shift, bool embolden);

 private:
  static std::shared_ptr<Typeface> Adopt(hb_blob_t* blob, int index);
  FT_FaceRec_* Outlines();

  hb_blob_t* _blob;
  hb_font_t* _font;
  int _index;
  float _emsPerUnit;
  FT_LibraryRec_* _library = nullptr;
  FT_FaceRec_* _outlines = nullptr;
  float _drawingSize = 0;
};

}  // namespace engine
