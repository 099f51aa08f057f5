/*
 * Shows the power-up cards in one row per tier and puts a chosen card into the deck in two steps.
 * `UpdateInventory` creates or reuses the rows, and a row passes a tap on a card up to the window.
 * `CardSelected` remembers the definition and opens the dialog, `EquipCardButtonPressed` sets
 * `_equippingCard`, and `EquipCardOnSlot` then fills the tapped slot. The amounts are copies,
 * which `RefreshTiers` reads again.
 */
#include "garage/inventory/loadout/cards_inventory_controller.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "data/gear/power_up_card_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/quick_equip/quick_equip_power_up_cards.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/kit/animate.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CardTierRow);
REGISTER_COMPONENT(CardsInventoryController);

namespace {

// This is the inventory's plain count; nothing is deducted here for a card in the deck.
HeldItem FreeCopiesOf(const Def<PowerUpCardData>& card) {
  const User::LocalProfile& profile = App::UserProfile();
  return {.data = card,
          .amount = profile.Inventory().GetAmount(profile.Inventory().Find(IdOf(card)))};
}

}  // namespace

void CardTierRow::Setup(int tier, std::vector<Def<PowerUpCardData>> cards) {
  _tier = tier;
  _data = std::move(cards);
  _title->SetText(LocalizationKey("prize.tier").GetLocalized(tier));
  // Only missing cards are created, so a repeated call reuses the others: with 3 cards and 5
  // definitions, 2 are added.
  while (_cards.size() < _data.size()) {
    HeldCard& card = Instantiate(_card, _content.Get());
    card.SetActive(true);
    // The event hands over only the item, but the window needs the card itself to place the
    // dialog, so the handler captures a reference to it.
    card.ButtonClicked.Bind(this, [this, shown = Ref(&card)](const HeldItem&) {
      if (shown) EventCardSelected.Raise(*shown);
    });
    _cards.push_back(&card);
  }
  Refresh();
}

void CardTierRow::Refresh() {
  _unlockRequirement->SetActive(!QuickEquipPowerUpCards::IsUpgradeUnlocked(_tier));
  _unlockRequirement->SetText(LocalizationKey("quickEquip.needsTier").GetLocalized(_tier));
  for (size_t i = 0; i < _data.size(); ++i) _cards[i]->SetUp(FreeCopiesOf(_data[i]));
}

void CardsInventoryController::Wire(Wiring& w) {
  w.Control("CloseDialog", &CardsInventoryController::DismissDialog);
  w.Control("CloseDeck", &CardsInventoryController::DismissEquipCard);
  w.Click(_equipButton, &CardsInventoryController::EquipCardButtonPressed);
  for (const auto& slot : _deck)
    w.On(slot->EventCardSelected, &CardsInventoryController::EquipCardOnSlot);
  w.StartsHidden(_bgDialog, _equipCardPanel);
}

void CardsInventoryController::OnAssembled() {
  Window::OnAssembled();
  // The position in `_deck` becomes the slot number that is later passed to the profile, so the
  // order of that list matters.
  for (int slot = 0; const auto& card : _deck) card->slot = slot++;
}

void CardsInventoryController::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    const auto refresh = [this](const std::shared_ptr<InventoryItem>& item) {
      // Other kinds of items do not change what the rows show.
      if (std::dynamic_pointer_cast<PowerUpCardItem>(item)) RefreshTiers();
    };
    profile.Inventory().Added.Bind(this, refresh);
    profile.Inventory().Removed.Bind(this, refresh);
    UpdateInventory();
  });
}

// The list ends before the first tier that has no cards.
void CardsInventoryController::UpdateInventory() {
  for (int tier = 1;; ++tier) {
    std::vector<Def<PowerUpCardData>> cards;
    for (const auto& card : Catalogue::Current().powerUpCards)
      if (card->Tier() == tier) cards.push_back(card);
    if (cards.empty()) return;
    // Tiers rise by one, so at most one row is missing per pass. With two rows and tier 3, a third
    // is made and then found at index 2.
    if (std::ssize(_tiers) < tier) {
      CardTierRow& row = Instantiate(_tierItemTemplate, _content.Get());
      row.SetActive(true);
      row.EventCardSelected.Bind(this, &CardsInventoryController::CardSelected);
      _tiers.push_back(&row);
    }
    _tiers[tier - 1]->Setup(tier, std::move(cards));
  }
}

void CardsInventoryController::RefreshTiers() {
  for (const auto& row : _tiers) row->Refresh();
}

void CardsInventoryController::CardSelected(HeldCard& card) {
  _selectedCardItem = card.Item().data.As<PowerUpCardData>();
  // A card that the player lacks still opens the dialog, but without the button.
  _equipButton->SetActive(card.Item().amount > 0);
  _bgDialog->SetActive(true);
  _dialogBox->SetPosition(card.Object().Position());
}

void CardsInventoryController::EquipCardButtonPressed() {
  _equippingCard = true;
  _equipCard->SetUp(FreeCopiesOf(_selectedCardItem));
  _equipCardPanel->SetActive(true);
  // This hides only the dialog. `_selectedCardItem` stays set, because the tap on a slot still
  // needs it.
  DismissDialog();
  for (const auto& slot : _deck) ui::Animate(slot->Object(), "wiggle");
}

void CardsInventoryController::DismissEquipCard() {
  _equippingCard = false;
  _equipCardPanel->SetActive(false);
}

void CardsInventoryController::EquipCardOnSlot(EquipCardItem& slot) {
  // Slots report taps at any time; they count only while the panel waits for one.
  if (!_equippingCard) return;
  App::UserProfile().SetPowerUpCardSlot(_selectedCardItem, slot.slot, true);
  DismissEquipCard();
  RefreshTiers();
}
