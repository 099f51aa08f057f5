#pragma once

#include "battle/fwd.h"
#include "match/hud/hud_panel.h"

class IntegralHud;

// The player's side of a points war: his counter, and the booster while he carries it.
class IntegralPanel final : public HudPanel {
 public:
  // Takes over what this tank has by now.
  void Begin(const TankController& tank);
  IntegralHud& Counter() const;
  // It goes on counting while it is out of sight.
  void ShowCounter(bool show);
  void ShowBooster(bool carried);

 private:
  Ref<IntegralHud> _integralHud;
  Ref<SceneObject> _integralIconItem;
  Ref<Text> _integralDescriptionText;
  FIELDS(_integralHud, _integralIconItem, _integralDescriptionText)
};
