// Fills the action panel and the attribute panels for the selected item, and equips that item.
#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "battle/visual/tank_visual_customs.h"
#include "data/catalogue.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_upgrades.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/attributes/accessory_weapon_info_window.h"
#include "garage/attributes/attributes_info_window.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/customs/decorate_window.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/display/in_slot.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "garage/upgrades/use_part_item_popups.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

namespace {

using CustomsTab = DecorateWindow::ActiveCustomsWindow;

// The player's own item of this definition, or a new one.
template <class Item>
std::shared_ptr<Item> OwnedOrNew(const std::shared_ptr<Item>& item) {
  if (auto owned = App::UserProfile().Inventory().Find<Item>(item->UniqueId())) return owned;
  return std::static_pointer_cast<Item>(item->Data()->CreateItem());
}

// The previewed piece itself if the player owns it, otherwise a new item of the catalogue's
// definition.
template <class Item>
std::shared_ptr<Item> PieceOnOffer(const std::shared_ptr<Item>& previewed, const auto& catalogue) {
  // Compares the id of the single piece, unlike OwnedOrNew. If the player owns two pieces of one
  // decal and previews the second, this returns the second, while OwnedOrNew returns whichever one
  // the inventory finds. Empty ids are excluded, because an unowned preview must not match another
  // item without an id.
  for (const auto& owned : App::UserProfile().Inventory().Items<Item>()) {
    if (owned->Id() == previewed->Id() && !previewed->Id().IsEmpty()) return owned;
  }
  const auto data = catalogue.Get(previewed->UniqueId());
  // If the catalogue has no such definition, the previewed item itself is offered, so the result
  // is not null.
  return data ? std::static_pointer_cast<Item>(data->CreateItem()) : previewed;
}

// Null stands both for a page that does not exist yet and for one that is not active, so callers
// need only one comparison.
CustomsTab OpenCustomsTab() {
  const auto page = ui::Find<DecorateWindow>();
  return page && page->Active() ? page->GetCustomsWinowActive() : CustomsTab::Null;
}

// May be null, so each caller checks it before filling the panel.
BuyButtonWindow* DecoratePanel() { return Windows::BuyDecorateWindow.Find(); }

}  // namespace

AttributesInfoWindow* GarageTankSelectController::AttributesWindow() const {
  return &ui::Get<BuyButtonWindow>()->Attributes();
}

void GarageTankSelectController::Sell(BuyRegionVeding kind) {
  // Stored first, because UpdateBuyRegion and its checks read the kind from this field. Only a
  // tank gives way to the decoration page; a custom, drone or upgrade goes straight to the panels.
  _vendingType = kind;
  if (kind == BuyRegionVeding::Tank) UpdateVendingType();
  UpdateBuyRegion();
}

// While the decoration page is open, the action panel keeps showing the custom that is selected
// there.
void GarageTankSelectController::UpdateVendingType() {
  // The controllers of the other slots must leave the page alone, or they would reset a selection
  // that is not theirs.
  if (App::GarageControllers()->SelectIndex != _tankIndex || OpenCustomsTab() == CustomsTab::Null)
    return;
  ui::Get<DecorateWindow>()->ResetEquippedItem();
}

// Only the selected slot may fill the panels. The upgrade page sells only parts for a tank that the
// player owns, and only the tank itself for one that he does not.
bool GarageTankSelectController::CanRefreshBuyRegion() const {
  const GameScreen::ScreenManager* screens = App::ScreenManager();
  // Without a screen on top there is nothing to decide by, and the checks below use the manager
  // freely.
  if (!screens || !screens->Top()) return false;
  if (App::GarageControllers()->SelectIndex != _tankIndex) return false;
  const auto preview = ui::Find<TankPreviewListWindow>();
  // The preview list can hold back updates with its flag, but only while it is on top.
  if (preview && screens->IsOnTop(preview) && !preview->CanRefreshState) return false;

  const User::LocalProfile& profile = App::UserProfile();
  // Asks for the screen under the popups, so a popup opened over the upgrade page does not make it
  // look closed.
  const bool onUpgrades =
      Screens::CustomsStore == GarageTankSelectControllerList::ScreenUnderPopups();
  const bool onCards = screens->IsOnTop(ui::Find<UsePartUpgradeItemPopup>()) ||
                       screens->IsOnTop(ui::Find<UsePartSpeedupItemPopup>());
  // Upgrades and part cards act on the equipped tank, so another slot must not fill the panel
  // there.
  if ((onUpgrades || onCards) && !IsEquippedSlot()) return false;
  const bool owned = _selected && profile.HasTank(_selected->Data());
  // A tank that the player does not own can only be sold itself; customs and parts for it are
  // refused. With nothing selected this test does not apply.
  if (_vendingType != BuyRegionVeding::Tank && _selected && !owned) return false;
  // Take an owned tank on the upgrade page while parts are being sold: kind Upgrade passes at
  // once, but kind Tank fails every alternative and is refused. Away from that page the second
  // alternative lets every kind through. The store window is asked last, so it is reached only on
  // the upgrade page with an owned tank.
  return _vendingType == BuyRegionVeding::Upgrade || !onUpgrades || !owned ||
         ui::Get<CustomsStoreWindow>()->ActiveSelling() !=
             CustomsStoreWindow::SellingCustom::UpgradeParts;
}

