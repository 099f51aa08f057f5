#include "battle/skills/blindness_debuff_controller.h"

#include "battle/skills/skill_effect_controller.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(BlindnessDebuffController);

void BlindnessDebuffController::OnInflicted() {
  const bool own = Tank()->IsOwnTank();
  if (own)
    Tank()->SetLocalPlayerBlind(_fromAmmo, Data()->cdTime().ColdTime());
  else if (_blindEffect)
    _blindEffect->Play();
  const auto& smoke = own ? _smokeEffect : _smokeEffectsmall;
  if (smoke && !smoke->Running()) smoke->Play();
}

void BlindnessDebuffController::OnLifted() {
  Tank()->UnSetLocalPlayerBlind();
  for (const auto& effect : {_smokeEffect, _smokeEffectsmall, _blindEffect}) {
    if (effect) effect->Stop();
  }
}
