#pragma once

#include <memory>

#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/wiring.h"

class TankStatusBar;

// A tank's picture, name, tier and power.
class TroopTankCard final : public ui::Widget {
 public:
  void Setup(std::shared_ptr<TankItem> tank);
  const std::shared_ptr<TankItem>& Tank() const { return _tank; }
  // For the tutorial: these replace the shown power, count it up with a highlight, and end the
  // highlight.
  void ShowPower(int power);
  void CountPowerTo(int power);
  void EndPowerHighlight();

 private:
  std::shared_ptr<TankItem> _tank;
  int _shownPower = 0;

  Ref<Image> _picture;
  Ref<Text> _name, _tier, _power;
  FIELDS(_picture, _name, _tier, _power)
};

// One slot of the troop in the bottom bar, which switches its parts and handles its buttons.
class TroopSlotView final : public ui::Widget {
 public:
  // Shows the tank, or why the slot has none.
  void Setup(int slot, const std::shared_ptr<TankItem>& tank);

  Ref<Button> button;
  Ref<TroopTankCard> card;
  Ref<TankStatusBar> status;
  Ref<SceneObject> equippedMark, selectEffect, troopSelect;
  Ref<SceneObject> tipContent, claimTip, upgradeTip;
  // These show only in the troop editor.
  Ref<SceneObject> editorContent, equipButtonsContent;
  Ref<Button> equipButton, changeButton, removeButton, exChangeButton;

 private:
  void Wire(Wiring& w) override;

  FIELDS(button, card, status, equippedMark, selectEffect, troopSelect, tipContent, claimTip,
         upgradeTip, editorContent, equipButtonsContent, equipButton, changeButton, removeButton,
         exChangeButton)
};
