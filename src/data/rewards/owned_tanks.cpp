/*
 * Takes owned tanks out of an annex and adds their base price to its soft currency in the same
 * pass.
 */
#include "data/rewards/owned_tanks.h"

#include "data/tanks/tank_data.h"

void Utils::PayForOwnedTanks(LocalAnnex& annex,
                             const std::function<bool(const Def<TankData>&)>& owns) {
  // The predicate also pays. std::erase_if applies it exactly once to each element, so no tank is
  // paid for twice; empty handles stay in the list.
  std::erase_if(annex.tanks, [&](const Def<TankData>& tank) {
    const bool owned = tank && owns(tank);
    if (owned) annex.softCurrency += tank->BaseStoreInfo().SoftCurrency().Value();
    return owned;
  });
}
