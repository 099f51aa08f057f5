/*
 * Moves projectiles along a straight line by the time since StartBullet, hides each one as it
 * lands, and shows the impact at the destination.
 */
#include "battle/drones/drone_bullet.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(DroneBulletBase);
REGISTER_COMPONENT(DroneBullet);
REGISTER_COMPONENT(SeriesBullet);

void DroneBulletBase::StartBullet(Vector3 start, Vector3 destination, float totalTime) {
  _start = start;
  _destination = destination;
  _totalTime = totalTime;
  _timer = 0;
  Object().SetPosition(start);
  Object().SetRotation(LookRotation(destination - start));
  SetActive(true);
}

bool DroneBulletBase::Fly(SceneObject& projectile, float seconds) const {
  // A total time of 0 counts as landed at once, so the division below is never by zero.
  const bool flying = seconds < _totalTime;
  if (flying) projectile.SetPosition(Lerp(_start, _destination, seconds / _totalTime));
  projectile.SetActive(flying);
  return flying;
}

void DroneBulletBase::ShowImpact() const {
  if (SceneObject* impact = _bulletEffect.PlayAt(_destination))
    impact->SetRotation(LookRotation(_start - _destination));
}

void DroneBullet::OnFrame() {
  if (!Fly(Object(), _timer += Time::DeltaTime())) ShowImpact();
}

void SeriesBullet::StartBullet(Vector3 start, Vector3 destination, float totalTime) {
  // Projectiles of an unfinished series would otherwise hang in the air until their turn comes.
  for (const Ref<SceneObject>& projectile : _bullets) projectile->SetActive(false);
  _landed = 0;
  DroneBulletBase::StartBullet(start, destination, totalTime);
}

void SeriesBullet::OnFrame() {
  _timer += Time::DeltaTime();
  for (size_t i = _landed; i < _bullets.size(); ++i) {
    // With 0.05 seconds between them, the third projectile starts at 0.1.
    const float seconds = _timer - _bulletIntervalTime * static_cast<float>(i);
    if (seconds < 0) break;
    // All fly equally long and so land in order, which makes _landed the index of the first that
    // has not landed.
    if (!Fly(*_bullets[i], seconds) && _landed++ == 0) ShowImpact();
  }
}
