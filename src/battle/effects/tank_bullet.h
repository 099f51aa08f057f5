#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The picture of one round of a sub-weapon in flight.
class TankBullet final : public Component {
 public:
  void StartBullet(Vector3 start, Vector3 dest, float totalTime);

 private:
  void OnFrame() override;

  // How long it lingers at its end, for its trail to fade.
  float _delayClose = 0.3f;
  Vector3 _start{0}, _destination{0};
  float _totalTime = 0, _timer = 0;
  bool _startPlaying = false;
  FIELDS(_delayClose)
};
