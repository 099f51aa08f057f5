#pragma once

#include <span>
#include <vector>

#include "engine/graphics/color32.h"
#include "engine/storage/resources.h"

namespace engine {

struct PixelRect {
  int x = 0, y = 0, width = 0, height = 0;
  bool operator==(const PixelRect&) const = default;
};

// A picture. Its pixels live in ordinary memory, so it needs no display; a display uploads what has
// changed. Row 0 is the bottom one: pixel (x, y) lies at uv (x / width, y / height).
class Texture : public Resource, public Tracked {
 public:
  // `Alpha` has one byte a pixel and draws as white: for glyphs and one-colour icons.
  enum class Format { Rgba, Alpha };
  enum class Filter { Smooth, Nearest, Mipmaps };
  enum class Wrap { Clamp, Repeat };

  static constexpr int kMaxSide = 8192;
  // A JSON file holds vector art (canvas/graphics/vector_art.h). `Decode` also reads JPEG.
  static constexpr std::array kExtensions{".png", ".json"};
  static Expected<std::shared_ptr<Texture>> Decode(std::string_view bytes,
                                                   std::string_view file = {});

  // Transparent throughout. A side outside 1 to `kMaxSide` raises a range error.
  Texture(int width, int height, Format format = Format::Rgba);
  // For a camera to draw into. It has no pixels here, only on the display.
  static std::shared_ptr<Texture> CreateRenderTarget(int width, int height);
  // Never null: for a missing picture it logs once and gives the stand-in.
  static std::shared_ptr<Texture> LoadOrStandIn(std::string_view path);

  Filter filter = Filter::Smooth;
  Wrap wrap = Wrap::Clamp;

  int Width() const { return _width; }
  int Height() const { return _height; }
  Vector2 Size() const { return Vector2(_width, _height); }
  Format GetFormat() const { return _format; }
  bool IsRenderTarget() const { return _bytes.empty(); }
  int BytesPerPixel() const { return _format == Format::Alpha ? 1 : 4; }
  std::span<const uint8_t> Bytes() const { return _bytes; }

  // These raise a range error for a place outside the picture.
  Color32 GetPixel(int x, int y) const;
  void SetPixel(int x, int y, Color32 color);
  // `bytes` are the region's rows in this texture's format, without gaps, from `region.y` upwards.
  void Write(PixelRect region, std::span<const uint8_t> bytes);
  void Fill(Color32 color);
  // Takes over the size and the pixels of a PNG or JPEG file. A failure changes nothing.
  Expected<> LoadImage(std::string_view bytes);
  void Discard() override { TakePixels(Texture(1, 1)); }

  std::string EncodePng() const;

  // Grows with every change.
  uint32_t Revision() const { return _revision; }
  // What has changed since the last call; for the display.
  PixelRect TakeDirtyRegion();

 private:
  void TakePixels(Texture&& source);
  void CheckInside(PixelRect region) const;
  void MarkDirty(PixelRect region);
  size_t OffsetOf(int x, int y) const {
    return (static_cast<size_t>(y) * _width + x) * BytesPerPixel();
  }

  int _width, _height;
  Format _format;
  std::vector<uint8_t> _bytes;
  PixelRect _dirty;
  uint32_t _revision = 0;
};

}  // namespace engine
