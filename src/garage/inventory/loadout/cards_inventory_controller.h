#pragma once

#include "garage/inventory/items/held_card.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "ui/window.h"

// The cards of one tier, held or not.
class CardTierRow final : public ui::Widget {
 public:
  Event<HeldCard&> EventCardSelected;

  void Setup(int tier, std::vector<Def<PowerUpCardData>> cards);
  void Refresh();

 private:
  int _tier = 0;
  std::vector<Def<PowerUpCardData>> _data;
  std::vector<Ref<HeldCard>> _cards;
  Ref<Text> _title, _unlockRequirement;
  Ref<SceneObject> _content;
  Template<HeldCard> _card;
  FIELDS(_title, _unlockRequirement, _content, _card)
};

// All power-up cards by tier. The player picks a card, and then the slot of the deck that gets it.
class CardsInventoryController final : public GameScreen::Window {
 public:
  void UpdateInventory();
  void RefreshTiers();

  // The small dialog over a card.
  void CardSelected(HeldCard& card);
  void DismissDialog() { _bgDialog->SetActive(false); }
  // The panel in which the slots wait for a tap.
  void EquipCardButtonPressed();
  void DismissEquipCard();
  void EquipCardOnSlot(EquipCardItem& slot);

 private:
  void Defaults() override { _deck.resize(4); }
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void OnCreated() override;

  std::vector<Ref<CardTierRow>> _tiers;
  Def<PowerUpCardData> _selectedCardItem;
  bool _equippingCard = false;

  Template<CardTierRow> _tierItemTemplate;
  Ref<SceneObject> _content, _bgDialog, _dialogBox, _equipCardPanel;
  Ref<HeldCard> _equipCard;
  Ref<Button> _equipButton;
  std::vector<Ref<EquipCardItem>> _deck;
  FIELDS_AND(GameScreen::Window, _tierItemTemplate, _content, _bgDialog, _dialogBox,
             _equipCardPanel, _equipCard, _equipButton, _deck)
};
