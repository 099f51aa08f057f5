#pragma once

#include <optional>

#include "match/hud/hud_panel.h"

// Tells a beginner who looks through the scope how his stick will turn the hull: six arrows around
// the little tank for the ways to drive, and two for a turn on the spot.
class TurnArrows final : public HudPanel {
 public:
  enum Turn { Left = 6, Right = 7 };

  // The turn that the stick means while the gun points `muzzle` degrees away from the hull. The
  // components of `direction` are -1, 0 or 1 at full deflection.
  static std::optional<Turn> TurnFor(Vector2 direction, float muzzle, bool classic);

  void SetTankReturn(Vector2 direction, float muzzle);

 private:
  static constexpr int kWays = 6;

  void Defaults() override { _tankReturnIcon.resize(kWays + 2); }
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  Routine SetTankTipDir();
  int WayOf(float angle) const;

  Vector2 _tankDir{0};
  bool _rotation = false;

  std::vector<Ref<SceneObject>> _tankReturnIcon;
  float _returnAngle = 0;
  FIELDS(_tankReturnIcon, _returnAngle)
};
