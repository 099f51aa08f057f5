#pragma once

#include "core/fwd.h"
#include "engine/storage/asset.h"
#include "engine/world/component.h"

namespace engine {
class Material;
class Sprite;
}  // namespace engine

// A map's constants, for the minimap, the conquest area, track marks and the results' background.
class MapInfo final : public Component {
 public:
  MapInfo() = default;
  MapInfo(Asset<Sprite> minimap, Asset<Sprite> blurred, Vector2 size)
      : _minimapImage(std::move(minimap)), _blurredImage(std::move(blurred)), _mapSize(size) {}

  const Asset<Sprite>& MinimapImage() const { return _minimapImage; }
  const Asset<Sprite>& BlurredImage() const { return _blurredImage; }
  Vector2 MapSize() const { return _mapSize; }
  const Asset<Material>& SkidMaterial() const { return _skidMarkMaterial; }
  // On the ground: x and z.
  Vector2 ConquestPosition() const { return _conquestPosition; }
  float ConquestRadius() const { return _conquestRadius; }
  void SetConquestArea(Vector2 position, float radius);

 private:
  Asset<Sprite> _minimapImage, _blurredImage;
  Vector2 _mapSize{0};
  Asset<Material> _skidMarkMaterial;
  Vector2 _conquestPosition{0};
  float _conquestRadius = 0;
  FIELDS(_minimapImage, _blurredImage, _mapSize, _skidMarkMaterial, _conquestPosition,
         _conquestRadius)
};
