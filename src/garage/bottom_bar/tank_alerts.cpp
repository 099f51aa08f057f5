/*
 * Works out which marks about tanks and upgrades the bar shows. `TankViewAlert` looks at the
 * catalogue and the whole inventory and picks one state for the tank store's marks, whereas
 * `TanKTroopAlertShow` and `TankUpgradeClaimTip` look at the equipped tanks alone. News about
 * unlocked tanks depends on a list that `RememberLockedTanks` stores early in the player's career.
 * News about weapons depends on a setting for each tank, written once the news has been read.
 * `TanKTroopAlertShow` also leaves behind the slots that the upgrade button opens.
 */
#include "app/catalogue.h"
#include "app/session.h"
#include "app/shared/show_rules.h"
#include "data/tanks/tank_item.h"
#include "engine/storage/settings.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/tank_list/new_tanks.h"
#include "garage/troop/upgrade_news.h"
#include "garage/upgrades/customs_store_window.h"
#include "platform/environment/app_environment.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace {

const auto& AllTanks() { return Catalogue::Current().tanks; }

// A tank is locked if the player lacks it and misses either its rank or its medals. VIP plays no
// part here, unlike in `SetCanBuyTank`.
bool IsLockedTank(const Def<TankData>& tank) {
  const User::LocalProfile& profile = App::UserProfile();
  return !profile.HasTank(tank) && (!profile.IsRankUnlocked(&*tank) ||
                                    !profile.HasMedalRequirements(tank->MedalsRequirements()));
}

// The version is part of the key, so a tank whose accessory weapon version changes has an unread
// key again and its mark returns.
std::string WeaponSeenKey(const TankData& tank) {
  return App::Env().PublicGUID() + "_newAccessoryWeaponForHome_" +
         tank.VersionAdditionForAccessoryWeapon();
}

}  // namespace

// The tanks' cards take a tank off this list when the player first sees it unlocked.
void GarageBottonBar::RememberLockedTanks() {
  const User::LocalProfile& profile = App::UserProfile();
  // The list is rewritten while the player has 0 or 1 battles. From the second battle on it is
  // left alone, so that tanks unlocked since then can still be told from those that were open at
  // the start.
  if (profile.Id().IsEmpty() || profile.Stats().Battles > 1) return;
  std::vector<Def<TankData>> locked;
  for (const Def<TankData>& tank : AllTanks())
    if (!tank->SpecialAcquisitionTank() && IsLockedTank(tank)) locked.push_back(tank);
  NewTanks::Remember(locked);
}

GarageBottonBar::TankViewAlertState GarageBottonBar::TankViewAlert() const {
  using enum TankViewAlertState;
  // The checks run from the most to the least important, and the first that applies wins.
  if (std::ranges::any_of(AllTanks(), [](const auto& tank) { return tank->IsThisVersionNewAdd(); }))
    return NewAddTank;
  if (NewAccessoryWeaponForAllTank()) return NewAddAccessoryWeapon;
  // These two are collected over the whole inventory instead of returned at once, because a later
  // tank may have a finished upgrade, which matters more.
  bool affordable = false, running = false;
  for (const auto& tank : App::UserProfile().Inventory().Items<TankItem>()) {
    const UpgradeNews news = UpgradeNews::Of(tank);
    if (news.arrived) return ArrivedUpgrade;
    affordable |= news.Affordable();
    running |= news.running;
  }
  if (!NewTanks::Unlocked().empty()) return UnlockedNewTank;
  // With one tank's upgrade running and another's affordable, the result is `CanUpgrade`.
  return affordable ? CanUpgrade : running ? UpgradIng : None;
}

void GarageBottonBar::ShowInitTankNewAddAlert() {
  using enum TankViewAlertState;
  const TankViewAlertState due = TankViewAlert();
  // `CanShowNotications` can suppress the marks below, but the weapon mark uses `due` and shows
  // regardless of it.
  const TankViewAlertState shown = App::CanShowNotications() ? due : None;
  newAccessoryWeaponAlertGo->SetActive(due == NewAddAccessoryWeapon);
  _newAddTank->SetActive(shown == NewAddTank);
  _arrivedUpgrade->SetActive(shown == ArrivedUpgrade);
  _unlockedNewTankAlert->SetActive(shown == UnlockedNewTank);
  _canUpgradeT->SetActive(shown == CanUpgrade);
  _UpgradIngT->SetActive(shown == UpgradIng);
}

