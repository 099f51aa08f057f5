#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/window.h"

class CommanderAttributeItem;
class CommanderSkillRow;
class StarListItem;

// `CommanderPreviewWindow::RoleInfoPopType`.
enum class RoleInfoPopType { Preview, Actice, ExperienceCard };

// Presents a commander: one who is still to come, one who has just been recruited, or one on loan.
class CommanderPreviewWindow final : public GameScreen::Window {
 public:
  void SetNotOpen(const Def<CommanderData>& commander, RoleInfoPopType type);

 private:
  void Wire(Wiring& w) override;
  void RefreshAttributes(const CommanderAttributesChange& change);

  std::vector<Ref<CommanderAttributeItem>> _attributes;

  Ref<Image> _stage, _icon;
  Ref<Text> _titleText, _name, _story;
  Ref<SceneObject> _NotOpenText;
  Ref<StarListItem> _starItem;
  Template<CommanderAttributeItem> _attributeItem;
  Ref<CommanderSkillRow> _skills;
  FIELDS_AND(GameScreen::Window, _stage, _icon, _titleText, _name, _story, _NotOpenText, _starItem,
             _attributeItem, _skills)
};
