/*
 * Keeps the driver's copies of meshes, textures and render targets. Each is made on first request,
 * and a mesh or texture is renewed when its revision differs from the one stored beside the copy.
 * Triangles are sent whole, while a texture may send just its changed rectangle. `Bind` puts the
 * picture on whichever texture unit is active, so callers choose the unit first.
 */
#include "engine/display/gpu_cache.h"

namespace engine {
namespace {

void Upload(Texture& texture, bool first) {
  const bool alpha = texture.GetFormat() == Texture::Format::Alpha;
  const GLenum format = alpha ? GL_RED : GL_RGBA;
  const PixelRect dirty = texture.TakeDirtyRegion();
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  // Rows in `Bytes()` are as long as the whole picture, even when a narrower rectangle is sent
  // from them.
  glPixelStorei(GL_UNPACK_ROW_LENGTH, texture.Width());
  // A change of every pixel may also be one of the size or the format.
  if (!first && dirty != PixelRect{0, 0, texture.Width(), texture.Height()}) {
    // In a picture 8 wide with 4 bytes per pixel, a rectangle at (2, 3) starts at byte (3 * 8 + 2)
    // * 4 = 104.
    const uint8_t* corner =
        &texture.Bytes()[(dirty.y * texture.Width() + dirty.x) * texture.BytesPerPixel()];
    return glTexSubImage2D(GL_TEXTURE_2D, 0, dirty.x, dirty.y, dirty.width, dirty.height, format,
                           GL_UNSIGNED_BYTE, corner);
  }
  glTexImage2D(GL_TEXTURE_2D, 0, alpha ? GL_R8 : GL_RGBA8, texture.Width(), texture.Height(), 0,
               format, GL_UNSIGNED_BYTE, texture.Bytes().data());
  // The one stored channel reads back as (1, 1, 1, red): white with that alpha. The other case
  // undoes this, since the format may change under the same image.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, alpha ? GL_ONE : GL_RED);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_G, alpha ? GL_ONE : GL_GREEN);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, alpha ? GL_ONE : GL_BLUE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, alpha ? GL_RED : GL_ALPHA);
}

// `larger` is a picture of this size. With an odd side, its last row or column counts for less.
std::vector<uint8_t> Halve(std::span<const uint8_t> larger, glm::ivec2 from, glm::ivec2 to,
                           int channels) {
  std::vector<uint8_t> smaller(to.x * to.y * channels);
  // A side of 1 has no neighbour, so it is averaged with itself, here and through the `min` below.
  const int right = from.x > 1 ? channels : 0;
  uint8_t* out = smaller.data();
  for (int y = 0; y < to.y; ++y) {
    // With 5 rows going to 2, rows 0 and 1 make the first and rows 2 and 3 the second.
    const int row = y * from.y / to.y, next = std::min(row + 1, from.y - 1);
    const uint8_t *low = &larger[row * from.x * channels],
                  *high = &larger[next * from.x * channels];
    for (int x = 0; x < to.x; ++x) {
      const int left = x * from.x / to.x * channels;
      // The 2 rounds to the nearest: 1, 1, 1 and 0 give 5 / 4 = 1.
      for (int i = left; i < left + channels; ++i)
        *out++ = (low[i] + low[i + right] + high[i] + high[i + right] + 2) / 4;
    }
  }
  return smaller;
}

// The driver could do this too, but one that draws in software takes ten times as long.
void UploadMipmaps(const Texture& texture) {
  const bool alpha = texture.GetFormat() == Texture::Format::Alpha;
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  // `Upload` leaves the full picture's width here, but the halved levels are packed tightly.
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
  std::vector<uint8_t> pixels;
  glm::ivec2 size(texture.Width(), texture.Height());
  // The chain must reach 1 x 1 to be complete: 8 x 2 gives 4 x 1, 2 x 1 and 1 x 1.
  for (int level = 1; size != glm::ivec2(1); ++level) {
    const glm::ivec2 half = glm::max(size / 2, 1);
    pixels = Halve(level == 1 ? texture.Bytes() : pixels, size, half, texture.BytesPerPixel());
    glTexImage2D(GL_TEXTURE_2D, level, alpha ? GL_R8 : GL_RGBA8, half.x, half.y, 0,
                 alpha ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    size = half;
  }
}

void SetSampling(const Texture& texture, Texture::Wrap wrapping) {
  const GLint filter = texture.filter == Texture::Filter::Nearest ? GL_NEAREST : GL_LINEAR;
  const GLint wrap = wrapping == Texture::Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  texture.filter == Texture::Filter::Mipmaps ? GL_LINEAR_MIPMAP_NEAREST : filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

}  // namespace

const gl::Triangles& GpuCache::TrianglesOf(const Mesh& mesh) {
  MeshCopy& copy = _meshes.Of(mesh);
  // A new copy has an empty revision, which equals no number, so it is uploaded too.
  if (std::exchange(copy.revision, mesh.Revision()) != mesh.Revision()) {
    copy.triangles.Upload(std::as_bytes(mesh.Vertices()), mesh.Indices());
    gl::Triangles::Describe(gl::kPosition, 3, sizeof(Vertex), offsetof(Vertex, position));
    gl::Triangles::Describe(gl::kNormal, 3, sizeof(Vertex), offsetof(Vertex, normal));
    gl::Triangles::Describe(gl::kUv, 2, sizeof(Vertex), offsetof(Vertex, uv));
    gl::Triangles::Describe(gl::kColor, 4, sizeof(Vertex), offsetof(Vertex, color));
  }
  return copy.triangles;
}

void GpuCache::Bind(Texture& texture, Texture::Wrap wrap) {
  if (texture.IsRenderTarget()) {
    // Making the surface here would take the drawing away from where it goes.
    const auto& surface = _targets.Of(texture);
    if (surface) return glBindTexture(GL_TEXTURE_2D, surface->Picture());
    return Bind(_blank, wrap);
  }
  TextureCopy& copy = _textures.Of(texture);
  glBindTexture(GL_TEXTURE_2D, copy.image);
  SetSampling(texture, wrap);  // Before the upload: it tells the driver to make room for mipmaps.
  if (copy.revision != texture.Revision()) {
    // Without an earlier revision there is no storage that a part could go into.
    Upload(texture, !copy.revision);
    copy.revision = texture.Revision();
    // New pixels make the smaller levels stale. They are remade once a mipmap filter asks, so
    // changing just the filter works too.
    copy.hasMipmaps = false;
  }
  if (texture.filter == Texture::Filter::Mipmaps && !std::exchange(copy.hasMipmaps, true))
    UploadMipmaps(texture);
}

// `Bind` never makes a target's surface; it comes into being here and is fitted to the target's
// size on each request.
const gl::Surface& GpuCache::SurfaceOf(const Texture& renderTarget) {
  auto& surface = _targets.Of(renderTarget);
  gl::Fit(surface, renderTarget.Width(), renderTarget.Height(), gl::Surface::Depth::With);
  return *surface;
}

// Until this runs, an entry outlives its owner unless a new object at the same address is asked
// for.
void GpuCache::DropOrphans() {
  _meshes.DropOrphans();
  _textures.DropOrphans();
  _targets.DropOrphans();
}

}  // namespace engine
