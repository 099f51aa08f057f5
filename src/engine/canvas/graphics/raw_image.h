#pragma once

#include "engine/canvas/graphics/graphic.h"

namespace engine {

// A texture as it is, such as the target of a camera or a downloaded picture.
class RawImage : public Graphic {
 public:
  const Asset<Texture>& GetTexture() const { return _texture; }
  void SetTexture(Asset<Texture> texture) { Change(_texture, std::move(texture)); }
  // The part of the texture that shows.
  Rect UvRect() const { return _uvRect; }
  void SetUvRect(Rect uv) { Change(_uvRect, uv); }

  // A unit for each pixel that shows; nothing without a texture.
  void SetNativeSize();

 protected:
  void BuildMesh(const Rect& area, CanvasMesh& mesh) override;

 private:
  std::shared_ptr<Texture> Shown() const;

  Asset<Texture> _texture;
  Rect _uvRect{0, 0, 1, 1};
  FIELDS_AND(Graphic, _texture, _uvRect)
};

}  // namespace engine
