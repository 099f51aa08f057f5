#include "engine/graphics/jpeg.h"

#include <csetjmp>
#include <cstdio>
// The library's header needs `FILE` to be declared first.
#include <jpeglib.h>

namespace engine {
namespace {

// The library reports an error by a call that must not return, so each step sets a place to jump
// back to. No object with a destructor may be made within a step.
class JpegReader {
 public:
  JpegReader() {
    _jpeg.err = jpeg_std_error(&_errors);
    _jpeg.client_data = this;
    _errors.error_exit = &Fail;
    // A warning means damaged data, which the library would fill with grey.
    _errors.emit_message = [](j_common_ptr jpeg, int level) {
      if (level < 0) Fail(jpeg);
    };
  }
  JpegReader(const JpegReader&) = delete;
  ~JpegReader() { jpeg_destroy_decompress(&_jpeg); }

  bool ReadHeader(std::string_view bytes) {
    if (setjmp(_failure)) return false;
    jpeg_create_decompress(&_jpeg);
    jpeg_mem_src(&_jpeg, reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
    jpeg_read_header(&_jpeg, TRUE);
    return true;
  }

  // Writes the bottom row first.
  bool ReadPixels(uint8_t* pixels) {
    if (setjmp(_failure)) return false;
    _jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&_jpeg);
    while (_jpeg.output_scanline < _jpeg.output_height) {
      uint8_t* row = pixels + (Height() - 1 - _jpeg.output_scanline) * size_t{4} * Width();
      jpeg_read_scanlines(&_jpeg, &row, 1);
    }
    return true;
  }

  int Width() const { return static_cast<int>(_jpeg.image_width); }
  int Height() const { return static_cast<int>(_jpeg.image_height); }
  const char* Message() const { return _message; }

 private:
  [[noreturn]] static void Fail(j_common_ptr jpeg) {
    auto& self = *static_cast<JpegReader*>(jpeg->client_data);
    jpeg->err->format_message(jpeg, self._message);
    std::longjmp(self._failure, 1);
  }

  jpeg_decompress_struct _jpeg{};
  jpeg_error_mgr _errors{};
  std::jmp_buf _failure;
  char _message[JMSG_LENGTH_MAX] = "";
};

}  // namespace

Expected<std::shared_ptr<Texture>> DecodeJpeg(std::string_view bytes) {
  JpegReader reader;
  if (!reader.ReadHeader(bytes)) return Failure("Not a JPEG picture: {}", reader.Message());
  const int width = reader.Width(), height = reader.Height();
  if (std::max(width, height) > Texture::kMaxSide)
    return Failure("The picture is too large: {} x {}", width, height);

  std::vector<uint8_t> pixels(size_t{4} * width * height);
  if (!reader.ReadPixels(pixels.data()))
    return Failure("A damaged JPEG picture: {}", reader.Message());
  auto texture = std::make_shared<Texture>(width, height);
  texture->filter = Texture::Filter::Mipmaps;
  texture->Write({0, 0, width, height}, pixels);
  return texture;
}

}  // namespace engine
