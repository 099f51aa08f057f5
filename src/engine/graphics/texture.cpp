/*
 * Keeps pictures as rows of bytes from the bottom up, and turns files into them and back. Vector
 * art, JPEG and PNG all enter through `Decode`, and `LoadImage` moves such a result into an
 * existing texture. Pixel writes pass through `CheckInside` and end in `MarkDirty`, which gathers
 * the changed area until `TakeDirtyRegion` hands it over. An empty byte buffer is what marks a
 * render target.
 */
#include "engine/graphics/texture.h"

#include <png.h>

#include <cstring>

#include "engine/base/scope_exit.h"
#include "engine/canvas/graphics/vector_art.h"
#include "engine/graphics/jpeg.h"

namespace engine {
namespace {

// Takes 64 bits so that the unsigned sizes in a PNG header cannot turn negative on the way in.
bool IsValidSize(int64_t width, int64_t height) {
  return std::min(width, height) >= 1 && std::max(width, height) <= Texture::kMaxSide;
}

std::shared_ptr<Texture> MakeStandIn() {
  constexpr int kSquares = 4;
  auto texture = std::make_shared<Texture>(kSquares, kSquares);
  texture->filter = Texture::Filter::Nearest;
  for (int y = 0; y < kSquares; ++y) {
    for (int x = 0; x < kSquares; ++x)
      texture->SetPixel(x, y, Color::Rgb((x + y) % 2 ? 0x8A6F9E : 0x4B4258));
  }
  return texture;
}

}  // namespace

Texture::Texture(int width, int height, Format format)
    : _width(width), _height(height), _format(format) {
  // Must come before the resize, where a negative side would become a huge byte count. The new
  // bytes are zero, hence transparent: 4 x 4 pixels in `Rgba` take 64 of them.
  if (!IsValidSize(width, height))
    throw RangeError(fmt::format("A texture cannot be {} x {}", width, height));
  _bytes.resize(OffsetOf(0, height));
}

std::shared_ptr<Texture> Texture::CreateRenderTarget(int width, int height) {
  auto target = std::make_shared<Texture>(width, height);
  // Assigning a new vector gives back the memory, which `clear()` would keep.
  target->_bytes = std::vector<uint8_t>();
  return target;
}

std::shared_ptr<Texture> Texture::LoadOrStandIn(std::string_view path) {
  auto& resources = Service<Resources>();
  if (auto texture = resources.Load<Texture>(path)) return texture;
  Log::Warning("The picture \"{}\" is missing", path);
  auto standIn = MakeStandIn();
  resources.Add(path, standIn);
  return standIn;
}

Expected<std::shared_ptr<Texture>> Texture::Decode(std::string_view bytes, std::string_view file) {
  // Vector art is known by its file name alone, the other formats by their content. `LoadImage`
  // passes no name and so never reads vector art.
  if (file.ends_with(".json")) {
    const Expected<VectorArt> art = VectorArt::Parse(bytes, file);
    if (!art) return std::unexpected(art.error());
    return art->Rasterize(2);
  }
  if (IsJpeg(bytes)) return DecodeJpeg(bytes);
  png_image image{.version = PNG_IMAGE_VERSION};
  // Frees libpng's state on each way out. The failures below copy `image.message` into their text
  // before this runs.
  const ScopeExit release([&] { png_image_free(&image); });
  if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) {
    return Failure("Not a PNG picture: {}", image.message);
  }
  // Checked before the texture is made, since its constructor would throw where callers expect a
  // failure as the result.
  if (!IsValidSize(image.width, image.height)) {
    return Failure("The picture is too large: {} x {}", image.width, image.height);
  }
  auto texture = std::make_shared<Texture>(image.width, image.height);
  texture->filter = Filter::Mipmaps;
  // Makes libpng convert grey and palette pictures too, so that each pixel fills the four bytes
  // set aside for it.
  image.format = PNG_FORMAT_RGBA;
  // A negative stride turns the rows bottom up.
  if (!png_image_finish_read(&image, nullptr, texture->_bytes.data(), -4 * texture->_width,
                             nullptr)) {
    return Failure("A damaged PNG picture: {}", image.message);
  }
  return texture;
}

