/*
 * Creates a skill's objects from its templates and hands every skill controller found in them the
 * tank and the definition. A missing template is logged and skipped, and the others are still
 * created.
 */
#include "battle/skills/instantiate_skill.h"

#include "battle/powerups/skill_controller_base.h"
#include "data/gear/skill_data.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"

void InstantiateSkill(const Def<SkillData>& skillData, TankController& tank, SceneObject& parent) {
  for (const Asset<ObjectTemplate>& asset : skillData->Templates()) {
    const auto stored = asset.Get();
    if (!stored) {
      Log::Warning("A template of {} is missing", skillData.ToString());
      continue;
    }
    SceneObject& copy = Instantiate(stored->Root(), parent.Position(), Quaternion(), &parent);
    // Inactive objects are searched as well, so that a skill on one of them is set up too.
    for (auto* skill : copy.GetComponentsInChildren<ISkillController>(Search::IncludeInactive))
      skill->SetUp(tank, skillData);
  }
}
