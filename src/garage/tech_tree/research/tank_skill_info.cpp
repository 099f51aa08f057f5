/*
 * Fills a list of cells with a tank's skills: ShowSkillCells creates cells until there is one for
 * each skill node, hides the surplus, and has Setup write the texts and the lock of those in use.
 */
#include "garage/tech_tree/research/tank_skill_info.h"

#include "core/utils/scene_objects.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/tank_info_popup.h"
#include "garage/tech_tree/tech_tree_utils.h"

REGISTER_COMPONENT(TankTechTreePopupInfo);

void TankTechTreePopupInfo::Setup(const std::shared_ptr<TankItem>& tank, const TechTreeNode& node) {
  using enum TechTreeUtils::NodeState;
  const TechTreeUtils::NodeState state = TechTreeUtils::GetState(tank, node);
  // The lock is optional in the cell's layout. It disappears only for a skill that is researched,
  // equipped or not; one that is ready to claim is still locked.
  if (_lock) _lock->SetActive(state != Done && state != Equipped);
  const Def<SkillData> skill = node.Skill();
  if (!skill) return;
  _thumbnail->SetSprite(skill->Thumbnail());
  introductionTitle->SetText(skill->Title());
  introductionDescribe->SetText(skill->Description());
}

void ShowSkillCells(std::vector<Ref<TankTechTreePopupInfo>>& cells,
                    const Ref<TankTechTreePopupInfo>& original, SceneObject& parent,
                    const std::shared_ptr<TankItem>& tank) {
  const std::vector<const TechTreeNode*> nodes = SkillNodesOf(*tank);
  while (cells.size() < nodes.size())
    cells.emplace_back(&Utils::InstantiateListItem(*original, parent));
  for (size_t i = 0; i < cells.size(); ++i) {
    // Surplus cells are hidden, not destroyed, so a later tank with more skills can use them
    // again.
    cells[i]->SetActive(i < nodes.size());
    if (i < nodes.size()) cells[i]->Setup(tank, *nodes[i]);
  }
}
