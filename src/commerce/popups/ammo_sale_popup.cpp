/*
 * Fills the view that the ammunition popups share and keeps the chosen number of batches in range.
 * Changes of the inventory, the currencies or the VIP status, and each opening, lead to
 * `SetupVisual`, which ends in `ChangeCurrentMultiple`. That method clamps the number, sets the
 * buttons and then calls the subclass's `ShowPrice`, so the price is built from a corrected
 * number. Both methods return while `_ammo` is null, before they ask the subclass for `Batch` or
 * `Room`.
 */
#include "commerce/popups/ammo_sale_popup.h"

#include "app/menus/follow_profile.h"
#include "app/overlays.h"
#include "app/session.h"
#include "data/gear/ammo_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/text/text.h"
#include "garage/ammo/ammo_card_item.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/theme.h"
#include "ui/wiring.h"

namespace {

constexpr int kKeepMultiple = 2;

}  // namespace

void AmmoSalePopup::Wire(Wiring& w) {
  w.Click(_reduceButton, [this] { ChangeCurrentMultiple(-1); });
  w.Click(_addButton, [this] { ChangeCurrentMultiple(1); });
  w.Click(_maxButton, [this] { ChangeCurrentMultiple(0); });
  w.Click(_buyButton, &AmmoSalePopup::Buy);
}

void AmmoSalePopup::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // A hidden popup can skip these events, because `OnEnabled` fills the view again at the next
    // opening.
    const auto refresh = [this] {
      if (ActiveInHierarchy()) SetupVisual();
    };
    profile.Inventory().Added.Bind(this, refresh);
    profile.Inventory().Removed.Bind(this, refresh);
    profile.SoftCurrencyChanged.Bind(this, refresh);
    profile.HardCurrencyChanged.Bind(this, refresh);
    profile.VipStatusChanged.Bind(this, [refresh](bool) { refresh(); });
    refresh();
  });
}

void AmmoSalePopup::OnEnabled() {
  Window::OnEnabled();
  ReSetMultiple();
}

void AmmoSalePopup::ReSetMultiple() {
  currentMultipleTemp = 1;
  SetupVisual();
}

int AmmoSalePopup::ShellsHeld() const {
  return App::UserProfile().Inventory().GetAmount(*_ammo->CreateItem());
}

int AmmoSalePopup::Room() const { return std::max(_ammo->Limit() - ShellsHeld(), 0); }
// The division drops a batch that fits only in part: room for 95 shells in batches of 30 gives 3.
// The inner `max` keeps an empty batch from dividing by zero.
int AmmoSalePopup::MaxMultiple() const { return std::max(Room() / std::max(Batch(), 1), 1); }

void AmmoSalePopup::SetupVisual() {
  if (!_ammo) return;
  _ammoCard->SetUp(_ammo, ShellsHeld());
  _ammoCard->SetupLocked(_ammo);
  _title->SetText(ToUpper(_ammo->Title()));
  _description->SetText(_ammo->Description());
  // The store also sells ammunition that the player can't use yet, so the popup shows the required
  // level.
  int level = 0;
  const bool unlocked = App::UserProfile().AmmoUnlocked(_ammo, &level);
  _maxText->SetText(unlocked ? _maxKey.GetLocalized(_ammo->Limit())
                             : _lockedKey.GetLocalized(level));
  _maxText->SetColor(unlocked ? ui::Theme::kFaint : *ui::Theme::ColorNamed("amber"));
  _subWeaponMark->SetActive(_ammo->WeaponType() != AccessoryWeapon::Null);
  // The room may have shrunk since the choice was made, so the number is clamped again. With
  // batches of 10, a choice of 5 and room for 30, it drops to 3.
  ChangeCurrentMultiple(kKeepMultiple);
}

void AmmoSalePopup::ChangeCurrentMultiple(int step) {
  if (!_ammo) return;
  const int most = MaxMultiple();
  const int wanted = step == 0 ? most : currentMultipleTemp + (std::abs(step) == 1 ? step : 0);
  currentMultipleTemp = Clamp(wanted, 1, most);
  const int chosen = Batch() * currentMultipleTemp;
  _currentMultipleText->SetText(HasSpace() ? fmt::format("{}/{}", chosen, Room())
                                           : LocalizationKey("store.full").GetLocalized());
  _addButton->SetInteractable(currentMultipleTemp != most);
  _maxButton->SetInteractable(currentMultipleTemp != most);
  _reduceButton->SetInteractable(currentMultipleTemp != 1);
  ShowPrice();
}

std::string AmmoSalePopup::Caption() const {
  return _captionKey.GetLocalized(Batch() * currentMultipleTemp);
}

// Tests the inventory's room and not the subclass's narrower `Room`, so a purchase limit is not
// reported as missing space. Since the number is at least 1, a batch of 30 with room for 20
// returns false.
bool AmmoSalePopup::HasSpace() const {
  return Batch() * currentMultipleTemp <= AmmoSalePopup::Room();
}

bool AmmoSalePopup::CheckSpace() const {
  if (HasSpace()) return true;
  App::ShowErrorMessage(_noSpaceLeftKey.GetLocalized());
  return false;
}
