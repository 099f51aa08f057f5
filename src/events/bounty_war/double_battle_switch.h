#pragma once

#include "ui/widget.h"

// Lets the player choose whether his next battle in a bounty war counts twice, and tells the price.
// It hides its parts while there is nothing to choose.
class DoubleBattleSwitch final : public ui::Widget {
 public:
  void DoubleBattleChanged(int option);

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;
  void OnEnabled() override { Refresh(); }
  void Refresh();

  Ref<Dropdown> _doubleBattleDropdown;
  Ref<SceneObject> _doubleBattlePricePanel, _doubleBattleTipsOne, _doubleBattleTipsTwo;
  Ref<Text> _doubleBattlePrice;
  FIELDS(_doubleBattleDropdown, _doubleBattlePricePanel, _doubleBattleTipsOne, _doubleBattleTipsTwo,
         _doubleBattlePrice)
};
