// The commanders in the quick change of equipment before a battle, two in a row.
#pragma once

#include <functional>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/scrolling/list_view.h"
#include "ui/widget.h"

class StarListItem;

class EquiCommanderItem final : public ui::Widget {
 public:
  // Gives the troop slot that is being equipped, or -1.
  void AddListener(std::function<int()> slotIndex) {
    _onGetCurrentSlotIndex = std::move(slotIndex);
  }
  int CurrentSlotIndex() const;
  void Setup(const Def<CommanderData>& commander);
  void RefreshCellView();
  void Equip() { Assign(true); }
  void Unequip() { Assign(false); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  // The id of the slot's tank, or an empty one.
  UniqueId Tank() const;
  void Assign(bool serves);

  std::function<int()> _onGetCurrentSlotIndex;
  Def<CommanderData> _commander;

  Ref<Image> _face, _thumbnail;
  Ref<Text> _titleText, _levelText, _skillsText;
  std::vector<Ref<Image>> _skillIcons;
  Ref<StarListItem> _stars;
  Ref<SceneObject> _equippedObj;
  Ref<Button> _btnGotoWar, _btnRest;
  FIELDS(_face, _thumbnail, _titleText, _levelText, _skillsText, _skillIcons, _stars, _equippedObj,
         _btnGotoWar, _btnRest)
};

class CommanderComplexItem final : public ui::Cell {
 public:
  // The right one may be missing.
  void Setup(const Def<CommanderData>& left, const Def<CommanderData>& right,
             const std::function<int()>& slotIndex);
  void RefreshCellView() override;

 private:
  Ref<EquiCommanderItem> _leftItem, _rightItem;
  FIELDS_AND(ListCell, _leftItem, _rightItem)
};
