// From the inventory into the loadout: each popup shows one card or ammunition above the slots.
#pragma once

#include "garage/ammo/ammo_card_item.h"
#include "garage/inventory/items/held_card.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "ui/window.h"

class EquipPowerUpPopup final : public GameScreen::Window {
 public:
  void Init(const Def<PowerUpCardData>& data);
  // Chooses the first empty slot.
  void Show() override;
  void SetUp(int slotClicked);
  void ChangeSlot(EquipCardItem& card) { SetUp(card.slot); }
  // Puts the card into the chosen slot, or takes it out if it is there.
  void EquipCard();

 private:
  void Defaults() override { _equipCards.resize(4); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnAssembled() override;
  void OnDisabled() override;

  Def<PowerUpCardData> _cardData;
  int _slotClicked = 0;

  Ref<HeldCard> _cardItem;
  Ref<Text> _titleText, _descriptionText, _buttonEquipText;
  std::vector<Ref<EquipCardItem>> _equipCards;
  Ref<Button> _buttonEquip, _buttonUnequip;
  LocalizationKey equippedKey = "inventory.equip", replaceKey = "inventory.replace";
  FIELDS_AND(GameScreen::Window, _cardItem, _titleText, _descriptionText, _buttonEquipText,
             _equipCards, _buttonEquip, _buttonUnequip, equippedKey, replaceKey)
};

class EquipAmmoItemPopup final : public GameScreen::Window {
 public:
  void Init(const Def<AmmoData>& data);
  void SetUp(int slotClicked);
  void ChangeSlot(EquipAmmoCardItem& card) { SetUp(card.slot); }
  void EquipCard();

 private:
  void Defaults() override { _ammoCards.resize(3); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnAssembled() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void CloseIfShown();

  Def<AmmoData> _item;
  int _slotClicked = 0;

  Ref<HeldCard> _ammoItem;
  Ref<Text> _title, _description;
  std::vector<Ref<EquipAmmoCardItem>> _ammoCards;
  Ref<Button> _buttonEquip;
  FIELDS_AND(GameScreen::Window, _ammoItem, _title, _description, _ammoCards, _buttonEquip)
};

// A row of the picker of ammunition.
class EquippAmmoItem final : public AmmoCardItem {
 public:
  using AmmoCardItem::SetUp;
  void SetUp(const Def<AmmoData>& data, int amount) override;
  void GoToAmmoShop();

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _label, _description, _maximum;
  FIELDS_AND(AmmoCardItem, _label, _description, _maximum)
};
