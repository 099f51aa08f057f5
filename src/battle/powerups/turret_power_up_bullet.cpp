#include "battle/powerups/turret_power_up_bullet.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(TurretPowerUpBullet);

void TurretPowerUpBullet::StartBullet(Vector3 start, Vector3 destination, float totalTime) {
  _start = start;
  _destination = destination;
  _totalTime = totalTime;
  _elapsed = 0;
  Object().SetPosition(start);
  Object().LookAt(destination);
  SetActive(true);
}

void TurretPowerUpBullet::OnFrame() {
  _elapsed += Time::DeltaTime();
  if (_elapsed < _totalTime)
    return Object().SetPosition(Lerp(_start, _destination, _elapsed / _totalTime));
  SetActive(false);
  _impact.PlayAt(_destination);
}
