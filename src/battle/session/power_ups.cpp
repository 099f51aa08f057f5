// The way of tanks, bots and skills to the scene's cards and drones.
#include "battle/battle_host.h"
#include "battle/hud.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/base/pending.h"

SceneObject* TankNetworkManager::UseOfflinePowerUp(const Def<PowerUpCardData>& card,
                                                   TankController& tank, Vector3 position) {
  Pending("the power-up cards");
  return nullptr;
}

SceneObject* TankNetworkManager::UsePowerUp(const Def<PowerUpCardData>& card, TankController& tank,
                                            Vector3 position) {
  Pending("the power-up cards");
  return nullptr;
}

SceneObject* TankNetworkManager::UsePowerUp(const Def<PowerUpCardData>& card,
                                            TankController& tank) {
  return UsePowerUp(card, tank, tank.Position());
}

void TankNetworkManager::ActivateRespawnShield(TankController& tank) {
  if (!_offlineMode) UsePowerUp(Catalogue::Current().respawnShieldData, tank, Vector3(0));
}

void TankNetworkManager::ActivateRevengeShield(TankController& tank) {
  if (!_offlineMode) UsePowerUp(Catalogue::Current().revengeShieldData, tank, Vector3(0));
}

void TankNetworkManager::ActivateDrone(TankController& tank, const Def<DronePowerUpData>& drone) {
  if (_offlineMode)
    tank.DroneController = nullptr;
  else
    SpwanActivateDrone(tank, drone);
}

void TankNetworkManager::SpwanActivateDrone(TankController& tank,
                                            const Def<DronePowerUpData>& drone) {
  Pending("the battle drones");
}

void TankNetworkManager::ActivatePowerUpCardEnergyIcon(int16_t casterId, UniqueId cardId,
                                                       SceneObject& controller) {
  Hud().PowerUpCardEnergyBar(casterId, cardId, &controller);
}

bool TankNetworkManager::SpendBountyWarStock(UniqueId itemId) {
  if (!IsBountyWarMode() || !BountyWarChampionshipEntry) return false;
  BattleHost::Current().SpendBountyWarStock(*BountyWarChampionshipEntry, itemId);
  return true;
}
