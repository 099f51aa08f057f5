// The marks on the tier buttons of the collection. A stronger mark keeps the weaker ones off: new
// in this version, a new accessory weapon, a newly unlocked tank, a discount.
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "data/catalogue.h"
#include "data/tanks/tank_data.h"
#include "garage/collection/collection_marks.h"
#include "garage/collection/tank_collection_cells.h"
#include "garage/collection/tank_collection_window.h"
#include "garage/tank_list/new_tanks.h"
#include "metagame/records/store/special_offer.h"

// Run this before `UnlockNewTankAlert` and `UpgradeDiscountAlert`: both look in `tankAlertData`
// for the tiers entered here and leave them alone. Only the buttons are reset at the start; old
// entries in the table stay.
void TankCollectionWindow::ActiveNewAccessoryWeaponAlert() {
  for (const auto& button : allSelectTierBtns) button->ShowNewWeapon(false);
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    if (!HasNewWeapon(*tank, WeaponMark::Tier)) continue;
    SetAlert(tank->Tier(), CurrentAlertType::AccessoryWeapon);
    if (auto* button = TierButton(tank->Tier())) button->ShowNewWeapon(true);
  }
}

// Fills the list that `SaveLockedLocalTankData` later marks as seen, and lights the tiers that
// have no alert yet.
void TankCollectionWindow::UnlockNewTankAlert() {
  unlockedNewTanksList = NewTanks::Unlocked();
  for (const auto& button : allSelectTierBtns) button->ShowNewUnlockTank(false);
  for (const Def<TankData>& tank : unlockedNewTanksList) {
    if (auto* button = TierButton(tank->Tier()); button && !HasAlert(tank->Tier()))
      button->ShowNewUnlockTank(true);
  }
  // Entered in a second pass, so during the first one `HasAlert` speaks only of alerts set before
  // this method. A tier without a button gets its entry as well.
  for (const Def<TankData>& tank : unlockedNewTanksList)
    if (!HasAlert(tank->Tier())) SetAlert(tank->Tier(), CurrentAlertType::NewTank);
}

// The first offer found in this order is the only one shown. If a tank sale and an upgrade sale
// both run, only the tank sale is drawn, even on tiers that it does not cover.
void TankCollectionWindow::UpgradeDiscountAlert() {
  using enum HandlerResponses::SpecialOfferType;
  for (const auto& button : allSelectTierBtns) button->ShowDisCountObj(false, {});
  const SpecialRemoteOfferManager& offers = App::SpecialRemoteOfferManager();
  for (const auto& [type, text] :
       {std::pair(TANK, _tankDiscountKey), std::pair(UPGRADE, _upgradeDiscountSoftKey),
        std::pair(UPGRADECLAIM, _upgradeDiscountHardKey)}) {
    if (const auto offer = offers.TryGetValue(type)) return SetUpgradeDiscountInfo(*offer, text);
  }
}

void TankCollectionWindow::SetUpgradeDiscountInfo(const HandlerResponses::SpecialRemoteOffer& offer,
                                                  const LocalizationKey& description) {
  // Tiers count from 1, so with 8 buttons this visits 1 to 8, and `TierButton` must find a button
  // for each of them.
  for (int tier = 1; tier <= std::ssize(allSelectTierBtns); ++tier) {
    TankCollectionTierBtnItem& button = *TierButton(tier);
    // The discount gives way to an unlocked tank and to an entry in the table. It makes no entry
    // of its own, so it never holds back another mark.
    if (SpecialRemoteOfferManager::Condition(&offer, tier) && !button.IsShowNewUnlock() &&
        !HasAlert(tier)) {
      button.ShowDisCountObj(true, description.GetLocalized());
    }
  }
}

// Neither reads nor writes `tankAlertData`; the mark depends on the catalogue alone.
void TankCollectionWindow::ShowNewAddTankAlert() {
  for (const auto& button : allSelectTierBtns) button->ShowIsNewAddTank(false);
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    if (auto* button = TierButton(tank->Tier()); button && tank->IsThisVersionNewAdd())
      button->ShowIsNewAddTank(true);
  }
}

// Works on the list from the last `UnlockNewTankAlert`. While that list is empty, nothing is
// marked.
void TankCollectionWindow::SaveLockedLocalTankData() {
  for (const Def<TankData>& tank : unlockedNewTanksList) NewTanks::MarkSeen(*tank);
}

void TankCollectionWindow::ReadAccessoryWeaponRedPoint(int tier, bool all) {
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    // With `all` the tier is ignored and both marks are cleared for every tank. Otherwise only the
    // tier marks of the chosen tier go, and the marks on the cards remain.
    if (all || tank->Tier() == tier) MarkWeaponSeen(*tank, WeaponMark::Tier);
    if (all) MarkWeaponSeen(*tank, WeaponMark::Card);
  }
}
