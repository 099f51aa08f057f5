#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/window.h"

// One skill with its description.
class SkillItem final : public ui::Widget {
 public:
  void Setup(const Def<SkillData>& skill);
  // Also names the star of the commander that unlocks it.
  void Setup(const Def<SkillData>& skill, int unlockStar);

 private:
  Ref<Image> _thumbnail;
  Ref<Text> _titleText, _descriptionText;
  LocalizationKey _unlockStarKey = "skills.unlockStar";
  FIELDS(_thumbnail, _titleText, _descriptionText, _unlockStarKey)
};

// Several skills below one another, such as those of a commander. A tap closes it.
class SkillDetailsPopup final : public GameScreen::Window {
 public:
  void Setup(const std::vector<Def<SkillData>>& skills);
  // All rows, hidden.
  std::vector<SkillItem*> GetAllSkillItem() const;

 private:
  void Wire(Wiring& w) override;

  Ref<SceneObject> _container;
  Template<SkillItem> _skillItem;
  FIELDS_AND(GameScreen::Window, _container, _skillItem)
};
