#pragma once

#include "engine/canvas/graphics/graphic.h"
#include "engine/canvas/graphics/sprite.h"
#include "match/minimap/map_projection.h"

// A round cut of a map's picture. Beyond the map, the picture's edge runs on.
class MapDisc final : public Graphic {
 public:
  // The picture has a unit for each of the projection's.
  void SetPicture(std::shared_ptr<Sprite> picture);
  void Show(const MapProjection& view);

 private:
  void BuildMesh(const Rect& area, CanvasMesh& mesh) override;

  std::shared_ptr<Sprite> _picture;
  MapProjection _view;
};
