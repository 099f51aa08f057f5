#pragma once

#include "battle/fwd.h"
#include "match/hud/hud_panel.h"

class TurnArrows;

// The view through the scope: its dark rim, and a little tank that tells how the hull stands.
class ScopeView final : public HudPanel {
 public:
  void Setup(TankController& tank);
  void Show(bool active, bool withTankIcon);
  bool IsShown() const;
  void HideTankIcon() { _tankicon->SetActive(false); }

 private:
  void OnFrame() override;

  Ref<Image> _scopeMask, _bodyRoatation;
  Ref<SceneObject> _tankicon;
  Ref<TurnArrows> _tankArrowContent;
  Ref<TankController> _tank;
  FIELDS(_scopeMask, _bodyRoatation, _tankicon, _tankArrowContent)
};

// Flashes when the player is hit, and points to where the shot came from.
class HitMarker final : public HudPanel {
 public:
  // Positive for the left.
  void HitMe(float degrees);

 private:
  Ref<Animator> _hitEffect, _hitDirEffect;
  FIELDS(_hitEffect, _hitDirEffect)
};
