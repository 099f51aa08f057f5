#pragma once

#include <memory>

#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/wiring.h"

// A tank's picture, name, tier and power.
class TroopTankCard final : public ui::Widget {
 public:
  void Setup(std::shared_ptr<TankItem> tank);
  const std::shared_ptr<TankItem>& Tank() const { return _tank; }

 private:
  std::shared_ptr<TankItem> _tank;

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
  // What an empty slot waits for. The status in the hall tells the rest.
  Ref<Image> stateIcon;
  Ref<SceneObject> equippedMark, selectEffect, troopSelect;
  Ref<SceneObject> tipContent, claimTip, upgradeTip;
  // These show only in the troop editor.
  Ref<SceneObject> editorContent, equipButtonsContent;
  Ref<Button> equipButton, changeButton, removeButton, exChangeButton;

 private:
  void Wire(Wiring& w) override;

  FIELDS(button, card, stateIcon, equippedMark, selectEffect, troopSelect, tipContent, claimTip,
         upgradeTip, editorContent, equipButtonsContent, equipButton, changeButton, removeButton,
         exChangeButton)
};
