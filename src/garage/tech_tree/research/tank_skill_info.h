#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/widget.h"

class TechTreeNode;

// One skill of a tank with its description, in popups and lists.
class TankTechTreePopupInfo final : public ui::Widget {
 public:
  void Setup(const std::shared_ptr<TankItem>& tank, const TechTreeNode& node);

 private:
  Ref<Image> _thumbnail;
  Ref<Text> introductionTitle, introductionDescribe;
  // Shows until the player has researched the skill.
  Optional<SceneObject> _lock;
  FIELDS(_thumbnail, introductionTitle, introductionDescribe, _lock)
};

// Shows a copy of `original` below `parent` for each skill of the tank, and uses those in `cells`
// again.
void ShowSkillCells(std::vector<Ref<TankTechTreePopupInfo>>& cells,
                    const Ref<TankTechTreePopupInfo>& original, SceneObject& parent,
                    const std::shared_ptr<TankItem>& tank);
