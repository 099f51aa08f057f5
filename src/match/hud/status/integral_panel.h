#pragma once

#include "battle/fwd.h"
#include "match/hud/hud_panel.h"

class IntegralHud;

// The player's side of a points war: his counter, and the booster while he carries it.
class IntegralPanel final : public HudPanel {
 public:
  // Starts with the points and the booster that this tank already has.
  void Begin(const TankController& tank);
  IntegralHud& Counter() const;
  // While it is hidden, the counter still counts.
  void ShowCounter(bool show);
  void ShowBooster(bool carried);

 private:
  Ref<IntegralHud> _integralHud;
  Ref<SceneObject> _integralIconItem;
  Ref<Text> _integralDescriptionText;
  FIELDS(_integralHud, _integralIconItem, _integralDescriptionText)
};
