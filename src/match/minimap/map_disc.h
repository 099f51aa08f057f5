#pragma once

#include "engine/canvas/graphics/graphic.h"
#include "engine/canvas/graphics/sprite.h"
#include "match/minimap/map_projection.h"

// A round part of a map's picture. Beyond the map's edge, the colours of the edge are repeated.
class MapDisc final : public Graphic {
 public:
  // One unit of the picture is one unit of the projection.
  void SetPicture(std::shared_ptr<Sprite> picture);
  void Show(const MapProjection& view);

 private:
  void BuildMesh(const Rect& area, CanvasMesh& mesh) override;

  std::shared_ptr<Sprite> _picture;
  MapProjection _view;
};
