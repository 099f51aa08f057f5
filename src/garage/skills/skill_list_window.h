#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/windows/list_window.h"

// A skill in the list of all skills. The last entry stands for no skill.
class SkillListItem final : public ListItem<Def<SkillData>> {
 public:
  void Select() {}

 private:
  void Configure(const Def<SkillData>& data) override;

  Ref<Image> _skillImage, _skillSelected;
  Ref<Text> _skillDeselectText, _skillName, _skillDescription, _skillLoreDescription;
  FIELDS_AND(ListItem<Def<SkillData>>, _skillImage, _skillSelected, _skillDeselectText, _skillName,
             _skillDescription, _skillLoreDescription)
};

class SkillListWindow final : public ListWindow<Def<SkillData>, SkillListItem> {
 private:
  const UniquelyIdentifiedList<Def<SkillData>>& GetAll() const override;

  mutable UniquelyIdentifiedList<Def<SkillData>> _skills;
};
