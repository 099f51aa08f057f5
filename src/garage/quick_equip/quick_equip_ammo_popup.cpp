/*
 * Lists the special ammunition and puts the tapped kind into the chosen slot. The options are
 * created once from the catalogue; after that, `Refresh` brings them and the slot cards up to date
 * whenever the profile reports a change, another slot is chosen or ammunition is equipped.
 */
#include "garage/quick_equip/quick_equip_ammo_popup.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "engine/world/component_class.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "garage/quick_equip/gear_option.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(QuickEquipAmmoPopup);

void QuickEquipAmmoPopup::Wire(Wiring& w) {
  w.Click(_storeButton, [] {
    ui::Get<StoreWindow>()->ShowAmmo();
    App::ScreenManager()->ShowScreen(Screens::Store);
  });
  for (const auto& card : _equipCards)
    w.On(card->EventAmmoSelected, [this](EquipAmmoCardItem& chosen) { Show(chosen.slot); });
}

void QuickEquipAmmoPopup::OnCreated() {
  Window::OnCreated();
  // The cards learn their slot from their position, and `Refresh` compares that number with the
  // chosen slot to mark one of them.
  for (int slot = 0; const auto& card : _equipCards) card->slot = slot++;
  for (const Def<AmmoData>& ammo : Catalogue::Current().ammo) {
    // Standard ammunition and kinds tied to a weapon are left out of the list.
    if (ammo->Standard() || ammo->WeaponType() != AccessoryWeapon::Null) continue;
    AmmoOption& item = Utils::InstantiateListItem(*_ammoItem, *_content);
    item.EventAmmoUse.Bind(this, &QuickEquipAmmoPopup::EquipAmmo);
    item.SetUp(ammo);
    _items.push_back(&item);
  }
  // The bindings belong to one profile, so they are made inside the callback, which also refreshes
  // to show that profile's state.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipStatusChanged.Bind(this, [this](bool) { Refresh(); });
    profile.DisboardVipAmmoAction.Bind(this, [this](int) { Refresh(); });
    profile.AmmoChanged.Bind(this, [this](UniqueId) { Refresh(); });
    Refresh();
  });
}

void QuickEquipAmmoPopup::Show() {
  Window::Show();
  Refresh();
}

void QuickEquipAmmoPopup::Show(int slotClicked) {
  _slotClicked = slotClicked;
  Refresh();
}

void QuickEquipAmmoPopup::Refresh() {
  for (const auto& card : _equipCards) {
    card->Refresh();
    card->SetSelected(card->slot == _slotClicked);
  }
  for (const Ref<AmmoOption>& item : _items) item->SetUp(item->Data());
}

void QuickEquipAmmoPopup::EquipAmmo(AmmoOption& item) {
  User::LocalProfile& player = App::UserProfile();
  const auto spare = player.GetCanEquippedAmmos();
  const auto found = std::ranges::find(spare, item.Data(), &AmmoItem::Data);
  // Without a spare item of this kind, or with a slot beyond those the profile has, the tap
  // changes nothing.
  if (found == spare.end() || _slotClicked >= std::ssize(player.EquippedAmmos())) return;
  player.EquippedAmmo(_slotClicked, *found);
  Refresh();
}
