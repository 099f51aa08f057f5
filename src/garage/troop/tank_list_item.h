#pragma once

#include "data/fwd.h"
#include "ui/widget.h"

// The tank of one troop slot on a player's card, with the skill in use. An empty slot of one's own
// tells how it is opened, as everywhere; those of other players do not show.
class TankListItem final : public ui::Widget {
 public:
  // Null for an empty slot.
  void SetTankTumbInfo(const std::shared_ptr<TankItem>& tank, bool isOwn = true);
  // The troop slot that the card stands for.
  int TankIndex() const { return _tankIndex; }
  void SetTankIndex(int slot) { _tankIndex = slot; }

 private:
  void Wire(Wiring& w) override;
  // Makes the slot's tank the one that the garage works on, and opens its upgrades.
  void ShowCustomsStore();

  int _tankIndex = 0;

  Ref<Button> _tankItemButton;
  Ref<SceneObject> tankMessageGo, unlockTankGo, _skill, _unequipTech;
  Ref<Image> _bg, _tankTumb, _tankTypeIcon, _skillIcon, _stateIcon;
  Ref<Text> _tankName, _tankOrigin, _tankType, _powerText, _tierText, _skillName, _stateText,
      _progressText, _timeTip;
  FIELDS(_tankIndex, _tankItemButton, tankMessageGo, unlockTankGo, _skill, _unequipTech, _bg,
         _tankTumb, _tankTypeIcon, _skillIcon, _stateIcon, _tankName, _tankOrigin, _tankType,
         _powerText, _tierText, _skillName, _stateText, _progressText, _timeTip)
};
