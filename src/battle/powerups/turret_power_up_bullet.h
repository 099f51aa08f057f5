#pragma once

#include "battle/powerups/card_effect.h"
#include "engine/world/component.h"

// The tracer of a turret or a drone. Its object is switched on only while it flies.
class TurretPowerUpBullet final : public Component {
 public:
  void StartBullet(Vector3 start, Vector3 destination, float totalTime);

 private:
  void OnFrame() override;

  CardEffect _impact;

  Vector3 _start{0}, _destination{0};
  float _elapsed = 0, _totalTime = 0;
  FIELDS(_impact)
};
