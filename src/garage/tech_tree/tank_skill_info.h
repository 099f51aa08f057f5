#pragma once

#include "ui/widget.h"

class TechTreeNode;

// One skill of a tank with its description, in popups and lists.
class TankTechTreePopupInfo final : public ui::Widget {
 public:
  void Setup(const TechTreeNode& node);

 private:
  Ref<Image> _thumbnail;
  Ref<Text> introductionTitle, introductionDescribe;
  // Shows unless the equipped tank has bought the skill.
  Optional<SceneObject> _lock;
  FIELDS(_thumbnail, introductionTitle, introductionDescribe, _lock)
};

// Shows as many copies of `original` below `parent` as there are nodes, and uses those in `cells`
// again.
void ShowSkillCells(std::vector<Ref<TankTechTreePopupInfo>>& cells,
                    const Ref<TankTechTreePopupInfo>& original, SceneObject& parent,
                    const std::vector<const TechTreeNode*>& nodes);
