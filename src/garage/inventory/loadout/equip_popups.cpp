/*
 * Runs the two popups that put a power-up card or ammunition into a slot, and the ammunition card
 * that leads to the store. In both popups, `Init` stores the definition and fills the texts, and
 * `SetUp` draws the state for one slot and keeps it in `_slotClicked`, which `EquipCard` uses.
 * `SetUp` reads the stored definition, so it must not run before `Init`; the profile callbacks,
 * `Show` and `OnEnabled` check for that.
 */
#include "garage/inventory/loadout/equip_popups.h"

#include <algorithm>

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "core/analytics/events/progression.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tokens/commander_modifier.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(EquipPowerUpPopup);
REGISTER_COMPONENT(EquipAmmoItemPopup);
REGISTER_COMPONENT(EquippAmmoItem);

namespace {

HeldItem HeldOf(const Def<IdentifiedDefinition>& data) {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  return {.data = data, .amount = inventory.GetAmount(inventory.Find(IdOf(data)))};
}

// The deck can be shorter than the row of slots, and a slot beyond its end counts as empty: with 3
// entries, slot 3 gives null. A negative slot is not caught.
Def<PowerUpCardData> CardIn(int slot) {
  const auto& deck = App::UserProfile().BattleDeck();
  return slot < std::ssize(deck) ? deck[slot] : nullptr;
}

}  // namespace

void EquipPowerUpPopup::Wire(Wiring& w) {
  w.Click(_buttonEquip, &EquipPowerUpPopup::EquipCard);
  // Both buttons share one handler, which tells from the slot's content whether to equip or to
  // remove.
  w.Click(_buttonUnequip, &EquipPowerUpPopup::EquipCard);
  for (const auto& card : _equipCards)
    w.On(card->EventCardSelected, &EquipPowerUpPopup::ChangeSlot);
}

void EquipPowerUpPopup::OnAssembled() {
  Window::OnAssembled();
  for (int slot = 0; const auto& card : _equipCards) card->slot = slot++;
}

void EquipPowerUpPopup::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile&) {
    if (_cardData) SetUp(_slotClicked);
  });
}

void EquipPowerUpPopup::OnDisabled() {
  Window::OnDisabled();
  for (const auto& card : _equipCards) card->HandleShowingState(false);
}

void EquipPowerUpPopup::Init(const Def<PowerUpCardData>& data) {
  _cardData = data;
  _titleText->SetText(ToUpper(data->Title()));
  _descriptionText->SetText(data->Description());
  // Slot 0 is only the start; `Show` moves on to the first free slot.
  SetUp(0);
}

void EquipPowerUpPopup::Show() {
  Window::Show();
  if (!_cardData) return;
  // This has to come before the search, which skips locked slots.
  App::UserProfile().CommanderModifier()->CheckUnlock4thSlot();
  // With slots 0 and 1 taken and slot 2 open and empty, slot 2 is chosen. If no slot is free, slot
  // 0 is, where the card would replace another.
  const auto free = std::ranges::find_if(_equipCards, [](const Ref<EquipCardItem>& card) {
    return !card->Locked() && !CardIn(card->slot);
  });
  SetUp(free == _equipCards.end() ? 0 : (*free)->slot);
}

void EquipPowerUpPopup::SetUp(int slotClicked) {
  _slotClicked = slotClicked;
  const User::LocalProfile& profile = App::UserProfile();
  const HeldItem held = HeldOf(_cardData);
  _cardItem->SetUp(held);
  for (const auto& card : _equipCards) {
    card->HandleShowingState(card->slot == slotClicked);
    card->SetSelected(card->slot == slotClicked);
  }

  // A card fits into one slot only.
  const Def<PowerUpCardData> occupant = CardIn(slotClicked);
  const bool isHere = occupant && occupant == _cardData;
  // A card that sits in another slot can be neither equipped here nor removed from here; the
  // player has to choose its own slot first.
  const bool isElsewhere = !isHere && std::ranges::count(profile.BattleDeck(), _cardData) > 0;
  _buttonUnequip->SetActive(isHere);
  _buttonEquip->SetActive(!isHere);
  // Equipping also needs at least one copy and a tank of the card's tier or higher.
  _buttonEquip->SetInteractable(!isElsewhere && held.amount > 0 &&
                                profile.MaxTankTier() >= _cardData->Tier());
  _buttonEquipText->SetText((occupant ? replaceKey : equippedKey).GetLocalized());
}

