#pragma once

#include "data/fwd.h"
#include "ui/kit/pointers.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class CustomsPanel;
class EquipCardItem;
class PowerUpCardOption;
class TankFilterTierItem;

// Fills the deck of power-up cards, right before a battle. The cards are grouped by their tier.
class QuickEquipPowerUpCards final : public GameScreen::Window {
 public:
  // Chooses the slot of the deck that the next card goes to.
  void SetUp(int slotClicked);
  // In a tournament, tapping the chosen slot again closes the picker.
  void SetCardsForTournaments(bool isTournament) { _isTournament = isTournament; }
  // Puts the card into the chosen slot and goes on to the next empty one. A card that is in the
  // deck already is taken out.
  void Selected(PowerUpCardOption& item);

  // Whether the player owns a tank of this tier.
  static bool IsUpgradeUnlocked(int tier);
  // Whether the player owns a tank that is more than `tankTierLimit` tiers above this one.
  static bool HasExceedTankTierLimit(int tier, int tankTierLimit);

  void Show() override;

 private:
  void Defaults() override { _equipCards.resize(4); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void ShowTier(int tier);
  void Refresh();
  void PointAtCard();
  void GoToNextSlot();

  bool _isTournament = false;
  int _slotClicked = 0, _tier = 0;
  std::vector<Ref<PowerUpCardOption>> _items;
  std::vector<Ref<TankFilterTierItem>> _tiers;

  std::vector<Ref<EquipCardItem>> _equipCards;
  // What the tank in use wears, for players who have got customs already.
  Ref<SceneObject> _equipCustomsPanel;
  Ref<CustomsPanel> _customs;
  Ref<SceneObject> _tierParent, _content;
  Template<TankFilterTierItem> _tierItem;
  Template<PowerUpCardOption> _powerUpItemTemplate;
  Ref<ui::HandTip> _hand;
  Ref<Button> _getMorePowerUpsButton;
  LocalizationKey _levelKey = "tankList.tier", _notMatchKey = "quickEquip.cardTooHigh";
  FIELDS_AND(GameScreen::Window, _equipCards, _equipCustomsPanel, _customs, _tierParent, _content,
             _tierItem, _powerUpItemTemplate, _hand, _getMorePowerUpsButton, _levelKey,
             _notMatchKey)
};

namespace Screens {
inline const ui::ScreenKey PowerUpSelection{
    "PowerUpSelection", ui::Windows<QuickEquipPowerUpCards>(), {.title = "quickEquip.cards"}};
}
