/*
 * Carries the object along a straight line, lets it rest near the end for _delayClose seconds, and
 * then switches it off so that it can be used again.
 */
#include "battle/effects/tank_bullet.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankBullet);

void TankBullet::StartBullet(Vector3 start, Vector3 dest, float totalTime) {
  _start = start;
  _destination = dest;
  _totalTime = totalTime;
  _timer = 0;
  _startPlaying = true;
  Object().SetPosition(start);
  SetActive(true);
}

void TankBullet::OnFrame() {
  if (!_startPlaying) return;
  // With a flight time of zero this is false at once, so nothing is divided by zero.
  if (_timer < _totalTime) {
    Object().SetPosition(Lerp(_start, _destination, _timer / _totalTime));
  } else if (_timer >= _totalTime + _delayClose) {
    _startPlaying = false;
    SetActive(false);
    Object().SetPosition(_start);
  }
  _timer += Time::DeltaTime();
}
