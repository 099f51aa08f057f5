// What the player asks of the side with authority.
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/tanks/tank_item.h"
#include "profile/local_profile.h"

using namespace TankNetworkEvents;

bool TankNetworkManager::SendServerInstantRespawn(int cost) {
  TankController* tank = LocalController();
  if (!tank || tank->DontRespawn() || tank->IsAlive()) return false;
  // Online this only sends the request, and the result is that of the sending. Offline the tank is
  // acted on directly.
  if (!_offlineMode)
    return SendToServer(ClientInstantRespawn,
                        NetworkRespwanCostMessage{User::LocalProfile::Current()->PublicId(), cost});
  tank->InstantRespawnTime();
  return true;
}

void TankNetworkManager::SendServerChangeEquippedTank(int index) {
  User::LocalProfile& player = *User::LocalProfile::Current();
  TankController* tank = LocalController();
  // Online the tank is left as it is and only the request goes out. Offline a living tank stays
  // unchanged and only a dead one is switched.
  if (tank && !_offlineMode) {
    SendToServer(ClientChangeEquippedTank,
                 NetworkChangeEquippedTankMessage{player.PublicId(), static_cast<int16_t>(index)});
  } else if (tank && tank->IsDead()) {
    tank->ChangeEquippedTankByIndex(index);
  }
  // The profile takes the new index in either case, even without a tank.
  player.ChangeEquippedTankByIndex(index);
}

void TankNetworkManager::SendServerSubWeaponReload() {
  TankController* tank = LocalController();
  if (!tank) return;
  // A dead tank isn't reloaded here, but the message is sent all the same.
  if (tank->IsAlive()) tank->SubWeaponReload(0);
  SendToServer(ClientSubWeaponReload, TankNetwork::UserMessage{tank->UserId()});
}

void TankNetworkManager::SendServerSubWeaponAmmoChange(const Def<AmmoData>& ammo) {
  TankController* tank = LocalController();
  if (!tank) return;
  // Online the choice is sent even for a dead tank; offline it is then dropped.
  if (!_offlineMode)
    SendToServer(ClientSubWeaponAmmoChange, NetworkUniqueIdMessage{IdOf(ammo)});
  else if (tank->IsAlive())
    tank->SelectSubWeaponAmmo(ammo, true);
}