bool GarageBottonBar::NewAccessoryWeaponForAllTank() {
  return std::ranges::any_of(AllTanks(), [](const Def<TankData>& tank) {
    // A tank counts as news until `ReadNewAccessoryWeaponAlert` has stored something under its
    // key.
    return tank->HasNewRedPointForAccessoryWeapon() &&
           Service<Settings>().GetString(WeaponSeenKey(*tank)).empty();
  });
}

void GarageBottonBar::ReadNewAccessoryWeaponAlert() {
  for (const Def<TankData>& tank : AllTanks()) {
    if (tank->HasNewRedPointForAccessoryWeapon())
      Service<Settings>().SetString(WeaponSeenKey(*tank),
                                    tank->VersionAdditionForAccessoryWeapon());
  }
}

std::vector<Def<TankData>> GarageBottonBar::SetCanBuyTank() {
  const User::LocalProfile& profile = App::UserProfile();
  const bool hasVip = profile.HasVip();
  std::vector<Def<TankData>> tanks;
  for (const Def<TankData>& tank : AllTanks()) {
    // Medals are not tested here. A premium tank is listed just for a player who has VIP.
    if (profile.IsRankUnlocked(&*tank) && (hasVip || !tank->RequiresPremium()) &&
        !profile.HasTank(tank))
      tanks.push_back(tank);
  }
  return tanks;
}

void GarageBottonBar::TanKTroopAlertShow() {
  std::vector<UpgradeNews> troop;
  // Empty slots get an entry as well, so that a position in `troop` equals the slot's number.
  for (const auto& tank : App::UserProfile().EquippedTanks())
    troop.push_back(UpgradeNews::Of(tank));
  const auto firstSlot = [&](auto has) -> std::optional<int> {
    const auto found = std::ranges::find_if(troop, has);
    return found == troop.end() ? std::nullopt : std::optional<int>(found - troop.begin());
  };
  const auto arrived = firstSlot(&UpgradeNews::arrived), running = firstSlot(&UpgradeNews::running);
  const auto affordable = firstSlot(&UpgradeNews::Affordable);
  const auto& tanks = App::UserProfile().EquippedTanks();
  const auto isTank = [](const std::shared_ptr<TankItem>& tank) { return tank != nullptr; };
  // The fallback when no tank has news: the first slot that holds a tank. With slot 0 empty and
  // slot 1 filled it is 1.
  const auto first = static_cast<int>(std::ranges::find_if(tanks, isTank) - tanks.begin());
  equippedTanksClaimIndex = arrived.value_or(first);
  equippedTanksBuyIndex = affordable.value_or(first);

  // The commander can make this true while no tank has anything to claim. The upgrade button then
  // opens the fallback slot.
  canClain = arrived || CustomsStoreWindow::isCommanderCanActive();
  const bool canBuy = affordable || CustomsStoreWindow::isCommanderCanUp();
  const bool inUpgrade = running || CustomsStoreWindow::isCommanderInUpIng();
  const bool shows = App::CanShowNotications();
  // At most one of the three marks shows: a claim hides a purchase, and both hide a running
  // upgrade. `canClain` itself ignores `shows`, because the button needs it even when marks are
  // suppressed.
  _arrivedCustom->SetActive(shows && canClain);
  _canUpgrade->SetActive(shows && !canClain && canBuy);
  _UpgradIng->SetActive(shows && !canClain && !canBuy && inUpgrade);
}

void GarageBottonBar::TankUpgradeClaimTip() {
  // Clearing first means that a player below the required level, or a slot beyond the equipped
  // tanks, keeps no old tip.
  CloseTankTip();
  const User::LocalProfile& profile = App::UserProfile();
  if (profile.Level() < App::TankTipUnlockLevel()) return;
  for (size_t slot = 0; slot < std::min(_slots.size(), profile.EquippedTanks().size()); ++slot) {
    const UpgradeNews news = UpgradeNews::Of(profile.EquippedTanks()[slot]);
    _slots[slot]->claimTip->SetActive(news.arrived);
    // A slot shows one tip at most, and a finished upgrade goes before an affordable one.
    _slots[slot]->upgradeTip->SetActive(!news.arrived && news.Affordable());
  }
}

void GarageBottonBar::CloseTankTip() {
  for (const Ref<TroopSlotView>& view : _slots) {
    view->claimTip->SetActive(false);
    view->upgradeTip->SetActive(false);
  }
}
