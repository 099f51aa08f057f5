/*
 * Builds the list of skills and draws its entries. GetAll supplies the catalogue's skills and one
 * blank definition, which Configure recognises by its empty id and shows as the choice of no
 * skill.
 */
#include "garage/skills/skill_list_window.h"

#include "app/session.h"
#include "data/catalogue.h"
#include "data/gear/skill_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(SkillListItem);
REGISTER_COMPONENT(SkillListWindow);

void SkillListItem::Configure(const Def<SkillData>& data) {
  const bool isSkill = !data->UniqueId().IsEmpty();
  const Def<SkillData> equipped = App::UserProfile().EquippedTechSkill();
  // The blank entry is never marked as selected, even when no skill is equipped.
  _selected = isSkill && equipped && equipped->UniqueId() == data->UniqueId();
  _skillDeselectText->SetActive(!isSkill);
  _skillImage->SetActive(isSkill);
  _skillName->SetActive(isSkill);
  _skillDescription->SetActive(isSkill);
  _skillLoreDescription->SetActive(isSkill);
  _skillSelected->SetActive(_selected);
  if (!isSkill) return;
  _skillImage->SetSprite(data->Thumbnail());
  _skillName->SetText(data->Title());
  _skillDescription->SetText(data->Description());
  _skillLoreDescription->SetText(data->LoreDescription());
}

// Listed once, by the skills' names.
const UniquelyIdentifiedList<Def<SkillData>>& SkillListWindow::GetAll() const {
  // The list is kept once built, so later changes to the catalogue don't reach this window.
  if (!_skills.empty()) return _skills;
  std::vector<Def<SkillData>> skills = Catalogue::Current().skills.Items();
  std::ranges::sort(skills, {}, [](const auto& skill) { return skill->AssetName(); });
  // Added after the sort, so that the blank entry stays last whatever its name.
  skills.push_back(MakeDefinition<SkillData>());
  _skills = std::move(skills);
  return _skills;
}
