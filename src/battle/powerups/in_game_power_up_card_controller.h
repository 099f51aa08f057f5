#pragma once

#include "battle/powerups/power_up.h"
#include "engine/world/component.h"

namespace engine {
class NetworkManager;
}

// Turns a card into its running controller. It sits on the battle session's object.
class InGamePowerUpCardController final : public Component {
 public:
  static InGamePowerUpCardController& Current();

  // The record has no controller, and that is logged, when the card's template holds none. A
  // position that a client has sent goes through `CheckCastPosition` first.
  ::PowerUp InitPowerUp(const Def<PowerUpCardData>& card, TankController& caster, Vector3 position);
  // Without a cool-down, and without the network.
  ::PowerUp InitOfflinePowerUp(const Def<PowerUpCardData>& card, TankController& caster,
                               Vector3 position);
  // At the end of a battle: takes away what still runs, and starts the numbers again.
  void ClearAll();

  // Lets a client that has just been started copy every card. The card's id names its template.
  static void RegisterSpawnHandlers(NetworkManager& client);

 private:
  void Launch(::PowerUp& powerUp);

  int16_t _id = 0;
};
