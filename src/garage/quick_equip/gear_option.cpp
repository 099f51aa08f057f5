/*
 * Fills the tiles from which the player picks power-up cards and ammunition, and decides what a
 * tap on one of them does. The setup methods read the inventory, the deck and the unlocks, work
 * out an action and a reason for a lock, and pass both to `Show`, which keeps the action and
 * reveals the matching button. A tap comes back through `Act`, which opens another page or raises
 * an event for the picker. Nothing here follows the profile, so the picker has to run the setup
 * again after a change.
 */
#include "garage/quick_equip/gear_option.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/destinations.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PowerUpCardOption);
REGISTER_COMPONENT(AmmoOption);

namespace {

int AmountHeldOf(UniqueId id) {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  return inventory.GetAmount(inventory.Find(id));
}

}  // namespace

void GearOption::Wire(Wiring& w) {
  for (const auto& button : {_equipButton, _unequipButton, _buyButton, _openVIPButton})
    w.Click(button, [this] { Act(); });
}

void GearOption::Show(const Look& look) {
  // A lock overrides the action, so a locked item shows none of the four buttons and `ShownAction`
  // gives None.
  _action = look.lockReason.empty() ? look.action : Action::None;
  _tile->Show(look.tile);
  _title->SetText(look.title);
  _rarity->SetActive(!look.rarity.empty());
  _rarity->SetText(look.rarity);
  _rarity->SetColor(ui::ColorOf(look.tile.rarity));
  _description->SetText(look.description);
  _ownedText->SetText(look.total);
  _vipTag->SetActive(look.vip);
  _equipped->SetActive(look.equipped);
  _equipButton->SetActive(_action == Action::Equip);
  _unequipButton->SetActive(_action == Action::Unequip);
  _buyButton->SetActive(_action == Action::Buy);
  _buyButton->SetInteractable(look.canBuy);
  _openVIPButton->SetActive(_action == Action::OpenVip);
  _lock->Show(look.lockReason);
}

void PowerUpCardOption::Setup(const Def<PowerUpCardData>& data, bool isBanned) {
  _data = data;
  const User::LocalProfile& player = App::UserProfile();
  const bool inDeck = std::ranges::count(player.BattleDeck(), data) > 0;
  _countTotal = AmountHeldOf(IdOf(data));
  // Copies taken up by the deck come off the number on the tile: with a limit of 1, a card in the
  // deck and 3 held, it shows x2. The floor of 0 covers a player who holds fewer than the limit.
  _count = inDeck ? std::max(0, _countTotal - PowerUpCardData::MaxEquipCountLimit) : _countTotal;
  // A tank above the card's tier counts too: a tier 3 card is open to the owner of a tier 5 tank,
  // but not to one whose best is tier 2.
  _hasTank = std::ranges::any_of(Catalogue::Current().tanks, [&](const Def<TankData>& tank) {
    return tank->Tier() >= data->Tier() && player.HasTank(tank);
  });
  const RewardItemData reward(data, ItemType::Props, 1);
  // The missing tank is checked before the ban, and it locks even a card in the deck. A banned
  // card stays unlocked while it is in the deck, so that it can be taken out.
  Show({.tile = {.picture = data->Thumbnail(),
                 .rarity = Rewards::RarityOf(reward),
                 .text = fmt::format("x{}", _count)},
        .title = data->Title(),
        .rarity = Rewards::RarityNameOf(*data),
        .description = data->Description(),
        .lockReason = !_hasTank ? LocalizationKey("quickEquip.needsTier").GetLocalized(data->Tier())
                      : isBanned && !inDeck ? LocalizationKey("quickEquip.banned").GetLocalized()
                                            : "",
        .total = LocalizationKey("quickEquip.owned").GetLocalized(_countTotal),
        .action = inDeck             ? Action::Unequip
                  : _countTotal == 0 ? Action::Buy
                                     : Action::Equip,
        .equipped = inDeck,
        .canBuy = QuickEquip::LeadsToStore()});
}

// Equip and Unequip raise the same event; the picker looks at the deck to tell them apart.
void PowerUpCardOption::Act() {
  if (ShownAction() == Action::Buy) return Destinations::ShowChestsWith(*_data);
  EventCardUse.Raise(*this);
}

void AmmoOption::SetUp(const Def<AmmoData>& ammo) {
  _data = ammo;
  const User::LocalProfile& player = App::UserProfile();
  const int amount = AmountHeldOf(IdOf(ammo));
  const bool vip = ammo->Rarity() == "Vip";
  // A slot can be empty, hence the null check before the data is compared.
  const bool equipped = std::ranges::any_of(
      player.EquippedAmmos(), [&](const auto& loaded) { return loaded && loaded->Data() == ammo; });
  int level = 1;
  const bool unlocked = player.AmmoUnlocked(ammo, &level);
  const RewardItemData reward(ammo, ItemType::Ammo, 1);
  // The order of the cases matters: a player without VIP is sent to the VIP page even when he
  // holds none of that ammunition, so Buy is reached only by those who could use it.
  Show({.tile = {.picture = ammo->Thumbnail(),
                 .rarity = Rewards::RarityOf(reward),
                 .text = fmt::format("x{}", amount)},
        .title = ToUpper(ammo->Title()),
        .description = ammo->Description(),
        .lockReason = unlocked ? "" : LocalizationKey("ammoCard.locked").GetLocalized(level),
        .total = LocalizationKey("quickEquip.limit").GetLocalized(ammo->Limit()),
        .action = equipped                  ? Action::None
                  : vip && !player.HasVip() ? Action::OpenVip
                  : amount == 0             ? Action::Buy
                                            : Action::Equip,
        .vip = vip,
        .equipped = equipped});
}

void AmmoOption::Act() {
  if (ShownAction() == Action::Buy) return Destinations::ShowShellsForSale(_data);
  if (ShownAction() == Action::OpenVip)
    return App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
  EventAmmoUse.Raise(*this);
}
