#pragma once

#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/math/random.h"
#include "engine/storage/object_template.h"
#include "engine/world/component.h"

// One plane of the scenery. Its parent is switched on for each flight.
class Plane final : public Component {
 public:
  void Spawn(Random& random);
  bool Alive() const { return _alive; }

  Event<Plane&> EventFinished;

 private:
  void OnFrame() override;
  void FinishedAnimation();

  float _time = 0;
  bool _alive = false;

  float _xOffset = 0;  // How far to the side it may fly.
  Curve _clip;         // Its way forward, over seconds.
  FIELDS(_xOffset, _clip)
};

// Sends planes across the map, one after another.
class ScenarioPlanes final : public Component {
 public:
  void SpawnPlane();
  void ReturnedPlane(Plane& plane);
  int LivePlanes() const { return _livePlanes; }

 private:
  void OnStart() override;
  void OnFrame() override;

  std::vector<Ref<Plane>> _instatiatedTemplates;
  float _timer = 0, _spawnTime = 0;
  int _livePlanes = 0;
  Random _random;

  std::vector<Asset<ObjectTemplate>> _templates;
  Vector2 _timeRange{5, 10};  // The seconds between two of them.
  FIELDS(_templates, _timeRange)
};
