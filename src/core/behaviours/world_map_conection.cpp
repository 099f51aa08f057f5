/*
 * Lights one random dark dot whenever the interval has passed, then lets each lit dot's alpha
 * follow the curve until its end. `OnFrame` drives both steps over the shared list of points.
 */
#include "core/behaviours/world_map_conection.h"

#include "engine/math/random.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(WorldMapConection);

void WorldMapConection::OnStart() {
  _points.clear();
  for (const Ref<Image>& image : _images) _points.push_back({image});
}

void WorldMapConection::OnFrame() {
  // Points whose image is gone are dropped first, since `LightOne` and `Fade` use the image
  // unchecked.
  std::erase_if(_points, [](const WorldMapPoint& point) { return !point.image; });
  _globalTimer += Time::DeltaTime();
  if (_globalTimer > startInterval) {
    _globalTimer = 0;
    LightOne();
  }
  for (WorldMapPoint& point : _points) {
    if (point.state) Fade(point);
  }
}

void WorldMapConection::LightOne() {
  std::vector<WorldMapPoint*> dark;
  for (WorldMapPoint& point : _points) {
    if (!point.state) dark.push_back(&point);
  }
  if (dark.empty()) return;
  WorldMapPoint& point = *dark[Random::Shared().Range(0, static_cast<int>(dark.size()))];
  point.image->SetEnabled(true);
  point.state = true;
}

void WorldMapConection::Fade(WorldMapPoint& point) {
  // The step varies by up to a tenth: 0.02 seconds count as 0.018 to 0.022.
  point.timer += Time::DeltaTime() * (1 + Random::Shared().Range(-0.1f, 0.1f));
  point.image->SetColor(Color::White().WithAlpha(_animationCurve.Evaluate(point.timer)));
  if (point.timer <= _animationCurve.LastTime()) return;
  point.image->SetEnabled(false);
  // Clears timer and state, so `LightOne` may pick the dot again.
  point = {point.image};
}
