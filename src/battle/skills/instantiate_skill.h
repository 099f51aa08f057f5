#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"

class TankController;

// Copies the skill's templates below `parent`, the tank's object or its drone's, and sets them up.
void InstantiateSkill(const Def<SkillData>& skillData, TankController& tank, SceneObject& parent);
