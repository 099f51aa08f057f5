#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "data/tokens/commander_data.h"
#include "ui/widget.h"

// A skill that a commander has from one of his stars on. A tap tells what it does.
class CommanderSkillInfo final : public ui::Widget {
 public:
  void Setup(const Def<CommanderData>& commander, const CommanderData::CommanderSkillData& skill,
             int star);
  void OpenSkillInfoPop();

 private:
  void Wire(Wiring& w) override;
  void ShowUnlocked(bool unlocked);
  Routine UnlockAni();

  Def<CommanderData> _commander;
  CommanderData::CommanderSkillData _skill;
  bool _unlocked = false;
  RoutineHandle _unlocking;

  Ref<Image> _skillbg, _skillIcon;
  Ref<Text> _title, _description, _star;
  Ref<SceneObject> _lockGo;
  FIELDS(_skillbg, _skillIcon, _title, _description, _star, _lockGo)
};

// Shows a commander's skills in a row, one copy of the template for each.
class CommanderSkillRow final : public ui::Widget {
 public:
  void Setup(const Def<CommanderData>& commander, int star);

 private:
  std::vector<Ref<CommanderSkillInfo>> _skills;

  Template<CommanderSkillInfo> _skillTemplate;
  Ref<Text> _none;
  FIELDS(_skillTemplate, _none)
};
