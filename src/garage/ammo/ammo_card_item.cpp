/*
 * Draws one ammunition card and answers its taps. For the garage, `SetUp` with a definition stores
 * it in `_data` and fills the card, then `RefreshButtonStatus` picks the button from the amount,
 * the equipped shells and the VIP status. For a battle, the other `SetUp` stores the price and
 * size of a pack, and `Refresh` uses that size with the limit in `_data` to colour the amount and
 * block the purchase. The tap handlers work on the same `_data`, so a card must be set up before
 * it can sell or select anything.
 */
#include "garage/ammo/ammo_card_item.h"

#include <algorithm>

#include "app/services.h"
#include "app/session.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/gear/ammo_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "garage/destinations.h"
#include "garage/quick_equip/quick_equip_ammo_popup.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AmmoCardItem);

void AmmoCardItem::Wire(Wiring& w) {
  w.Click(_buyButton, &AmmoCardItem::ShowAmmoStore);
  w.Click(_equipButton, &AmmoCardItem::CardSelected);
  w.Click(_openVIPButton, &AmmoCardItem::ShowVipStore);
  w.StartsHidden(_vipTag, _deactivatedBg, _lockedPanel);
}

// False as long as the card has no data.
bool AmmoCardItem::IsVipAmmo() const { return _data && _data->Rarity() == "Vip"; }

void AmmoCardItem::SetUp(const Def<AmmoData>& data, int amount) {
  // Must come first, because `IsVipAmmo` and `RefreshButtonStatus` read `_data` and not the
  // parameter.
  _data = data;
  ui::ShowOrHide(*_thumb, data->Thumbnail3D());
  _boxBg->SetColor(data->Color());
  _title->SetText(data->Title());
  _amount->SetText(fmt::format("x{}", amount));
  _amount->SetColor(amount < 1 ? ui::Theme::kRed : ui::Theme::kText);
  _vipTag->SetActive(IsVipAmmo());
  _deactivatedBg->SetActive(amount == 0);
  if (_buyButtonText) _buyButtonText->SetText((IsVipAmmo() ? _getItKey : _buyKey).GetLocalized());
  if (_waysToObtainText) _waysToObtainText->SetText(data->WaysToObtainDescription());
  RefreshButtonStatus(amount);
}

void AmmoCardItem::SetupLocked(const Def<AmmoData>& data) {
  int level = 0;
  // `level` is filled in by the call and goes into the text of a locked card.
  _unlocked = App::UserProfile().AmmoUnlocked(data, &level);
  _lockedPanel->SetActive(!_unlocked);
  if (!_unlocked) _lockTipsText->SetText(lockedLevelKey.GetLocalized(level));
}

void AmmoCardItem::RefreshButtonStatus(int amount) {
  const User::LocalProfile& profile = App::UserProfile();
  // Shells are matched by their id, and empty slots are skipped.
  const bool equipped = std::ranges::any_of(profile.EquippedAmmos(), [&](const auto& ammo) {
    return ammo && _data && ammo->UniqueId() == _data->UniqueId();
  });
  const bool spare = amount > 0 && !equipped;
  // VIP shells that are already equipped still show the equipped button without VIP, since `spare`
  // is then false. With 3 VIP shells that are not equipped and no VIP, only the button to the VIP
  // store shows.
  const bool needsVip = IsVipAmmo() && !profile.HasVip();
  if (_buyButton) _buyButton->SetActive(amount == 0);
  if (_equippedButton) _equippedButton->SetActive(amount > 0 && equipped);
  if (_equipButton) _equipButton->SetActive(spare && !needsVip);
  if (_openVIPButton) _openVIPButton->SetActive(spare && needsVip);
}

void AmmoCardItem::SetUp(int hardCurrencyAmount, int packageBulletAmount) {
  _hardCurrencyPackageCostNumber = hardCurrencyAmount;
  _packageBulletAmountNumber = packageBulletAmount;
  if (_hardCurrencyPackageCost)
    _hardCurrencyPackageCost->SetText(std::to_string(hardCurrencyAmount));
  if (_packageBulletAmount) _packageBulletAmount->SetText(fmt::format("x{}", packageBulletAmount));
  if (_buyInGamePack) _buyInGamePack->SetActive(packageBulletAmount > 0);
}

void AmmoCardItem::Refresh(int amount) {
  // A pack must fit as a whole. With a limit of 20 and packs of 5, 15 shells still leave room, and
  // 16 count as full.
  const bool full = _data && amount + _packageBulletAmountNumber > _data->Limit();
  using namespace ui::Theme;
  // Full takes precedence over low. With the default `_minValue`, 4 shells are gold and 5 are
  // plain.
  const Color color = full ? kRed : amount < _minValue ? kGold : kText;
  _title->SetColor(color);
  _amount->SetColor(amount == 0 ? kRed : color);
  _amount->SetText(fmt::format("x{}", amount));
  // `std::exchange` stores the new state and returns the old one, so the pulse starts or stops
  // only when the state changes and repeated calls do not restart it.
  if (const bool alarms = amount == 0 && !full; std::exchange(_alarms, alarms) != alarms)
    alarms ? ui::Animate(_amount->Object(), "pulse") : ui::StopAnimating(_amount->Object());
  if (_buyInGamePack) _buyInGamePack->SetInteractable(!full);
}

void AmmoCardItem::OnClick(bool onlySelection) {
  if (!_data) return;
  if (onlySelection) return OnSelected.Raise(_data);
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(ui::Get<QuickEquipAmmoPopup>());
}

void AmmoCardItem::CardSelected() {
  ui::Sounds().PlayBackButton();
  // Passes the card itself, so that a listener can read `Data()` from it.
  EventCardUse.Raise(*this);
}

void AmmoCardItem::ShowVipStore() {
  ui::Sounds().PlayOpenStore();
  App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
}

void AmmoCardItem::ShowAmmoStore() {
  if (_data) Destinations::ShowShellsForSale(_data);
}
