/*
 * Opens a font, shapes runs of text and draws single glyphs. HarfBuzz and FreeType both read the
 * one blob that the Typeface owns, and FreeType starts only when Draw first needs outlines. Shape
 * answers in ems, Draw in pixels. Draw changes the state of its FreeType face, so calls to it on
 * one Typeface must not overlap.
 */
#include "engine/canvas/text/typeface.h"

#include <freetype/freetype.h>
#include <freetype/ftoutln.h>
#include <hb.h>

#include "engine/base/scope_exit.h"

namespace engine {
namespace {

constexpr int kSubpixels = 64;  // FreeType's unit.

GlyphPicture Box(float pixelsPerEm) {
  const glm::ivec2 size = glm::max(Vector2(0.4f, 0.7f) * pixelsPerEm, 1.f);
  return {size, {0, 0}, std::vector<uint8_t>(size.x * size.y, 128)};
}

GlyphPicture PictureOf(const FT_GlyphSlotRec& slot) {
  const FT_Bitmap& bitmap = slot.bitmap;
  const int width = bitmap.width, height = bitmap.rows;
  GlyphPicture picture{{width, height}, {slot.bitmap_left, slot.bitmap_top - height}};
  // FreeType stores the top row first here, so the rows are copied backwards. A row may be padded
  // up to the pitch, hence only the bytes of its width are taken.
  for (int row = height - 1; row >= 0 && width > 0; --row) {
    const uint8_t* start = bitmap.buffer + row * bitmap.pitch;
    picture.coverage.insert(picture.coverage.end(), start, start + width);
  }
  return picture;
}

}  // namespace

std::shared_ptr<Typeface> Typeface::Open(const char* path, int index) {
  return Adopt(hb_blob_create_from_file(path), index);
}

std::shared_ptr<Typeface> Typeface::FromBytes(std::string_view bytes) {
  return Adopt(
      hb_blob_create(bytes.data(), bytes.size(), HB_MEMORY_MODE_DUPLICATE, nullptr, nullptr), 0);
}

std::shared_ptr<Typeface> Typeface::StandIn() {
  // Goes around Adopt, which would answer null here because the empty blob has no glyphs.
  return std::make_shared<Typeface>(hb_blob_get_empty(), 0);
}

std::shared_ptr<Typeface> Typeface::Adopt(hb_blob_t* blob, int index) {
  auto typeface = std::make_shared<Typeface>(blob, index);
  // HarfBuzz gives an empty blob for a file it cannot read, and a face without glyphs for bytes
  // that are no font, so the count catches both.
  return hb_face_get_glyph_count(hb_font_get_face(typeface->_font)) > 0 ? typeface : nullptr;
}

Typeface::Typeface(hb_blob_t* adopted, int index) : _blob(adopted), _index(index) {
  hb_face_t* face = hb_face_create(_blob, index);
  _font = hb_font_create(face);
  _emsPerUnit = 1.f / hb_face_get_upem(face);
  hb_face_destroy(face);
}

Typeface::~Typeface() {
  // This also frees the face, and must come before the blob is released, whose bytes FreeType
  // reads in place.
  if (_library) FT_Done_FreeType(_library);
  hb_font_destroy(_font);
  hb_blob_destroy(_blob);
}

bool Typeface::Has(char32_t character) const {
  hb_codepoint_t glyph;
  return hb_font_get_nominal_glyph(_font, character, &glyph);
}

bool Typeface::IsBold() const { return hb_style_get_value(_font, HB_STYLE_TAG_WEIGHT) >= 600; }

std::vector<ShapedGlyph> Typeface::Shape(std::u32string_view text, size_t start, size_t length,
                                         bool rightToLeft) const {
  // Without "fi" and the like, effects and carets find one glyph for each Latin letter.
  constexpr hb_feature_t kNoLigatures{HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START,
                                      HB_FEATURE_GLOBAL_END};

  hb_buffer_t* buffer = hb_buffer_create();
  const ScopeExit release([buffer] { hb_buffer_destroy(buffer); });
  // The whole text goes in, so that letters at the ends of the run can join with their neighbours,
  // and clusters count from the start of the text, not of the run.
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), text.size(), start,
                      length);
  hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(_font, buffer, &kNoLigatures, hb_buffer_get_script(buffer) == HB_SCRIPT_LATIN ? 1 : 0);
  // HarfBuzz returns such a run from left to right, while TextLayout breaks lines in reading order
  // and reorders them afterwards.
  if (rightToLeft) hb_buffer_reverse(buffer);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
  std::vector<ShapedGlyph> glyphs(count);
  for (unsigned i = 0; i < count; ++i) {
    glyphs[i] = {infos[i].codepoint, infos[i].cluster, places[i].x_advance * _emsPerUnit,
                 Vector2(places[i].x_offset, places[i].y_offset) * _emsPerUnit};
  }
  return glyphs;
}

FT_Face Typeface::Outlines() {
  if (_library || FT_Init_FreeType(&_library) != 0) return _outlines;
  unsigned size = 0;
  const auto* bytes = reinterpret_cast<const FT_Byte*>(hb_blob_get_data(_blob, &size));
  if (FT_New_Memory_Face(_library, bytes, size, _index, &_outlines) != 0) _outlines = nullptr;
  return _outlines;
}

GlyphPicture Typeface::Draw(uint32_t glyph, float pixelsPerEm, float shift, bool embolden) {
  const FT_Face face = Outlines();
  if (!face) return Box(pixelsPerEm);
  const int size = RoundToInt(pixelsPerEm * kSubpixels);
  // At 72 dots per inch a point is a pixel, so 20 pixels are passed as 1280. The face keeps its
  // size between calls, so it is set only when it changes.
  if (std::exchange(_drawingSize, pixelsPerEm) != pixelsPerEm)
    FT_Set_Char_Size(face, 0, size, 72, 72);
  // Light hinting moves outlines only up and down, so the shaped advances stay true.
  if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return {};
  // At 20 pixels this adds 53 units across, about 0.8 of a pixel, and 26 upwards. It needs the
  // outline, so it comes before rendering.
  if (embolden) FT_Outline_EmboldenXY(&face->glyph->outline, size / 24, size / 48);
  FT_Outline_Translate(&face->glyph->outline, RoundToInt(shift * kSubpixels), 0);
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};
  return PictureOf(*face->glyph);
}

}  // namespace engine
