/*
 * Turns the start, renewal and end of the debuff into what is seen: a covered screen on the
 * player's own tank, smoke and a mark on the others.
 */
#include "battle/skills/blindness_debuff_controller.h"

#include "battle/skills/skill_effect_controller.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(BlindnessDebuffController);

void BlindnessDebuffController::OnInflicted() {
  Log::Debug("监听播放次数==");
  const bool own = Tank()->IsOwnTank();
  const float seconds = Data()->cdTime().ColdTime();
  if (own) {
    Tank()->SetLocalPlayerBlind(_fromAmmo, seconds);
  } else {
    Log::Debug("父节点=={}", Tank()->Object().name);
    // The mark gets its whole length here, and `RespawnDisEffect` leaves it alone, so it can
    // outlast the blindness.
    if (_blindEffect) _blindEffect->PlayFor(seconds + kAfterglow);
  }
  const auto& smoke = own ? _smokeEffect : _smokeEffectsmall;
  // A renewal comes through here too, and must not restart smoke that is still running.
  if (smoke && !smoke->Running()) smoke->Play();
}

void BlindnessDebuffController::OnLifted() {
  Tank()->UnSetLocalPlayerBlind();
  RespawnDisEffect();
}

void BlindnessDebuffController::RespawnDisEffect() {
  for (const auto& smoke : {_smokeEffect, _smokeEffectsmall}) {
    if (smoke) smoke->Stop();
  }
}