std::string Texture::EncodePng() const {
  // Asking for the whole picture passes for any texture with pixels, and throws for a render
  // target.
  CheckInside({0, 0, _width, _height});
  png_image image{.version = PNG_IMAGE_VERSION,
                  .width = static_cast<png_uint_32>(_width),
                  .height = static_cast<png_uint_32>(_height),
                  .format = _format == Format::Alpha ? PNG_FORMAT_GRAY : PNG_FORMAT_RGBA};
  // This is an upper bound. Writing replaces `size` with the true length, to which the string is
  // then cut.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string png(size, '\0');
  if (!png_image_write_to_memory(&image, png.data(), &size, 0, _bytes.data(),
                                 -BytesPerPixel() * _width, nullptr)) {
    throw Error(fmt::format("Cannot encode a picture: {}", image.message));
  }
  png.resize(size);
  return png;
}

Color32 Texture::GetPixel(int x, int y) const {
  CheckInside({x, y, 1, 1});
  const uint8_t* pixel = &_bytes[OffsetOf(x, y)];
  if (_format == Format::Alpha) return {255, 255, 255, pixel[0]};
  return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

void Texture::SetPixel(int x, int y, Color32 color) {
  const uint8_t channels[] = {color.r, color.g, color.b, color.a};
  // Takes the last four channels or the last one. Alpha stands at the end, so an `Alpha` texture
  // stores just that.
  Write({x, y, 1, 1}, std::span(channels).last(BytesPerPixel()));
}

void Texture::Write(PixelRect region, std::span<const uint8_t> bytes) {
  // Comes first, so that neither side is negative when the sizes are multiplied.
  CheckInside(region);
  const size_t row = region.width * BytesPerPixel();
  if (bytes.size() != row * region.height) {
    throw RangeError(fmt::format("{} bytes do not fill {} x {} pixels", bytes.size(), region.width,
                                 region.height));
  }
  // An empty region may lie on the very edge, where there is no byte to point at, and it must not
  // stretch the dirty area.
  if (bytes.empty()) return;
  for (int y = 0; y < region.height; ++y)
    std::memcpy(&_bytes[OffsetOf(region.x, region.y + y)], &bytes[y * row], row);
  MarkDirty(region);
}

void Texture::Fill(Color32 color) {
  const uint8_t channels[] = {color.r, color.g, color.b, color.a};
  for (size_t i = 0; i < _bytes.size(); ++i)
    _bytes[i] = _format == Format::Alpha ? color.a : channels[i % 4];
  MarkDirty({0, 0, _width, _height});
}

Expected<> Texture::LoadImage(std::string_view bytes) {
  // Decoded in full before anything here is touched. Only size, format and pixels are taken over;
  // `filter` and `wrap` stay as they were.
  const Expected<std::shared_ptr<Texture>> picture = Decode(bytes);
  if (!picture) return std::unexpected(picture.error());
  TakePixels(std::move(**picture));
  return {};
}

void Texture::TakePixels(Texture&& source) {
  _width = source._width;
  _height = source._height;
  _format = source._format;
  _bytes = std::move(source._bytes);
  // The old region may reach outside the new size, so it is dropped and not merged. The revision
  // goes on counting from this texture's own.
  _dirty = {};
  MarkDirty({0, 0, _width, _height});
}

PixelRect Texture::TakeDirtyRegion() { return std::exchange(_dirty, {}); }

void Texture::CheckInside(PixelRect region) const {
  if (IsRenderTarget())
    throw InvalidOperationError("A render target has no pixels to read or write");
  if (std::min({region.x, region.y, region.width, region.height}) < 0 ||
      region.width > _width - region.x || region.height > _height - region.y) {
    throw RangeError(fmt::format("{} x {} pixels at ({}, {}) leave a texture of {} x {}",
                                 region.width, region.height, region.x, region.y, _width, _height));
  }
}

void Texture::MarkDirty(PixelRect region) {
  ++_revision;
  // Without this, the empty region at (0, 0) would pull the corner of each first change there.
  // Otherwise the two merge into the box around both: (0, 0, 2, 2) and (5, 1, 1, 1) give (0, 0, 6,
  // 2).
  if (_dirty.width == 0) _dirty = region;
  const int x = std::min(_dirty.x, region.x), y = std::min(_dirty.y, region.y);
  _dirty = {x, y, std::max(_dirty.x + _dirty.width, region.x + region.width) - x,
            std::max(_dirty.y + _dirty.height, region.y + region.height) - y};
}

}  // namespace engine
