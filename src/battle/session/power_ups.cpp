// The functions through which tanks, bots and skills start the scene's cards and drones.
#include "battle/battle_host.h"
#include "battle/drones/drone_controller.h"
#include "battle/hud.h"
#include "battle/powerups/in_game_power_up_card_controller.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"

namespace {

// A power-up may come without a controller, and callers then get null instead of a scene object.
SceneObject* ObjectOf(const PowerUp& powerUp) {
  return powerUp.Controller ? &powerUp.Controller->Object() : nullptr;
}

}  // namespace

SceneObject* TankNetworkManager::UseOfflinePowerUp(const Def<PowerUpCardData>& card,
                                                   TankController& tank, Vector3 position) {
  return ObjectOf(InGamePowerUpCardController::Current().InitOfflinePowerUp(card, tank, position));
}

// Accepting a null card lets the shield functions below pass a catalogue entry without checking
// that it exists.
SceneObject* TankNetworkManager::UsePowerUp(const Def<PowerUpCardData>& card, TankController& tank,
                                            Vector3 position) {
  if (!card) return nullptr;
  return ObjectOf(InGamePowerUpCardController::Current().InitPowerUp(card, tank, position));
}

// Uses the card at the place where the tank stands now.
SceneObject* TankNetworkManager::UsePowerUp(const Def<PowerUpCardData>& card,
                                            TankController& tank) {
  return UsePowerUp(card, tank, tank.Position());
}

// Offline, neither this shield nor the one for a revenge is started.
void TankNetworkManager::ActivateRespawnShield(TankController& tank) {
  if (!_offlineMode) UsePowerUp(Catalogue::Current().respawnShieldData, tank, Vector3(0));
}

void TankNetworkManager::ActivateRevengeShield(TankController& tank) {
  if (!_offlineMode) UsePowerUp(Catalogue::Current().revengeShieldData, tank, Vector3(0));
}

// Offline no drone is started, and the tank's reference to an earlier one is cleared.
void TankNetworkManager::ActivateDrone(TankController& tank, const Def<DronePowerUpData>& drone) {
  if (_offlineMode)
    tank.DroneController = nullptr;
  else
    SpwanActivateDrone(tank, drone);
}

void TankNetworkManager::SpwanActivateDrone(TankController& tank,
                                            const Def<DronePowerUpData>& drone) {
  DroneController::InitDronePowerUp(drone, tank);
}

void TankNetworkManager::ActivatePowerUpCardEnergyIcon(int16_t casterId, UniqueId cardId,
                                                       SceneObject& controller) {
  Hud().PowerUpCardEnergyBar(casterId, cardId, &controller);
}

// In team modes, the caster is friendly if he is in the local player's team. Without teams
// everyone else is an opponent, so only the player's own tank counts as friendly.
void TankNetworkManager::CreatePowerUpIcon(const PowerUpCardData& card,
                                           const TankController& caster, SceneObject& target) {
  const bool friendly = IsTeams() ? caster.Team() == _localPlayerTeam : caster.IsOwnTank();
  Hud().CreatePowerUpIcon(target, card.MinimapIcon(), friendly);
}

// False means that the item doesn't come from a bounty war stock, because this is another mode or
// the player has no entry. True means only that the spending was passed on; its outcome isn't
// examined here.
bool TankNetworkManager::SpendBountyWarStock(UniqueId itemId) {
  if (!IsBountyWarMode() || !BountyWarChampionshipEntry) return false;
  BattleHost::Current().SpendBountyWarStock(*BountyWarChampionshipEntry, itemId);
  return true;
}
