#include "engine/canvas/graphics/raw_image.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(RawImage);

std::shared_ptr<Texture> RawImage::Shown() const {
  std::shared_ptr<Texture> texture = _texture.Get();
  return texture || !_texture ? texture : Texture::LoadOrStandIn(_texture.Path());
}

void RawImage::SetNativeSize() {
  // Half the width of a 200 x 100 texture gives 100 x 100.
  if (const auto texture = Shown())
    Rectangle().SetFixedSize(glm::round(texture->Size() * _uvRect.Size()));
}

void RawImage::BuildMesh(const Rect& area, CanvasMesh& mesh) {
  mesh.texture = Shown();
  mesh.AddRect(area, GetColor(), _uvRect);
}

}  // namespace engine
