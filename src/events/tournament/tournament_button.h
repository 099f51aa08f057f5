#pragma once

#include "engine/canvas/controls/button.h"
#include "ui/widget.h"

// The one button of a tournament: what it does follows from how the player stands in it.
class TournamentButton final : public ui::Wired<Button> {
 public:
  // `price` is 0 for a free entry.
  void ShowEntry(int price);
  // The face shines after the player has entered.
  void ShowBattle() { ShowFace(_buttonBattle); }
  void ShowGarage(int tier);
  void ShowCollect(bool hasRewards);
  void Highlight() { _battleButtonHighlight->SetActive(true); }

 private:
  void Wire(Wiring& w) override;
  // See `Deliberate::cost`.
  void ShowFace(const Ref<SceneObject>& face, int cost = 0);

  Ref<SceneObject> _buttonEntry, _buttonBattle, _buttonGarage, _collectRewardsButtonLabel,
      _acknowledgeLossButtonLabel, _battleButtonHighlight;
  Ref<SceneObject> _freeEntry, _paidEntry;
  Ref<Text> _entryPrice, _requiredTierOnGarageButton;
  LocalizationKey _requiredTierOnGarageButtonEquipKey = "levelSelect.equipTier";
  FIELDS_AND(Wired<Button>, _buttonEntry, _buttonBattle, _buttonGarage, _collectRewardsButtonLabel,
             _acknowledgeLossButtonLabel, _battleButtonHighlight, _freeEntry, _paidEntry,
             _entryPrice, _requiredTierOnGarageButton, _requiredTierOnGarageButtonEquipKey)
};
