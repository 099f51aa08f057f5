// What the player asks of the side with authority.
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/payments.h"
#include "data/gear/ammo_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_item.h"
#include "profile/local_profile.h"

using namespace TankNetworkEvents;

// Only a dead tank that may still respawn qualifies. The result says that the request was sent or,
// offline, that the tank was told directly. In a room the cost goes along, and a refusal brings it
// back through the handler of `ServerRespawnRefused`.
bool TankNetworkManager::SendServerInstantRespawn(int cost) {
  TankController* tank = LocalController();
  if (!tank || tank->DontRespawn() || tank->IsAlive()) return false;
  if (!_offlineMode)
    return SendToServer(ClientInstantRespawn,
                        NetworkRespwanCostMessage{User::LocalProfile::Current()->PublicId(), cost});
  tank->InstantRespawnTime();
  return true;
}

// In a room the visible change waits for the event that `OnChangeEquippedTank` handles. Offline
// that handler is called directly, but only while the tank is dead or inputs are stopped, so
// nobody swaps tanks in the middle of a fight.
void TankNetworkManager::SendServerChangeEquippedTank(int index) {
  User::LocalProfile& player = *User::LocalProfile::Current();
  TankController* tank = LocalController();
  if (tank && !_offlineMode) {
    SendToServer(ClientChangeEquippedTank,
                 NetworkChangeEquippedTankMessage{player.PublicId(), static_cast<int16_t>(index)});
  } else if (tank && (tank->IsDead() || _stopRegisteringInputs)) {
    OnChangeEquippedTank({tank->UserId(), static_cast<int16_t>(index)});
    // A dead tank isn't reset here, only one that was swapped while alive.
    if (tank->IsAlive()) tank->Reset();
  }
  // The profile takes the new index in every case, even if there is no tank or the swap was held
  // back.
  player.ChangeEquippedTankByIndex(index);
}

void TankNetworkManager::SendServerSubWeaponReload() {
  TankController* tank = LocalController();
  if (!tank) return;
  // The reload starts here without waiting for the room, which is told afterwards.
  if (tank->IsAlive()) tank->SubWeaponReload(0);
  SendToServer(ClientSubWeaponReload, TankNetwork::UserMessage{tank->UserId()});
}

// In a room nothing changes locally at this point. Offline the choice is applied at once, but a
// dead tank ignores it.
void TankNetworkManager::SendServerSubWeaponAmmoChange(const Def<AmmoData>& ammo) {
  TankController* tank = LocalController();
  if (!tank) return;
  if (!_offlineMode)
    SendToServer(ClientSubWeaponAmmoChange, NetworkUniqueIdMessage{IdOf(ammo)});
  else if (tank->IsAlive())
    tank->SelectSubWeaponAmmo(ammo, true);
}

// True means that the request is on its way, not that the pack is bought. The shells are delivered
// when `OnPackPurchased` gets a positive answer.
bool TankNetworkManager::SendServerPurchasePack(const PackItemData& pack) {
  const TankNetwork::PackPurchase request{User::LocalProfile::Current()->PublicId(),
                                          pack.UniqueId()};
  if (!LocalController() || !SendToServer(ClientPurchasePack, request)) return false;
  if (pack.Category() == PackCategory::Ammo) {
    const auto shells = TankNetwork::AmmoOf(pack);
    // A pack may hold several kinds of shells. The last one gives its id to the report, and a pack
    // without shells gives an empty text.
    Analytics::ChangeCurrencyAnalytics(Currency::Hard, pack.BaseStoreInfo().GetCost(Currency::Hard),
                                       "BattleBuyAmmo",
                                       shells.empty() ? "" : IdOf(shells.back().first).ToString());
    Analytics::BuyAnnmoLogEvent();
  }
  return true;
}

bool TankNetworkManager::SendServerRevenge() {
  const User::LocalProfile& player = *User::LocalProfile::Current();
  // The tank is checked first, so without one nothing is sent.
  return LocalController() && SendToServer(ClientRevenge, TankNetwork::RevengeRequest{
                                                              player.PublicId(), player.HasVip()});
}
