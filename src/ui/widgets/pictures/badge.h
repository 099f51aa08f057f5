#pragma once

#include "engine/canvas/graphics/graphic.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/graphics/texture.h"
#include "engine/math/rect.h"
#include "ui/widget.h"

namespace UI {

// What a clan's badge is made of: an outlined shape, an overlay inside it and a symbol on top, each
// in its colour.
struct BadgeLook {
  Asset<Sprite> shape, overlay, symbol;
  Color shapeColor, overlayColor, symbolColor, outlineColor = Color::Black();
  float outlineWidth = 0.127f;  // As a share of the shape.
  float shading = 0;            // How much lighter it is at the top, and darker at the foot.

  // Drawn when it is first needed.
  std::shared_ptr<Sprite> ToSprite(int side) const;
};

// Shows a badge, whose texture is drawn anew before it is next shown.
class Badge final : public ui::Wired<Graphic> {
 public:
  static constexpr int kSide = 256;

  const Asset<Sprite>& shapeSprite() const { return m_ShapeSprite; }
  const Asset<Sprite>& overlaySprite() const { return m_OverlaySprite; }
  const Asset<Sprite>& symbolSprite() const { return m_SymbolSprite; }
  Color shapeColor() const { return m_ShapeColor; }
  Color overlayColor() const { return m_OverlayColor; }
  Color symbolColor() const { return m_SymbolColor; }
  Color outlineColor() const { return m_OutlineColor; }
  float outlineWidth() const { return m_OutlineWidth; }
  Rect uvRect() const { return m_UVRect; }

  void SetShapeSprite(Asset<Sprite> sprite) {
    m_TextureDirty |= Change(m_ShapeSprite, std::move(sprite));
  }
  void SetOverlaySprite(Asset<Sprite> sprite) {
    m_TextureDirty |= Change(m_OverlaySprite, std::move(sprite));
  }
  void SetSymbolSprite(Asset<Sprite> sprite) {
    m_TextureDirty |= Change(m_SymbolSprite, std::move(sprite));
  }
  void SetShapeColor(Color color) { m_TextureDirty |= Change(m_ShapeColor, color); }
  void SetOverlayColor(Color color) { m_TextureDirty |= Change(m_OverlayColor, color); }
  void SetSymbolColor(Color color) { m_TextureDirty |= Change(m_SymbolColor, color); }
  void SetOutlineColor(Color color) { m_TextureDirty |= Change(m_OutlineColor, color); }
  // As a share of the shape.
  void SetOutlineWidth(float width) { m_TextureDirty |= Change(m_OutlineWidth, width); }
  void SetShading(float shading) { m_TextureDirty |= Change(m_Shading, shading); }
  void SetUvRect(Rect uv) { Change(m_UVRect, uv); }

  const std::shared_ptr<Texture>& mainTexture() { return Picture()->GetTexture(); }
  void ForceUpdate();
  void SetNativeSize();

 private:
  void BuildMesh(const Rect& area, CanvasMesh& mesh) override;
  const std::shared_ptr<Sprite>& Picture();

  Asset<Sprite> m_ShapeSprite, m_OverlaySprite, m_SymbolSprite;
  Color m_ShapeColor, m_OverlayColor, m_SymbolColor, m_OutlineColor = Color::Black();
  float m_OutlineWidth = 0.127f, m_Shading = 0;
  Rect m_UVRect{0, 0, 1, 1};
  std::shared_ptr<Sprite> m_Picture;
  bool m_TextureDirty = true;
  FIELDS_AND(Graphic, m_UVRect, m_ShapeSprite, m_OverlaySprite, m_SymbolSprite, m_ShapeColor,
             m_OverlayColor, m_SymbolColor, m_OutlineWidth, m_OutlineColor, m_Shading)
};

}  // namespace UI
