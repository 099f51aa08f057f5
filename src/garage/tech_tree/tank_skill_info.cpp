/*
 * Fills cards that show a skill's picture, title and description. `ShowSkillCells` makes copies
 * until there is one for each node, hides the surplus and calls `Setup` for the rest, which writes
 * the node's skill into the card.
 */
#include "garage/tech_tree/tank_skill_info.h"

#include "app/session.h"
#include "core/utils/scene_objects.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tech_tree/tech_tree_utils.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(TankTechTreePopupInfo);

void TankTechTreePopupInfo::Setup(const TechTreeNode& node) {
  const auto& tank = App::UserProfile().EquippedTank();
  if (_lock) {
    _lock->SetActive(!tank ||
                     TechTreeUtils::GetState(tank, node) != TechTreeUtils::NodeState::Done);
  }
  const Def<SkillData> skill = node.Skill();
  // A node without a skill leaves the former picture and texts in place.
  if (!skill) return;
  _thumbnail->SetSprite(skill->Thumbnail());
  introductionTitle->SetText(skill->Title());
  introductionDescribe->SetText(skill->Description());
}

void ShowSkillCells(std::vector<Ref<TankTechTreePopupInfo>>& cells,
                    const Ref<TankTechTreePopupInfo>& original, SceneObject& parent,
                    const std::vector<const TechTreeNode*>& nodes) {
  // Cells are added but not removed: two cells and five nodes make three new copies.
  while (cells.size() < nodes.size())
    cells.emplace_back(&Utils::InstantiateListItem(*original, parent));
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->SetActive(i < nodes.size());
    if (i < nodes.size()) cells[i]->Setup(*nodes[i]);
  }
}
