#pragma once

#include "ui/widget.h"

class SlotStateView;
class TroopTankCard;

// One slot of the troop, where the player chooses which of his tanks to dress. It shows the slot's
// tank, or why the slot has none.
class PatternDecalItemSelectTank final : public ui::Widget {
 public:
  void SetUp(int index);
  void Select(bool select);

  // Takes taps only while the slot has a tank.
  Ref<Button> _button;

 private:
  Ref<SceneObject> _equipped, _premiumImage, _selectGo;
  Ref<TroopTankCard> _tank;
  Ref<Text> _localPointsAmount;
  Ref<SlotStateView> _notEquipped;
  FIELDS(_button, _equipped, _premiumImage, _selectGo, _tank, _localPointsAmount, _notEquipped)
};
