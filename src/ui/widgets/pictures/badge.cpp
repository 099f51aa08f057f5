#include "ui/widgets/pictures/badge.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(UI::Badge);

namespace UI {
namespace {

// A sprite as a stencil: only its alpha counts.
class Layer {
 public:
  Layer(const Asset<Sprite>& asset, float whenMissing) : _plain(whenMissing) {
    if (const auto sprite = asset.Get()) {
      _texture = sprite->GetTexture();
      _plain = 1;
    }
  }

  float At(Vector2 uv) const {
    if (!Rect{0, 0, 1, 1}.Contains(uv)) return 0;
    if (!_texture) return _plain;
    const Vector2 last = _texture->Size() - 1.f,
                  pixel = glm::clamp(uv * _texture->Size() - 0.5f, Vector2(0), last);
    const glm::ivec2 low = pixel, high = glm::min(Vector2(low + 1), last);
    auto row = [&](int y) {
      return Lerp(_texture->GetPixel(low.x, y).a, _texture->GetPixel(high.x, y).a, pixel.x - low.x);
    };
    return Lerp(row(low.y), row(high.y), pixel.y - low.y) / 255;
  }

 private:
  std::shared_ptr<Texture> _texture;
  float _plain;
};

}  // namespace

// The outline is the shape itself, of which a smaller copy covers all but the rim.
std::shared_ptr<Texture> BadgeLook::Draw(int width, int height) const {
  const Layer shapes(shape, 1), overlays(overlay, 0), symbols(symbol, 0);
  const float inner = Clamp(1 - outlineWidth, 0.01f, 1);
  auto texture = std::make_shared<Texture>(width, height);
  texture->filter = Texture::Filter::Mipmaps;
  std::vector<Color32> pixels;
  pixels.reserve(width * height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const Vector2 uv = (Vector2(x, y) + 0.5f) / Vector2(width, height),
                    inside = (uv - 0.5f) / inner + 0.5f;
      const float light = (uv.y * 2 - 1) * shading;
      const Color face = Lerp(Lerp(Lerp(shapeColor, overlayColor, overlays.At(inside)), symbolColor,
                                   symbols.At(inside)),
                              light > 0 ? Color::White() : Color::Black(), std::abs(light));
      pixels.push_back(Lerp(outlineColor, face, shapes.At(inside)).WithAlpha(shapes.At(uv)));
    }
  }
  texture->Write({0, 0, width, height}, {&pixels[0].r, pixels.size() * sizeof(Color32)});
  return texture;
}

const std::shared_ptr<Texture>& Badge::mainTexture() {
  if (!m_RawBadge) {
    m_RawBadge = std::make_shared<Texture>(kWidth, kHeight);
    m_RawBadge->filter = Texture::Filter::Mipmaps;
  }
  if (std::exchange(m_TextureDirty, false)) GenerateBadgeTexture();
  return m_RawBadge;
}

void Badge::GenerateBadgeTexture() {
  const BadgeLook look{m_ShapeSprite, m_OverlaySprite, m_SymbolSprite, m_ShapeColor, m_OverlayColor,
                       m_SymbolColor, m_OutlineColor,  m_OutlineWidth, m_Shading};
  m_RawBadge->Write({0, 0, kWidth, kHeight}, look.Draw(kWidth, kHeight)->Bytes());
}

void Badge::BuildMesh(const Rect& area, CanvasMesh& mesh) {
  constexpr float kOversize = 1.05f;
  mesh.texture = mainTexture();
  mesh.AddRect(Rect::FromCorners(area.Min() * kOversize, area.Max() * kOversize), GetColor(),
               m_UVRect);
}

void Badge::ForceUpdate() {
  m_TextureDirty = true;
  Invalidate();
}

void Badge::SetNativeSize() {
  Rectangle().SetFixedSize(glm::round(Vector2(kWidth, kHeight) * m_UVRect.Size()));
}

}  // namespace UI
