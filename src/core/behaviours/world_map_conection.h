#pragma once

#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/canvas/graphics/image.h"

// Lets the dots of a world map light up by chance and fade.
class WorldMapConection final : public Component {
  struct WorldMapPoint {
    Ref<Image> image;
    float timer = 0;
    bool state = false;
  };

  void OnStart() override;
  void OnFrame() override;
  void LightOne();
  void Fade(WorldMapPoint& point);

  std::vector<Ref<Image>> _images;
  Curve _animationCurve{{0, 0}, {0.5f, 1}, {1.5f, 0}};
  float startInterval = 0.2f, _globalTimer = 0;
  std::vector<WorldMapPoint> _points;
  FIELDS(_images, _animationCurve, startInterval)
};
