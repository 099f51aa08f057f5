#include "garage/inventory/loadout/loadout_slots.h"

#include "app/session.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "engine/base/pending.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(EquipCardItem);
REGISTER_COMPONENT(EquipAmmoCardItem);

namespace {

std::string AmountHeld(UniqueId id) {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  return std::to_string(inventory.GetAmount(inventory.Find(id)));
}

Def<PowerUpCardData> CardInSlot(int slot) {
  const User::Profile::Deck& deck = App::UserProfile().BattleDeck();
  return slot < std::ssize(deck) ? deck[slot] : nullptr;
}

}  // namespace

void LoadoutSlot::Wire(Wiring& w) { w.Click(_button, &LoadoutSlot::OnPressed); }

void LoadoutSlot::ApplyChampionshipRestrictions(bool state) { Pending("the championships"); }

void LoadoutSlot::SetupBountyWarChampionship(std::shared_ptr<ChampionshipData> championship) {
  bountyWarChampionship = std::move(championship);
  Pending("the bounty war");  // The slot then shows that war's stock.
}

void LoadoutSlot::Show(const ui::RewardLook& look, std::string title) {
  _button->SetActive(QuickEquip::IsAvailable());
  _empty->SetActive(!look.picture);
  _tile->SetActive(static_cast<bool>(look.picture));
  if (look.picture) _tile->Show(look);
  _title->SetText(look.picture ? title : LocalizationKey("levelSelect.emptySlot").GetLocalized());
}

void EquipCardItem::Wire(Wiring& w) {
  LoadoutSlot::Wire(w);
  w.StartsHidden(_noPowerUpsTip, _highlight);
}

void EquipCardItem::Refresh() {
  const Def<PowerUpCardData> card = CardInSlot(slot);
  if (!card) return Show({}, {});
  _noPowerUpsTip->SetActive(false);
  Show({.picture = card->Thumbnail(),
        .rarity = Rewards::RarityOf(RewardItemData(card, ItemType::Props, 1)),
        .text = AmountHeld(IdOf(card))},
       card->Title());
}

void EquipCardItem::SetNoPowerUpsTip(bool show) {
  _noPowerUpsTip->SetActive(show && !IsBountyWar() && !CardInSlot(slot) &&
                            App::UserProfile().UnlockedPowerUps());
}

void EquipAmmoCardItem::Refresh() {
  const auto& shells = App::UserProfile().EquippedAmmos();
  const Def<AmmoData> ammo =
      slot < std::ssize(shells) && shells[slot] ? shells[slot]->Data() : nullptr;
  if (!ammo) return Show({}, {});
  Show({.picture = ammo->Thumbnail(),
        .rarity = Rewards::RarityOf(RewardItemData(ammo, ItemType::Ammo, 1)),
        .text = ammo->Standard() ? "" : AmountHeld(IdOf(ammo))},
       ammo->Title());
}
