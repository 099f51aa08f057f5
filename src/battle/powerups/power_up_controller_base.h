// A card in use is a network object: its controller. All controllers keep these rules:
//   1. The authority makes it at the cast position, and calls `Activate`, then `Setup`. Offline it
//      is never spawned, so "on the server" means `TankController::HasAuthority`.
//   2. Its key in the caster's modifiers is the number of its spawn: two uses never share one.
//   3. Its initial state is some fields of its own, then those of every update.
//   4. A client looks for the caster at every state that it reads, until it is found, and then
//      hands the controller to the card's button.
//   5. Whom it reaches follows `TankController::IsAllyOf`.
//   6. It ends by the destruction of its object on the authority.
#pragma once

#include "battle/powerups/power_up.h"
#include "engine/base/pending.h"
#include "engine/netplay/network_object.h"

class PowerUpControllerBase : public NetworkObject {
 public:
  virtual void Activate(const PowerUp& powerUp, int16_t id) { Pending("power-up cards"); }
  virtual void Setup(const PowerUp& powerUp) { _cardDataId = IdOf(powerUp.CardData); }
  int StateChannel() const override { return Channel::kUnreliable; }

  Event<> EventDestroyed;
  Event<UniqueId> EventControllerDestroyed;
  // Only a shield raises it, when it is hit: seconds lost, the shortest cool-down, the card.
  Event<float, float, UniqueId> EventPenalty;

 protected:
  void OnDestroyed() override {
    EventDestroyed.Raise();
    EventControllerDestroyed.Raise(_cardDataId);
  }

  UniqueId _cardDataId;
};
