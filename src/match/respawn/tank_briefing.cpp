/*
 * Fills the panel about the chosen tank, with either its equipped skill or a row of icons for the
 * skills in its tech tree.
 */
#include "match/respawn/tank_briefing.h"

#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/attributes/attributes_info_window.h"

REGISTER_COMPONENT(TankBriefing);

void TankBriefing::SetupTankAlone(const TankItem& tank) {
  _tankName->SetText(ToUpper(tank.Title()));
  _attributes->SetupTankAlone(tank);
}

void TankBriefing::ShowSkill(const TankItem& tank) {
  const Def<SkillData> skill = tank.EquippedTechSkill();
  _skillGo->SetActive(static_cast<bool>(skill));
  _noSkillGo->SetActive(!skill);
  if (!skill) return ShowTreeSkills(tank);
  _techSkillImage->SetSprite(skill->Thumbnail());
  _techSkillLabel->SetText(skill->Title());
  _techSkillIntroduction->SetText(skill->Description());
}

void TankBriefing::ShowTreeSkills(const TankItem& tank) {
  size_t used = 0;
  for (const TechTreeNode* node : tank.TechTreeInfo().AllNodes()) {
    if (!node->Skill()) continue;
    // Cells are made only when the row is longer than ever before, and are reused for the next
    // tank.
    if (used == techCellList.size())
      techCellList.emplace_back(&Instantiate(*_techCell, __techCellParent.Get()));
    techCellList[used++]->SetSprite(node->Skill()->Thumbnail());
  }
  // After a tank with five skills, one with three leaves two cells over. They are hidden here, and
  // the first three are shown again.
  for (size_t i = 0; i < techCellList.size(); ++i) techCellList[i]->SetActive(i < used);
}
