#include "match/respawn/tank_briefing.h"

#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(TankBriefing);

void TankBriefing::SetupTankAlone(const TankItem& tank) {
  const auto shown = UIAttributes::FromTankAttributes(tank.Mass(), tank.CurrentAttributes());
  _tankName->SetText(ToUpper(tank.Title()));
  _armor->SetText(std::to_string(shown.Armor));
  _attack->SetText(std::to_string(shown.Attack));
  _fireSpeed->SetText(fmt::format("{:.1f}", shown.FireSpeed));
  _movement->SetText(fmt::format("{:.0f}", shown.Movement));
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
    if (used == techCellList.size())
      techCellList.emplace_back(&Instantiate(*_techCell, __techCellParent.Get()));
    techCellList[used++]->SetSprite(node->Skill()->Thumbnail());
  }
  for (size_t i = 0; i < techCellList.size(); ++i) techCellList[i]->SetActive(i < used);
}
