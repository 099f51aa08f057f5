#pragma once

#include "battle/effects/effects.h"
#include "battle/visual/load_template.h"
#include "battle/visual/tank_body.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/tanks/tank_item.h"
#include "engine/graphics/camera.h"
#include "support/battle/shipped_match_test.h"
#include "support/engine/photographer.h"

// Drawn tanks of the game's own, in a running offline match whose bots stand still.
class LooksTest : public ShippedMatchTest {
 public:
  // The player's tank stands on open ground, and looks along +z.
  void Begin(std::string_view play = "FreeForAllMillbrook");
  // It stands `ahead` of the player's, and nobody drives it.
  TankController& Opponent(Vector3 ahead, float yaw);
  // A model without a simulated tank.
  TankBody& Model(std::string_view name, Vector3 position = Vector3(0));
  void Fire(TankController& tank);
  void Look(Vector3 from, Vector3 at, float fieldOfView = 55);

  TankController& Own() { return *session.LocalController(); }
  static TankBody& BodyOf(const TankController& tank) {
    return dynamic_cast<TankBody&>(tank.TankVisual());
  }

  Camera& camera = Add<Camera>();
  Photographer photographer{world};
};
