// What is seen of a drone's shot. The server has dealt the damage by itself.
#pragma once

#include <vector>

#include "battle/powerups/card_effect.h"
#include "core/fwd.h"
#include "engine/world/component.h"

class DroneBulletBase : public Component {
 public:
  // A bullet that is still in the air starts again.
  virtual void StartBullet(Vector3 start, Vector3 destination, float totalTime);

 protected:
  // Puts a projectile where it is after so many seconds. False, and hidden, once it has landed.
  bool Fly(SceneObject& projectile, float seconds) const;
  void ShowImpact() const;

  float _timer = 0;

 private:
  CardEffect _bulletEffect;

  Vector3 _start{0}, _destination{0};
  float _totalTime = 0;
  FIELDS(_bulletEffect)
};

// A bullet whose own object is the projectile.
class DroneBullet : public DroneBulletBase {
  void OnFrame() override;
};

// Several projectiles, one after another; the first brings the impact.
class SeriesBullet final : public DroneBulletBase {
 public:
  void StartBullet(Vector3 start, Vector3 destination, float totalTime) override;

 private:
  void OnFrame() override;

  float _bulletIntervalTime = 0.05f;
  std::vector<Ref<SceneObject>> _bullets;

  size_t _landed = SIZE_MAX;
  FIELDS_AND(DroneBulletBase, _bulletIntervalTime, _bullets)
};
