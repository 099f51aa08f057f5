#pragma once

#include <cstdint>

#include "battle/current_implementation.h"
#include "core/definitions/def.h"
#include "core/types/game_team.h"
#include "data/fwd.h"

class TankController;
enum class MapItemType;
namespace TankNetwork {
class GameRulesInfo;
}

// All that a tank and its skills ask of the battle they are in. `TankNetworkManager` derives from
// it; the defaults are an offline battle without rules or other tanks.
class TankSession {
 public:
  virtual ~TankSession() = default;
  static TankSession& Current() { return CurrentImplementation<TankSession>::Get(); }

  virtual bool OfflineMode() const { return true; }
  // True before the match has begun, and after its end.
  virtual bool StopRegisteringInputs() const { return false; }
  virtual bool HasBots() const { return false; }
  virtual const TankNetwork::GameRulesInfo* GameRules() const { return nullptr; }
  // Searches the tanks that this client shows.
  virtual TankController* TankControllerFromId(int16_t id) const { return nullptr; }

  // Called on the server, and offline.
  virtual SceneObject* SelectSpawnPoint(GameTeam team, bool getFirstPoint) { return nullptr; }
  virtual void SendServerChangeEquippedTankFotBot(int16_t playerId, int index) {}
  virtual void ActivateRespawnShield(TankController& tank) {}
  virtual void ActivateDrone(TankController& tank, const Def<DronePowerUpData>& drone) {}
  // Returns how many points the item is worth.
  virtual int CollectedIntegralLoot(TankController& tank, MapItemType type) { return 0; }
  virtual void SkillActivation(TankController& who, TankController* target, UniqueId skillId,
                               int number, bool active) {}

  // These send a request of this device's player.
  virtual void SendServerSubWeaponReload() {}
  virtual void SendServerSubWeaponAmmoChange(const Def<AmmoData>& ammo) {}
  // False outside a bounty war: the shell or card is then taken from the inventory.
  virtual bool SpendBountyWarStock(UniqueId itemId) { return false; }
  // Returns the object of the card's controller; null if none was created.
  virtual SceneObject* UseOfflinePowerUp(const Def<PowerUpCardData>& card, TankController& tank,
                                         Vector3 position) {
    return nullptr;
  }
  virtual void ActivatePowerUpCardEnergyIcon(int16_t casterId, UniqueId cardId,
                                             SceneObject& controller) {}

  // Raised on a client with: the tank's player, the target (0 for none), the skill, its number, and
  // whether it is active.
  Event<int16_t, int16_t, UniqueId, int, bool> SkillActivationEvent;
};