void GarageTankSelectController::UpdateBuyRegion() {
  if (!CanRefreshBuyRegion()) return;
  // Runs before the offer is filled in, and also for None, so the visible panel always matches the
  // current kind.
  ChooseAttributePanel();
  switch (_vendingType) {
    case BuyRegionVeding::Tank:
      return OfferTank();
    case BuyRegionVeding::Decal:
    case BuyRegionVeding::Pattern:
      return OfferCustom();
    case BuyRegionVeding::Upgrade:
      return OfferUpgrade();
    case BuyRegionVeding::Drone:
      return OfferDrone();
    case BuyRegionVeding::Trail:
      return OfferTrail();
    case BuyRegionVeding::ClanCard:
      return OfferClanCard();
    case BuyRegionVeding::None:
      return;
  }
}

// Exactly one of the two attribute panels is active afterwards. The weapon panel needs all the
// conditions at once: upgrades on sale, the accessory weapon chosen in the list, and an equipped
// tank that has such a weapon. If one fails, for example because the list is not built yet, the
// general panel is shown.
void GarageTankSelectController::ChooseAttributePanel() {
  const auto panel = ui::Find<BuyButtonWindow>();
  if (!panel) return;
  const auto list = ui::Find<UpgradeListWindow>();
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  const bool weapon = _vendingType == BuyRegionVeding::Upgrade && list && tank &&
                      list->PartType() == TankPartName::AccessoryWeapon &&
                      tank->Data()->AccessoryWeaponType() != AccessoryWeapon::Null;
  panel->WeaponAttributes().SetActive(weapon);
  panel->Attributes().SetActive(!weapon);
}

void GarageTankSelectController::OfferTank() {
  const auto panel = ui::Find<BuyButtonWindow>();
  if (!_selected || !panel) return;
  // If the player owns this tank, his own copy replaces the previewed one, so the panel describes
  // the tank as he has it.
  const std::shared_ptr<TankItem> tank = OwnedOrNew(_selected);
  panel->Setup(tank, App::UserProfile().EquippedTank(), BuyRegionVeding::Tank);
  const auto page = ui::Find<UpgradeListWindow>();
  // Only an open upgrade page can switch the comparison off. Without that page the tank is set up
  // in the usual way.
  if (page && page->Active() && !page->ShowAttributeComparison())
    panel->Attributes().SetupTankAlone(*tank);
  else
    panel->Attributes().SetupTank(tank, false);
}

// Keeps three items apart: `worn` is on the equipped tank, `offered` is the exact piece for the
// buy button, and `looked` is any copy of the definition, for the attributes.
void GarageTankSelectController::OfferCustom() {
  BuyButtonWindow* panel = DecoratePanel();
  if (!panel) return;
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  std::shared_ptr<IBuyable> worn, offered;
  std::shared_ptr<TankCustomsItem> looked;
  if (_vendingType == BuyRegionVeding::Pattern) {
    if (tank) worn = tank->EquippedPattern();
    if (const auto pattern = std::dynamic_pointer_cast<TankPatternItem>(_selectedCustoms)) {
      offered = PieceOnOffer(pattern, Catalogue::Current().tankPatterns);
      looked = OwnedOrNew(pattern);
    }
  } else {
    if (tank) worn = tank->EquippedDecal();
    if (const auto decal = std::dynamic_pointer_cast<TankDecalItem>(_selectedCustoms)) {
      offered = PieceOnOffer(decal, Catalogue::Current().tankDecals);
      looked = OwnedOrNew(decal);
    }
  }
  // Reached even when the cast fails, for example when a decal is selected while patterns are on
  // sale. The panel then receives null for the offer and the attributes, which replaces what it
  // was given before.
  panel->Setup(offered, worn, _vendingType);
  panel->Attributes().SetupCustom(looked, _vendingType, false);
}

void GarageTankSelectController::OfferUpgrade() {
  const auto panel = ui::Find<BuyButtonWindow>();
  if (!panel) return;
  // An upgrade has no worn counterpart to set against it, hence the null.
  panel->Setup(_buyableUpgrade, nullptr, BuyRegionVeding::Upgrade);
  // Both attribute panels are filled, though only one is visible; ChooseAttributePanel has already
  // decided which.
  panel->WeaponAttributes().SetupUpgrade(_selected, _buyableUpgrade);
  panel->Attributes().SetupUpgrade(_buyableUpgrade);
}

void GarageTankSelectController::OfferDrone() {
  BuyButtonWindow* panel = DecoratePanel();
  // Away from the drone tab the panel is left as it is, whereas OfferTrail sets up a panel without
  // an offer.
  if (!panel || !_selectedDrone || OpenCustomsTab() != CustomsTab::Drones) return;
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  panel->Setup(PieceOnOffer(_selectedDrone, Catalogue::Current().dronePowerUps),
               tank ? tank->EquippedDrone() : nullptr, BuyRegionVeding::Drone);
  panel->Attributes().SetupDrone(OwnedOrNew(_selectedDrone), BuyRegionVeding::Drone, true, false);
}

