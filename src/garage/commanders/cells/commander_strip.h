// The strip of faces on a commander's page, by which the player goes on to the next one.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/event.h"
#include "ui/kit/marks.h"

class StarListItem;

class CommanderSmallItem final : public ui::Widget {
 public:
  Event<const Def<CommanderData>&> EventItemSelected;

  void SetUp(const Def<CommanderData>& commander);
  void Select(bool selected);
  const Def<CommanderData>& Item() const { return _item; }

 private:
  void Wire(Wiring& w) override;

  Def<CommanderData> _item;

  Ref<Image> qualityBg, roleIcon;
  Ref<SceneObject> selectGo, _experienceAlert, _mask;
  Ref<ui::RedDot> _alert;
  Ref<StarListItem> _starPanel;
  FIELDS(qualityBg, roleIcon, selectGo, _experienceAlert, _mask, _alert, _starPanel)
};

class CommanderSmallItemList final : public ui::Widget {
 public:
  Event<const Def<CommanderData>&> Selected;

  // Shows all commanders, with this one selected.
  void SetUp(const Def<CommanderData>& selected);

 private:
  std::vector<Ref<CommanderSmallItem>> _items;

  Template<CommanderSmallItem> _roleTemplate;
  FIELDS(_roleTemplate)
};
