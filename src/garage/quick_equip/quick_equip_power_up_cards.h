#pragma once

#include "data/fwd.h"
#include "ui/kit/list_status.h"
#include "ui/kit/pointers.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class CustomsPanel;
class EquipCardItem;
class HeldCard;
class PowerUpCardOption;
class TankFilterTierItem;

// Fills the deck of power-up cards, right before a battle. The cards are grouped by their tier. In
// their place it also lists the patterns or the decals that the player has not used yet.
class QuickEquipPowerUpCards final : public GameScreen::Window {
 public:
  // Chooses the slot of the deck that the next card goes to, and lists the cards.
  void SetUp(int slotClicked);
  // These list what fits the troop's first tank, which is the one that gets it.
  void PatternSelected() { SelectCustoms(State::Patterns); }
  void DecalSelected() { SelectCustoms(State::Decals); }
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
  enum class State { PowerUps, Patterns, Decals };

  void Defaults() override { _equipCards.resize(4); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void ShowTier(int tier);
  void SelectCustoms(State state);
  void ListCustoms();
  void ShowChosen();
  void Refresh();
  void PointAtCard();
  void GoToNextSlot();

  bool _isTournament = false;
  int _slotClicked = 0, _tier = 0;
  State _gridState = State::PowerUps;
  std::vector<Ref<PowerUpCardOption>> _items;
  std::vector<Ref<HeldCard>> _heldCards;
  std::vector<Ref<TankFilterTierItem>> _tiers;

  std::vector<Ref<EquipCardItem>> _equipCards;
  // What the tank in use wears, for players who have got customs already.
  Ref<SceneObject> _equipCustomsPanel;
  Ref<CustomsPanel> _customs;
  Ref<SceneObject> _cardsPanel, _itemsPanel;
  Ref<SceneObject> _tierParent, _content, _contentItems;
  Template<TankFilterTierItem> _tierItem;
  Template<PowerUpCardOption> _powerUpItemTemplate;
  Template<HeldCard> _customsInventoryCard;
  Ref<Text> _itemsTitle;
  Ref<ui::ListStatus> _noItemsToShow;
  Ref<ui::HandTip> _hand;
  Ref<Button> _getMorePowerUpsButton, _getMorePatternsButton, _getMoreDecalsButton;
  LocalizationKey _levelKey = "tankList.tier", _notMatchKey = "quickEquip.cardTooHigh";
  FIELDS_AND(GameScreen::Window, _equipCards, _equipCustomsPanel, _customs, _cardsPanel,
             _itemsPanel, _tierParent, _content, _contentItems, _tierItem, _powerUpItemTemplate,
             _customsInventoryCard, _itemsTitle, _noItemsToShow, _hand, _getMorePowerUpsButton,
             _getMorePatternsButton, _getMoreDecalsButton, _levelKey, _notMatchKey)
};

namespace Screens {
inline const ui::ScreenKey PowerUpSelection{
    "PowerUpSelection", ui::Windows<QuickEquipPowerUpCards>(), {.title = "quickEquip.cards"}};
}
