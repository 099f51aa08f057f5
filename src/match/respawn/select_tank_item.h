#pragma once

#include <optional>

#include "data/fwd.h"
#include "engine/canvas/graphics/image.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// The card of one slot of the troop: its tank, or what it takes to get the slot.
class SelectTankItem final : public ui::Widget {
 public:
  int CurrentTankIndex() const { return _tankIndex; }
  // Null for an empty slot.
  const std::shared_ptr<TankItem>& Tank() const { return _item; }
  bool IsUsable() const;
  // How many deaths the tank must still wait.
  int CurrentRoundCount() const { return currentRoundCount; }

  // Shows the present state of this slot. Hidden if the troop has no such slot.
  void ShowSlot(int index);
  void SetRound(int round);
  void ToggleChanged(bool isOn);
  void Lock();
  // Shows the price for using the tank again at once; no price hides the button.
  void OfferReset(std::optional<int> price);
  void ShowHighlight() { _flashAndHighlight->SetActive(true); }
  void HideHighlight() { _flashAndHighlight->SetActive(false); }

  Event<SelectTankItem&> Chosen, ResetWanted;

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override { CancelAllInvokes(); }

  void Setup(const TankItem& item);
  void SetupEmpty();
  void SetupLock();
  void ShowState(Asset<Sprite> icon, std::string text, Color color);
  void UpdateUnlockProgres();

  int _tankIndex = 0, currentRoundCount = 0;
  std::shared_ptr<TankItem> _item;

  Ref<SceneObject> _card, _unlockPanel, _emptyPanel, _notAvailablePanel, _dieMask;
  Ref<Image> _tankIcon, _premiumMainBg, _topBG, _premiumBG, _eightTierBG, _selected,
      _flashAndHighlight, _stateIcon;
  Ref<Text> _tankName, _tankTier, _powerValue, _localPointsAmount, _roundCount, _stateText,
      _buildTimeText, _resetPrice;
  Ref<Button> _resetButton;
  LocalizationKey _tierText = "respawn.tier", _exclusiveTankKey = "respawn.exclusiveTank",
                  _notEquipedKey = "respawn.slotEmpty", _canBuildKey = "respawn.slotCanBuild",
                  _buildingKey = "respawn.slotBuilding", _buildCompletedKey = "respawn.slotBuilt";
  FIELDS(_card, _unlockPanel, _emptyPanel, _notAvailablePanel, _dieMask, _tankIcon, _premiumMainBg,
         _topBG, _premiumBG, _eightTierBG, _selected, _flashAndHighlight, _stateIcon, _tankName,
         _tankTier, _powerValue, _localPointsAmount, _roundCount, _stateText, _buildTimeText,
         _resetPrice, _resetButton, _tierText, _exclusiveTankKey, _notEquipedKey, _canBuildKey,
         _buildingKey, _buildCompletedKey)
};
