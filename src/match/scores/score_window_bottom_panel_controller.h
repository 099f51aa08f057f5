#pragma once

#include "battle/fwd.h"
#include "ui/widget.h"

class LootLine;
class ScoreScreenAmmoSelector;

// Below the scoreboard: the loot and the player's gems; for a respawn also its button and the
// choice of ammunition.
class ScoreWindowBottomPanelController final : public ui::Widget {
 public:
  LootLine& Loot() const;
  ScoreScreenAmmoSelector& AmmoSale() const;
  bool IsRespawn() const { return _respawnVisualObject->ActiveSelf(); }

  void Setup(TankController& controller);
  void Refresh();
  void SetRespawnVisualConfig(bool isRespawn);
  void SetRespawnButtonInteractableState(bool interactable);
  void SetSpectateWindowConfig();

 private:
  void Wire(Wiring& w) override;

  Ref<LootLine> _loot;
  Ref<ScoreScreenAmmoSelector> _scoreScreenAmmoSelector;
  Ref<Text> _playerHardCurrency, _respawnCost;
  Ref<Button> _respawnButton;
  Ref<SceneObject> _respawnVisualObject, _respawnPaid, _respawnFree, _spectateVisualObject;
  FIELDS(_loot, _scoreScreenAmmoSelector, _playerHardCurrency, _respawnCost, _respawnButton,
         _respawnVisualObject, _respawnPaid, _respawnFree, _spectateVisualObject)
};