void EquipPowerUpPopup::EquipCard() {
  // Read before the slot is changed, since both the choice below and the analytics event need the
  // previous card.
  const Def<PowerUpCardData> old = CardIn(_slotClicked);
  // Works as a switch: if the slot already has this card, null is written, which empties it.
  const Def<PowerUpCardData> card = old == _cardData ? nullptr : _cardData;
  Analytics::InventoryPowerUpEquipped(card, old, _slotClicked);
  App::UserProfile().SetPowerUpCardSlot(card, _slotClicked, true);
  SetUp(_slotClicked);
}

void EquipAmmoItemPopup::Wire(Wiring& w) {
  w.Click(_buttonEquip, &EquipAmmoItemPopup::EquipCard);
  for (const auto& card : _ammoCards)
    w.On(card->EventAmmoSelected, &EquipAmmoItemPopup::ChangeSlot);
}

void EquipAmmoItemPopup::OnAssembled() {
  Window::OnAssembled();
  for (int slot = 0; const auto& card : _ammoCards) card->slot = slot++;
}

void EquipAmmoItemPopup::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipStatusChanged.Bind(this, [this](bool hasVip) {
      // Ammunition for VIPs cannot stay on offer once the status has ended; for other ammunition
      // the popup remains open.
      if (!hasVip && _item && _item->Rarity() == "Vip") CloseIfShown();
    });
    profile.DisboardVipAmmoAction.Bind(this, [this](int) { CloseIfShown(); });
    if (_item) SetUp(_slotClicked);
  });
}

void EquipAmmoItemPopup::OnEnabled() {
  Window::OnEnabled();
  if (_item) SetUp(_slotClicked);
}

void EquipAmmoItemPopup::OnDisabled() {
  Window::OnDisabled();
  for (const auto& card : _ammoCards) card->HandleShowingState(false);
}

// The profile's events also arrive while the popup is hidden, and then there is nothing to close.
void EquipAmmoItemPopup::CloseIfShown() {
  if (ActiveInHierarchy()) App::ScreenManager()->Close(this);
}

void EquipAmmoItemPopup::Init(const Def<AmmoData>& data) {
  _item = data;
  _title->SetText(ToUpper(data->Title()));
  _description->SetText(data->Description());
  const auto& slots = App::UserProfile().EquippedAmmos();
  // Starts at the slot that already has this ammunition. With A, an empty slot and B, `Init` for B
  // selects slot 2. Slots can be null, hence the check before the ids are compared.
  const auto same = std::ranges::find_if(
      slots, [&](const auto& ammo) { return ammo && ammo->UniqueId() == data->UniqueId(); });
  SetUp(same == slots.end() ? 0 : static_cast<int>(same - slots.begin()));
}

void EquipAmmoItemPopup::SetUp(int slotClicked) {
  _slotClicked = slotClicked;
  const User::LocalProfile& profile = App::UserProfile();
  _ammoItem->SetUp(HeldOf(_item));
  for (const auto& card : _ammoCards) {
    // Hides the cards beyond the slots that the player has: with 2 slots, only cards 0 and 1 stay.
    card->SetActive(card->slot < std::ssize(profile.EquippedAmmos()));
    card->HandleShowingState(card->slot == slotClicked);
    card->SetSelected(card->slot == slotClicked);
  }
  // Looks through all slots, not just the chosen one, so the same ammunition cannot be equipped
  // twice from here.
  const bool isEquipped = std::ranges::any_of(profile.EquippedAmmos(), [&](const auto& ammo) {
    return ammo && ammo->UniqueId() == _item->UniqueId();
  });
  _buttonEquip->SetInteractable(!isEquipped && (_item->Rarity() != "Vip" || profile.HasVip()));
}

void EquipAmmoItemPopup::EquipCard() {
  User::LocalProfile& profile = App::UserProfile();
  // Only ammunition that the profile lists as equippable is accepted. If `_item` is not among it,
  // nothing changes and the popup stays open.
  for (const auto& ammo : profile.GetCanEquippedAmmos()) {
    if (ammo->UniqueId() != _item->UniqueId()) continue;
    profile.EquippedAmmo(_slotClicked, ammo);
    return App::ScreenManager()->Close(this);
  }
}

void EquippAmmoItem::Wire(Wiring& w) {
  // The override replaces the base class's wiring, so that has to be called explicitly.
  AmmoCardItem::Wire(w);
  w.Control("Shop", &EquippAmmoItem::GoToAmmoShop);
}

void EquippAmmoItem::SetUp(const Def<AmmoData>& data, int amount) {
  AmmoCardItem::SetUp(data, amount);
  _label->SetText(ToUpper(data->Title()));
  _maximum->SetText(fmt::format("x{}", data->Limit()));
  _description->SetText(data->Description());
  SetupLocked(data);
}

void EquippAmmoItem::GoToAmmoShop() {
  ui::Get<StoreWindow>()->ShowAmmo();
  App::ScreenManager()->ShowScreen(Screens::Store);
}
