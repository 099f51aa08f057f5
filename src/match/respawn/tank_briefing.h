#pragma once

#include "data/fwd.h"
#include "ui/widget.h"

// What the chosen tank is like, for the wait before a battle: its attributes, and its skill or,
// without one, those that its tech tree has.
class TankBriefing final : public ui::Widget {
 public:
  void SetupTankAlone(const TankItem& tank);
  void ShowSkill(const TankItem& tank);

 private:
  void ShowTreeSkills(const TankItem& tank);

  std::vector<Ref<Image>> techCellList;

  Ref<Text> _tankName, _armor, _attack, _fireSpeed, _movement;
  Ref<Text> _techSkillLabel, _techSkillIntroduction;
  Ref<Image> _techSkillImage;
  Ref<SceneObject> _skillGo, _noSkillGo, __techCellParent;
  Template<Image> _techCell;
  FIELDS(_tankName, _armor, _attack, _fireSpeed, _movement, _techSkillLabel, _techSkillIntroduction,
         _techSkillImage, _skillGo, _noSkillGo, __techCellParent, _techCell)
};
