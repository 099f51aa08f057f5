#pragma once

#include "battle/powerups/skill_controller_base.h"
#include "engine/base/pending.h"

// What a smoke shell does to the tank that it hits.
class BlindnessDebuffController : public SkillControllerBase {
 public:
  static constexpr UniqueId kSkillId = "86c800d9-a68c-cfb4-c94e-1e53ccc571cc"_id;

  void RespawnDisEffect() { Pending("the blindness debuff"); }
};
