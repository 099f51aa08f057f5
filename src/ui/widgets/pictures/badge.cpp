/*
 * Composes a badge on the processor from the alpha of up to three sprites, and shows it as one
 * rectangle. The setters of `Badge` only mark the texture as outdated. `Picture` then makes a new
 * sprite when one is next asked for, and that sprite carries copies of the look and its sources.
 * `Draw` does the real work from them, reading each sprite through a `Layer` at every pixel.
 */
#include "ui/widgets/pictures/badge.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/graphics/drawn_sprite.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(UI::Badge);

namespace UI {
namespace {

// A sprite as a stencil: only its alpha counts.
class Layer {
 public:
  // Without a sprite it is `plain` everywhere.
  Layer(const DrawnSprite::Draw& sprite, float plain) : _plain(sprite ? 1 : plain) {
    const std::shared_ptr<Texture> texture = sprite ? sprite() : nullptr;
    if (!texture) return;
    _size = {texture->Width(), texture->Height()};
    _alphas.reserve(_size.x * _size.y);
    const int step = texture->BytesPerPixel();
    // Alpha is taken from the last byte of each pixel: with four bytes per pixel these are bytes
    // 3, 7, 11 and so on.
    for (size_t i = step - 1; i < texture->Bytes().size(); i += step)
      _alphas.push_back(texture->Bytes()[i]);
  }

  // Outside the unit square it is 0 even without a sprite. `Draw` relies on this to get an outline
  // around a plain square.
  float At(Vector2 uv) const {
    if (std::min(uv.x, uv.y) < 0 || std::max(uv.x, uv.y) > 1) return 0;
    if (_alphas.empty()) return _plain;
    // Pixel centres lie at halves. With a width of 4, a uv of 0.5 gives 1.5, an even mix of pixels
    // 1 and 2. The clamps let a pixel at the border mix only with itself.
    const Vector2 last(_size - 1), pixel = glm::clamp(uv * Vector2(_size) - 0.5f, Vector2(0), last);
    const glm::ivec2 low = pixel, high = glm::min(low + 1, _size - 1);
    const auto row = [&](int y) {
      const uint8_t* alphas = &_alphas[y * _size.x];
      return LerpUnclamped(float(alphas[low.x]), float(alphas[high.x]), pixel.x - low.x);
    };
    return LerpUnclamped(row(low.y), row(high.y), pixel.y - low.y) / 255;
  }

 private:
  float _plain;
  glm::ivec2 _size{0};
  std::vector<uint8_t> _alphas;
};

struct Sources {
  DrawnSprite::Draw shape, overlay, symbol;
};

// The outline is the whole shape in the outline's colour, with a smaller copy on top that covers
// all but the edge.
std::shared_ptr<Texture> Draw(const BadgeLook& look, const Sources& sources, int side) {
  const Layer shapes(sources.shape, 1), overlays(sources.overlay, 0), symbols(sources.symbol, 0);
  // The lower limit keeps the division below from reaching zero when the outline is very wide.
  const float inner = Clamp(1 - look.outlineWidth, 0.01f, 1);
  std::vector<Color32> pixels;
  pixels.reserve(side * side);
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) {
      // `inside` is the same point as seen by the smaller copy. With an outline of 0.127 the copy
      // has 0.873 of the size, so a uv of 0.05 becomes about -0.016, which is outside it and shows
      // the outline.
      const Vector2 uv = (Vector2(x, y) + 0.5f) / static_cast<float>(side),
                    inside = (uv - 0.5f) / inner + 0.5f;
      // Runs from nearly -1 to nearly 1 over the height, times the shading. The sign picks white
      // or black and the size says how much of it is mixed in.
      const float light = (uv.y * 2 - 1) * look.shading;
      const Color face = Lerp(Lerp(Lerp(look.shapeColor, look.overlayColor, overlays.At(inside)),
                                   look.symbolColor, symbols.At(inside)),
                              light > 0 ? Color::White() : Color::Black(), std::abs(light));
      // The smaller shape chooses between face and outline, and the full-size shape sets the
      // transparency. Soft edges of the sprite thus stay soft in both places.
      pixels.push_back(Lerp(look.outlineColor, face, shapes.At(inside)).WithAlpha(shapes.At(uv)));
    }
  }
  auto texture = std::make_shared<Texture>(side, side);
  texture->filter = Texture::Filter::Mipmaps;
  texture->Write({0, 0, side, side}, {&pixels[0].r, pixels.size() * sizeof(Color32)});
  return texture;
}

}  // namespace

std::shared_ptr<Sprite> BadgeLook::ToSprite(int side) const {
  const Sources sources{DrawnSprite::Source(shape.Get()), DrawnSprite::Source(overlay.Get()),
                        DrawnSprite::Source(symbol.Get())};
  // The function holds everything by value, because it may run after the badge has changed or is
  // gone.
  return std::make_shared<DrawnSprite>(
      Vector2(side), [look = *this, sources, side] { return Draw(look, sources, side); });
}

const std::shared_ptr<Sprite>& Badge::Picture() {
  // The flag starts as true, so there is a picture before the first return. It is cleared here,
  // and later calls share that picture until something changes.
  if (std::exchange(m_TextureDirty, false)) {
    const BadgeLook look{m_ShapeSprite,  m_OverlaySprite, m_SymbolSprite,
                         m_ShapeColor,   m_OverlayColor,  m_SymbolColor,
                         m_OutlineColor, m_OutlineWidth,  m_Shading};
    m_Picture = look.ToSprite(kSide);
  }
  return m_Picture;
}

void Badge::BuildMesh(const Rect& area, CanvasMesh& mesh) {
  constexpr float kOversize = 1.05f;
  if (!mesh.TakeTexture(Picture())) return;
  // Both corners are scaled from the origin of the coordinates: an area from -50 to 50 is drawn
  // from -52.5 to 52.5.
  mesh.AddRect(Rect::FromCorners(area.Min() * kOversize, area.Max() * kOversize), GetColor(),
               m_UVRect);
}

void Badge::ForceUpdate() {
  // Redraws even when no setter has noticed a change.
  m_TextureDirty = true;
  Invalidate();
}

void Badge::SetNativeSize() {
  // A uv rectangle of half the width and the full height gives 128 by 256.
  Rectangle().SetFixedSize(glm::round(m_UVRect.Size() * float(kSide)));
}

}  // namespace UI
