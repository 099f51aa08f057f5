#pragma once

#include "data/fwd.h"
#include "ui/widget.h"

class TroopTankCard;

// The tank of one troop slot, on the way into a battle. A slot that the troop lacks hides the card.
class BattleTankItem final : public ui::Widget {
 public:
  void SetUp(const std::shared_ptr<TankItem>& tank);
  const std::shared_ptr<TankItem>& Tank() const;

 private:
  void OnEnabled() override;

  int _tankIndex = 0;
  Ref<TroopTankCard> _equipedPanel;
  Ref<SceneObject> _notEquipedPanel;
  Ref<Image> _premiumBG;
  FIELDS(_tankIndex, _equipedPanel, _notEquipedPanel, _premiumBG)
};
