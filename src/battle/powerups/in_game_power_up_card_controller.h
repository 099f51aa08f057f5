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

  // If the card's template holds no controller, the result has none either, and that is logged. A
  // position that a client has sent must go through `CheckCastPosition` first.
  ::PowerUp InitPowerUp(const Def<PowerUpCardData>& card, TankController& caster, Vector3 position);
  // The same for an offline match: without a cool-down, and not sent to anybody.
  ::PowerUp InitOfflinePowerUp(const Def<PowerUpCardData>& card, TankController& caster,
                               Vector3 position);
  // Called at the end of a battle. Removes all running cards, and numbers the next ones from the
  // start.
  void ClearAll();

  // Lets a client that has just been started copy every card. The card's id names its template.
  static void RegisterSpawnHandlers(NetworkManager& client);

 private:
  void Launch(::PowerUp& powerUp);

  int16_t _id = 0;
};
