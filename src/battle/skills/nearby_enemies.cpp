/*
 * Collects the tanks that pass the test in `Find` into `_found` and gives out a view of that list.
 * `Exposed` runs `Find` itself and then thins out the same list, so either call overwrites what an
 * earlier result points to.
 */
#include "battle/skills/nearby_enemies.h"

#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"

std::span<TankController* const> NearbyEnemies::Find(const TankController& of, Vector3 centre,
                                                     float radius) {
  _found.clear();
  _found.reserve(Session().MaxCount());
  // An entry without a tank is skipped. A tank at exactly `radius` is still found.
  const auto consider = [&](const Ref<TankController>& tank) {
    if (tank && tank->IsAlive() && !of.IsAllyOf(*tank) &&
        glm::distance(tank->Position(), centre) <= radius)
      _found.push_back(tank.Get());
  };
  if (of.IsClient()) {
    std::ranges::for_each(Session().SpawnedOnClient(), consider);
  } else {
    for (const auto& client : Session().ValidClients()) consider(client->TankController);
  }
  return _found;
}

std::span<TankController* const> NearbyEnemies::Exposed(const TankController& of, Vector3 centre,
                                                        float radius,
                                                        const TankController* spared) {
  Find(of, centre, radius);
  // Keeps the order of the rest. A null `spared` matches nothing, as `Find` adds no null pointers.
  std::erase_if(_found,
                [&](const TankController* tank) { return tank->InCloak || tank == spared; });
  return _found;
}
