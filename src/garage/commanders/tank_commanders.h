// The commanders' tab of the upgrade page: the list, and the panel of the one who is selected.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/kit/marks.h"
#include "ui/window.h"

class CommanderAttributesInfo;
class CommanderCustomItem;
class CommanderSkillRow;
class StarListItem;

class TankCommanderBuyWindow final : public GameScreen::Window {
 public:
  enum class BtnType { GoToUp, GoToWar, GoToRest, CommingSoon, GoToActive };

  void SetUpCommanderAttribute(const Def<CommanderData>& commander);
  void GoToCommanderUpOnClick();
  void CommanderSetGoToWar(bool isGo);
  void CommingSoonBtnOnClick();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void SetUpBtn();

  Def<CommanderData> _commander;

  // Hidden until a commander has been selected.
  Ref<SceneObject> _sheet;
  Ref<Text> _title;
  Ref<StarListItem> _stars;
  Ref<CommanderSkillRow> _skills;
  Ref<CommanderAttributesInfo> _attributes;
  Ref<Button> _btnGoToUp, _btnGoWar, _btnGoRest, _btnCommingSoon, _btnGoActive;
  Ref<ui::RedDot> _btnGoActiveAlert, _btnGoToUpAlert;
  FIELDS_AND(GameScreen::Window, _sheet, _title, _stars, _skills, _attributes, _btnGoToUp,
             _btnGoWar, _btnGoRest, _btnCommingSoon, _btnGoActive, _btnGoActiveAlert,
             _btnGoToUpAlert)
};

class TankCommanderUpWindow final : public GameScreen::Window {
 public:
  void Show() override;
  void SelectItem(UniqueId commanderId);
  // The next showing has the same commander selected.
  void KeepSelected() { _keepsSelected = true; }
  // The cell of this commander, or null.
  CommanderCustomItem* GetCell(UniqueId commanderId) const;

 private:
  void OnCreated() override;
  void Refresh();
  void ClickDefaultItem();

  std::vector<Ref<CommanderCustomItem>> RoleItems;
  UniqueId _selected;
  bool _keepsSelected = false;

  Template<CommanderCustomItem> _roleItem;
  Link<TankCommanderBuyWindow> _panel;
  FIELDS_AND(GameScreen::Window, _roleItem, _panel)
};
