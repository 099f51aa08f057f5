/*
 * Fills a popup with one row for each skill, reusing the rows that earlier calls left under the
 * container. Setup hides them all through GetAllSkillItem, then shows and fills as many as it
 * needs.
 */
#include "garage/skills/skill_details_popup.h"

#include "core/utils/scene_objects.h"
#include "data/gear/skill_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SkillItem);
REGISTER_COMPONENT(SkillDetailsPopup);

void SkillItem::Setup(const Def<SkillData>& skill) {
  _thumbnail->SetSprite(skill->Thumbnail());
  _titleText->SetText(skill->Title());
  _descriptionText->SetWrap(true);  // The HUD keeps its labels to one line.
  _descriptionText->SetText(skill->Description());
}

void SkillItem::Setup(const Def<SkillData>& skill, int unlockStar) {
  Setup(skill);
  // Replaces the plain title that the shorter Setup has just written.
  _titleText->SetText(
      fmt::format("{} ({})", skill->Title(), _unlockStarKey.GetLocalized(unlockStar)));
}

void SkillDetailsPopup::Wire(Wiring& w) {
  w.OwnClick([this] { Dismiss(); });
}

std::vector<SkillItem*> SkillDetailsPopup::GetAllSkillItem() const {
  std::vector<SkillItem*> rows =
      _container->GetComponentsInChildren<SkillItem>(Search::IncludeInactive);
  // The template may lie in the container too; it must stay out of the rows, or it would be filled
  // like one.
  std::erase(rows, _skillItem.Get());
  for (const SkillItem* row : rows) row->SetActive(false);
  return rows;
}

void SkillDetailsPopup::Setup(const std::vector<Def<SkillData>>& skills) {
  std::vector<SkillItem*> rows = GetAllSkillItem();
  for (size_t i = 0; i < skills.size(); ++i) {
    // Clones only when the rows run out: with 2 rows and 3 skills, the third skill adds one.
    if (i == rows.size()) rows.push_back(&Utils::InstantiateListItem(*_skillItem, *_container));
    rows[i]->SetActive(true);
    rows[i]->Setup(skills[i]);
  }
}
