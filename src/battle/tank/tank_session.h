#pragma once

#include <cstdint>

#include "battle/seat.h"
#include "core/definitions/def.h"
#include "core/types/game_team.h"
#include "data/fwd.h"

class TankController;
enum class MapItemType;
namespace TankNetwork {
class GameRulesInfo;
}

// All that a tank and its skills ask of the battle they are in. `TankNetworkManager` derives from
// it and takes its `Seat`; these defaults are an offline battle without rules or other tanks.
class TankSession {
 public:
  virtual ~TankSession() = default;
  static TankSession& Current() { return Seat<TankSession>::Current(); }

  virtual bool OfflineMode() const { return true; }
  // True before the match has begun, and after its end.
  virtual bool StopRegisteringInputs() const { return false; }
  virtual bool HasBots() const { return false; }
  virtual const TankNetwork::GameRulesInfo* GameRules() const { return nullptr; }
  // Among the tanks that this client shows.
  virtual TankController* TankControllerFromId(int16_t id) const { return nullptr; }

  // On the server, and offline.
  virtual SceneObject* SelectSpawnPoint(GameTeam team, bool getFirstPoint) { return nullptr; }
  virtual void SendServerChangeEquippedTankFotBot(int16_t playerId, int index) {}
  virtual void ActivateRespawnShield(TankController& tank) {}
  virtual void ActivateDrone(TankController& tank, const Def<DronePowerUpData>& drone) {}
  // Answers with the points that the item brings.
  virtual int CollectedIntegralLoot(TankController& tank, MapItemType type) { return 0; }
  virtual void SkillActivation(TankController& who, TankController* target, UniqueId skillId,
                               int number, bool active) {}

  // For the player of this device.
  virtual void SendServerSubWeaponReload() {}
  virtual void SendServerSubWeaponAmmoChange(const Def<AmmoData>& ammo) {}
  // False outside a bounty war, where the inventory pays.
  virtual bool SpendBountyWarStock(UniqueId itemId) { return false; }
  // Answers with the object of the card's controller, if one was made.
  virtual SceneObject* UseOfflinePowerUp(const Def<PowerUpCardData>& card, TankController& tank,
                                         Vector3 position) {
    return nullptr;
  }
  virtual void ActivatePowerUpCardEnergyIcon(int16_t casterId, UniqueId cardId,
                                             SceneObject& controller) {}

  // On a client: who, target (0 for none), skill, number, active.
  Event<int16_t, int16_t, UniqueId, int, bool> SkillActivationEvent;
};
