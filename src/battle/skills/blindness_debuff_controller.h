#pragma once

#include "battle/skills/debuff_controller.h"

class SkillEffectController;

// What a smoke shell does to the tank that it hits: its player's screen is covered, and the others
// see it smoke. A server has none.
class BlindnessDebuffController final : public DebuffController {
 public:
  static constexpr UniqueId kSkillId = "86c800d9-a68c-cfb4-c94e-1e53ccc571cc"_id;

  // The smoke stays with the wreck. The tank goes on being blind until the time is up.
  void RespawnDisEffect();

 private:
  // How long the others see the mark over the tank after it can see again.
  static constexpr float kAfterglow = 1;

  void OnInflicted() override;
  void OnLifted() override;

  // The smoke that the blinded player sees; the smoke and the mark that the others see.
  Ref<SkillEffectController> _smokeEffect, _smokeEffectsmall, _blindEffect;
  // The ammunition that the HUD names as the cause.
  Def<AmmoData> _fromAmmo;
  FIELDS_AND(DebuffController, _blindEffect, _smokeEffect, _smokeEffectsmall, _fromAmmo)
};
