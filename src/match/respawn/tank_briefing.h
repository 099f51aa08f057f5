#pragma once

#include "data/fwd.h"
#include "ui/widget.h"

class AttributesInfoWindow;

// What the chosen tank is like, for the wait before a battle: its attributes, and its skill or,
// without one, those that its tech tree has.
class TankBriefing final : public ui::Widget {
 public:
  void SetupTankAlone(const TankItem& tank);
  void ShowSkill(const TankItem& tank);

 private:
  void ShowTreeSkills(const TankItem& tank);

  std::vector<Ref<Image>> techCellList;

  Ref<Text> _tankName;
  Ref<AttributesInfoWindow> _attributes;
  Ref<Text> _techSkillLabel, _techSkillIntroduction;
  Ref<Image> _techSkillImage;
  Ref<SceneObject> _skillGo, _noSkillGo, __techCellParent;
  Template<Image> _techCell;
  FIELDS(_tankName, _attributes, _techSkillLabel, _techSkillIntroduction, _techSkillImage, _skillGo,
         _noSkillGo, __techCellParent, _techCell)
};