void GarageTankSelectController::OfferTrail() {
  BuyButtonWindow* panel = DecoratePanel();
  if (!panel) return;
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  const std::shared_ptr<TankTrailItem> worn = tank ? tank->EquippedTrail() : nullptr;
  if (_selectedTrail && OpenCustomsTab() == CustomsTab::Trail) {
    panel->Setup(PieceOnOffer(_selectedTrail, Catalogue::Current().tankTrailDatas), worn,
                 BuyRegionVeding::Trail);
    return panel->Attributes().SetupTrail(OwnedOrNew(_selectedTrail), true);
  }
  // No trail is selected or another tab is open, so the panel gets no offer and shows the figures
  // of the equipped tank instead.
  App::IsAddAttribute() = false;
  panel->Setup(nullptr, worn, BuyRegionVeding::Trail);
  panel->Attributes().SetupTank(tank, false);
}

void GarageTankSelectController::OfferClanCard() {
  const CustomsTab tab = OpenCustomsTab();
  const bool decoration = tab == CustomsTab::ClanCard;
  if (BuyButtonWindow* panel = DecoratePanel();
      panel && (decoration || tab == CustomsTab::ClanCardFlag)) {
    const auto& card = decoration ? _selectedClanCard : _selectedClanCardFlag;
    panel->SetupClanCardAttribute(card);
    panel->Attributes().SetupClanCard(card, true);
  }
  // Set even when there is no panel. It is true only on the decoration tab with a flag selected,
  // so on the flag's own tab it is false.
  App::IsAddAttribute() = decoration && _selectedClanCardFlag;
}

void GarageTankSelectController::EquipTank() {
  if (!_selected) return;
  User::LocalProfile& profile = App::UserProfile();
  // Read once, so the index, the customs and the bar below all refer to the same slot.
  const int slot = App::GarageControllers()->SelectIndex;
  profile.SetEquippedTankIndex(slot);
  profile.SetEquippedTank(_selected);
  // The profile keeps customs by slot, and the tank has fields of its own, so the newly equipped
  // tank must be given those of its slot. The clan's flag and card come from this controller's
  // selection, because the profile's slot lists do not supply them.
  if (const std::shared_ptr<TankItem>& tank = profile.EquippedTank()) {
    tank->SetEquippedDecal(InSlot(profile.EquippedDecals(), slot));
    tank->SetEquippedPattern(InSlot(profile.EquippedPatterns(), slot));
    tank->SetEquippedTrail(InSlot(profile.EquippedTrails(), slot));
    tank->SetEquippedClanCardFlag(_selectedClanCardFlag);
    tank->SetEquippedClanCard(_selectedClanCard);
  }
  // Comes after the customs are on the tank, since the panels read them from the equipped tank.
  Sell(BuyRegionVeding::Tank);
  if (const auto bar = ui::Find<GarageBottonBar>()) bar->ShowTankTroopInfo(slot, _selected);
}

// Unlike EquipTank, this neither hands the slot's customs to the tank nor updates the bottom bar.
void GarageTankSelectController::CustomEquipTank() {
  if (!_selected) return;
  User::LocalProfile& profile = App::UserProfile();
  profile.SetEquippedTankIndex(App::GarageControllers()->SelectIndex);
  profile.SetCustomEquippedTank(_selected);
  Sell(BuyRegionVeding::Tank);
}

// Equipping raises the profile's event, which then updates the model.
void GarageTankSelectController::EquipPattern() {
  App::UserProfile().SetEquippedPattern(
      std::dynamic_pointer_cast<TankPatternItem>(_selectedCustoms));
  // Reads the pattern back from the profile, so the model follows what is equipped there rather
  // than the selection. A selected custom that is not a pattern becomes null in the cast above.
  ApplyPattern(App::UserProfile().EquippedPattern());
  Sell(BuyRegionVeding::Pattern);
}

void GarageTankSelectController::EquipDecal() {
  App::UserProfile().SetEquippedDecal(std::dynamic_pointer_cast<TankDecalItem>(_selectedCustoms));
  ApplyDecal(App::UserProfile().EquippedDecal());
  Sell(BuyRegionVeding::Decal);
}

// An item without an id only represents its definition: the player does not own it.
void GarageTankSelectController::EquipDrone() {
  const bool owned = _selectedDrone && !_selectedDrone->Id().IsEmpty();
  // Previewing a drone that the player does not own therefore equips none. The kind on sale is not
  // changed here, so the panels are refreshed for whatever kind was set last.
  App::UserProfile().SetEquippedDrone(owned ? _selectedDrone : nullptr);
  UpdateBuyRegion();
}

// Follows the same rule as EquipDrone: a trail with an empty id is passed to the profile as null,
// while the selection itself stays, so the panel can still offer it.
void GarageTankSelectController::EquipTrail() {
  const bool owned = _selectedTrail && !_selectedTrail->Id().IsEmpty();
  App::UserProfile().SetEquippedTrail(owned ? _selectedTrail : nullptr);
  UpdateBuyRegion();
}
