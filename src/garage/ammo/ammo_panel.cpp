/*
 * Keeps a list of ammunition cards in step with the player's profile. Changes to the inventory,
 * the chosen ammunition or the VIP status lead to `Refresh`, which reads the held shells anew and
 * fills the cards from them.
 */
#include "garage/ammo/ammo_panel.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "core/utils/scene_objects.h"
#include "data/gear/ammo_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "garage/inventory/items/held_item.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AmmoPanelCard);
REGISTER_COMPONENT(AmmoPanel);

// Exactly one of the four buttons is shown, and covers the card.
void AmmoPanelCard::Wire(Wiring& w) {
  w.Click(_buyButton, &AmmoPanelCard::ShowAmmoStore);
  w.Click(_openVIPButton, &AmmoPanelCard::ShowVipStore);
  // This replaces the wiring of the base class and does not call it. A tap on either button
  // therefore opens the quick equip popup, and `EventCardUse` is not raised.
  w.Click(_equipButton, [this] { OnClick(false); });
  w.Click(_equippedButton, [this] { OnClick(false); });
  w.StartsHidden(_vipTag, _deactivatedBg, _lockedPanel);
}

void AmmoPanel::OnCreated() {
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.Inventory().Added.Bind(this, [this](auto&) { Refresh(); });
    profile.Inventory().Removed.Bind(this, [this](auto&) { Refresh(); });
    profile.AmmoChanged.Bind(this, [this](UniqueId) { Refresh(); });
    profile.VipStatusChanged.Bind(this, [this](bool) { Refresh(); });
    // Draws the present state once, since the bindings above react only to later changes.
    Refresh();
  });
}

void AmmoPanel::Refresh() {
  // Changes that arrive while the panel is hidden are skipped; `OnEnabled` catches up on them.
  if (!App::IsValid() || !ActiveInHierarchy()) return;
  const std::vector<HeldItem> shells = Held::On(InventoryTab::Ammo);
  // Cards are reused between calls. With 3 cards and 5 kinds of shells, two more are created.
  while (_ammoCards.size() < shells.size())
    _ammoCards.push_back(&Utils::InstantiateListItem(*_card, *_content));
  for (size_t i = 0; i < shells.size(); ++i) {
    const auto ammo = shells[i].data.As<AmmoData>();
    _ammoCards[i]->SetUp(ammo, shells[i].amount);
    _ammoCards[i]->SetupLocked(ammo);
  }
}
