// What the action panel's buttons do. Other classes handle prices, orders and the profile.
#include "app/catalogue.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/profile_sync.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/store/store.h"
#include "commerce/store/window/store_window.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "data/activity/activity.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/progress/player_level_data.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/base/enum_names.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/action_panel/clan_help_buttons.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/customs/decorate_window.h"
#include "garage/destinations.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/home/garage_home.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "garage/upgrades/use_part_item_popups.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/widgets/motion/feedback.h"

namespace {

using States = BuyRegionStates;
using Kinds = BuyRegionVeding;

// Needs the garage controllers to exist, as the result is dereferenced without a test.
GarageTankSelectController& Selector() {
  return *App::GarageControllers()->GarageTankSelectController();
}

// Null means that the state has no tip, and StateTipFunction() then shows nothing.
const char* TipOf(States state) {
  switch (state) {
    case States::Buy:
      return "upgrades.tip.bought";
    case States::Equip:
      return "upgrades.tip.equipped";
    case States::Replace:
      return "upgrades.tip.replaced";
    case States::Remove:
      return "upgrades.tip.removed";
    default:
      return nullptr;
  }
}

LocalizationKey ReplaceQuestion(Kinds kind) {
  switch (kind) {
    case Kinds::Decal:
      return "upgrades.replace.decal";
    case Kinds::Pattern:
      return "upgrades.replace.pattern";
    case Kinds::Drone:
      return "upgrades.replace.drone";
    case Kinds::Trail:
      return "upgrades.replace.trail";
    default:
      return "upgrades.replace.clanCard";
  }
}

template <class T>
bool IsWorn(const std::vector<std::shared_ptr<T>>& slots, UniqueId id) {
  return std::ranges::any_of(slots, [&](const auto& worn) { return worn && worn->Id() == id; });
}

}  // namespace

// ---- Buying.

void BuyButtonWindow::BuyItem() {
  // The sound comes before the time checks, so a tap that is dropped below is still heard.
  ui::Sounds().PlaySideBarButtons();
  switch (_currentVending) {
    case Kinds::Tank:
      Selector().BuyTank();
      break;
    case Kinds::Upgrade:
      // The field holds the moment from which taps count again: with 12.0 stored, a tap at 11.8 is
      // dropped and one at 12.0 goes through. Returning instead of breaking also keeps
      // PressedBuyButton from being raised.
      if (Time::Real() < _lastUpgradePartsTime) return;
      Selector().BuyUpgrade();
      break;
    case Kinds::Drone:
      Selector().BuyDrone();
      break;
    case Kinds::Trail:
      Selector().BuyTrail();
      break;
    case Kinds::Decal:
    case Kinds::Pattern:
      if (Time::Real() < _lastBuyCustomsTime) return;
      Selector().BuyCustoms();
      break;
    case Kinds::None:
    case Kinds::ClanCard:
      break;
  }
  PressedBuyButton.Raise(_currentVending);
}

// Drones and trails have no purchase of this sort; for them only the sound and the event remain.
void BuyButtonWindow::BuyItemWithoutConfirmation() {
  ui::Sounds().PlaySideBarButtons();
  if (_currentVending == Kinds::Decal || _currentVending == Kinds::Pattern)
    Selector().BuyCustomsWithoutConfirmation();
  else if (_currentVending == Kinds::Upgrade)
    Selector().BuyUpgradeWithoutConfimation();
  else if (_currentVending == Kinds::Tank)
    Selector().BuyTankWithoutConfirmation();
  PressedBuyButton.Raise(_currentVending);
}

// Currencies other than these two stay silent.
void BuyButtonWindow::PlayBuySound(Currency currency) {
  if (currency == Currency::Soft) ui::Sounds().PlayCoinsBuySpendButton();
  if (currency == Currency::Hard) ui::Sounds().PlayDiamondsBuySpendButton();
}

void BuyButtonWindow::Success(const OrderPtr& order) {
  _flashFeedback->Flash();
  SuccessOnBuying.Raise(order);
  if (App::UserProfile().HasTeam()) App::TryUpdateEquippedTanks();
}

// Only upgrades have a list to refresh, and its window may not be there.
void BuyButtonWindow::RefreshLists() {
  if (_currentVending != Kinds::Upgrade) return;
  if (const auto list = ui::Find<UpgradeListWindow>()) list->RefreshList();
}

// ---- Claiming.

void BuyButtonWindow::ClaimOrder() {
  ui::Sounds().PlayClaimUpgrade();
  Claim(_order, false, {});
}

// Differs from ClaimOrderWithoutConfirmation() only in the flag that lets the store ask the player
// first.
void BuyButtonWindow::ClaimOrder(const OrderPtr& order, std::function<void(bool)> callback) {
  ui::Sounds().PlayDiamondsBuySpendButton();
  Claim(order, false, std::move(callback));
}

void BuyButtonWindow::ClaimOrderWithoutConfirmation(const OrderPtr& order,
                                                    std::function<void(bool)> callback) {
  ui::Sounds().PlayDiamondsBuySpendButton();
  Claim(order, true, std::move(callback));
}

// Every way of claiming ends here. A null order does nothing, and the callback is then not called
// either.
void BuyButtonWindow::Claim(OrderPtr order, bool skipConfirmation,
                            std::function<void(bool)> callback) {
  if (!order) return;
  // The panel may be gone by the time the store answers, so the closure holds its own handle and
  // tests it before each use. It also holds the order, since _order may have changed or been
  // cleared by then.
  const auto ended = [self = Ref(this), order, callback](bool claimed) {
    if (!claimed && App::ScreenManager()) {
      // The popup is told the panel's current state by name, or WaitingDelivery if the panel no
      // longer exists.
      Windows::CurrencyAlertPopup->SetCurrencyHC(
          *order, std::string(EnumName(self ? self->_currentState : States::WaitingDelivery)));
      App::ScreenManager()->AppendWindow(Windows::CurrencyAlertPopup);
    }
    // The caller is told what the order's own state says, not the flag that the store passed in.
    if (callback) callback(order->State() == OrderState::Claimed);
    if (self) self->RefreshLists();
  };
  App::Store().ClaimOrder(order, skipConfirmation, ended, ::Store::Accelerate::TankUpgrade);
}

void BuyButtonWindow::RequestHelpForClan() { _clanHelp->RequestHelp(); }

void BuyButtonWindow::OpenPartItemPop() {
  if (_currentState == States::MaxedUpgrade) return;
  // In the Buy state the popup for upgrade items opens, in the others the one for speeding up.
  // Both are held as the same type so that one Setup() call serves them.
  const Ref<UsePartUpgradeItemPopup> popup =
      _currentState == States::Buy
          ? ui::Get<UsePartUpgradeItemPopup>()
          : Ref<UsePartUpgradeItemPopup>(ui::Get<UsePartSpeedupItemPopup>().Get());
  popup->Setup(_tankUnlockingInfo, nullptr, _currentVending);
  App::ScreenManager()->AppendWindow(popup);
}

// ---- Wearing.

void BuyButtonWindow::EquipItem() {
  ui::Sounds().PlaySideBarButtons();
  switch (_currentVending) {
    case Kinds::Tank:
      // Tanks and upgrades return at once and so skip the tip at the end.
      return Selector().EquipTank();
    case Kinds::Upgrade:
      // An upgrade isn't worn, so this button goes the same way as buying one.
      return Selector().BuyUpgrade();
    case Kinds::Decal:
      Selector().EquipDecal();
      break;
    case Kinds::Pattern:
      Selector().EquipPattern();
      break;
    case Kinds::Drone:
      Selector().EquipDrone();
      break;
    case Kinds::Trail:
      Selector().EquipTrail();
      break;
    case Kinds::ClanCard:
      App::ClanStoreManager().ApplyClanCard(_clanCard, App::GarageControllers()->SelectIndex);
      break;
    case Kinds::None:
      return;
  }
  // ReplaceNow() clears canTip first, so that a replacement isn't announced as equipping as well.
  if (canTip) StateTipFunction(States::Equip);
}

// The player is asked when something that is worn would be taken off or moved.
bool BuyButtonWindow::NeedsConfirmation() const {
  const User::LocalProfile& profile = App::UserProfile();
  const auto* gear = dynamic_cast<const TimedGearItem*>(_tankUnlockingInfo.get());
  switch (_currentVending) {
    case Kinds::Decal:
      return gear && profile.EquippedDecal() && IsWorn(profile.EquippedDecals(), gear->Id());
    case Kinds::Pattern:
      return gear && profile.EquippedPattern() && IsWorn(profile.EquippedPatterns(), gear->Id());
    case Kinds::Drone:
      return gear && IsWorn(profile.EquippedDrones(), gear->Id());
    case Kinds::Trail:
      return gear && profile.EquippedTrail();
    case Kinds::ClanCard:
      return _clanCard &&
             std::ranges::any_of(App::ClanStoreManager().GetCurrentEquipClanCards(
                                     App::GarageControllers()->SelectIndex),
                                 [&](const std::shared_ptr<SocialCardItem>& worn) {
                                   // Cards are compared by type, not by identity: a worn card of
                                   // the same type is enough to ask.
                                   return worn->Data()->Type() == _clanCard->Data()->Type();
                                 });
    default:
      return false;
  }
}

void BuyButtonWindow::Replace() {
  // Leans on the order of the enumerators in BuyRegionVeding: a kind placed before Decal would be
  // ignored here.
  if (_currentVending < Kinds::Decal || _currentVending == Kinds::Upgrade) return;
  if (!NeedsConfirmation()) return ReplaceNow();
  PopUp::Build()
      .WithNoYes(LocalizationKey("upgrades.replace.title"), ReplaceQuestion(_currentVending),
                 [self = Ref(this)] {
                   // The popup can outlast the panel, hence the test.
                   if (self) self->ReplaceNow();
                 })
      .Show();
}

// The order matters. Say this tank wears drone A and the tank in slot 2 wears B, which is chosen.
// Unequip() frees slot 2 and returns 2, ReplaceOtherSlot() puts A there while EquippedDrone() is
// still A, and only then does EquipItem() put B on this tank. Equipping earlier would lose A.
void BuyButtonWindow::ReplaceNow() {
  // Mutes the tips of Unequip() and EquipItem(); StateTipFunction() at the end turns them on again
  // and shows a single one.
  canTip = false;
  // A clan card skips Unequip(), which would apply it with index -1; EquipItem() applies it to the
  // selected tank directly.
  const int from = _currentVending == Kinds::ClanCard ? -1 : Unequip();
  ReplaceOtherSlot(from);
  EquipItem();
  StateTipFunction(States::Replace);
}

// Returns the slot that a drone or a trail was taken from, or -1 if there is none. Decals and
// patterns also return -1, so they show their tip here, while UnequipClick() does it for the other
// two.
int BuyButtonWindow::Unequip() {
  User::LocalProfile& profile = App::UserProfile();
  const auto* gear = dynamic_cast<const TimedGearItem*>(_tankUnlockingInfo.get());
  if (_currentVending == Kinds::ClanCard) App::ClanStoreManager().ApplyClanCard(_clanCard, -1);
  if (!gear) return -1;
  switch (_currentVending) {
    case Kinds::Drone:
      return profile.UnequipDronesById(gear->Id());
    case Kinds::Trail:
      return profile.UnequipTrailsById(gear->Id());
    case Kinds::Decal:
    case Kinds::Pattern:
      profile.UnequipCustomsById(gear->Id());
      if (canTip) StateTipFunction(States::Remove);
      return -1;
    default:
      return -1;
  }
}

// Exchanges the drones of two tanks: the other tank gets the drone that this tank has worn.
void BuyButtonWindow::ReplaceOtherSlot(int index) const {
  User::LocalProfile& profile = App::UserProfile();
  const std::shared_ptr<DroneItem> own = profile.EquippedDrone();
  // If this tank wore no drone there is nothing to hand over, and the other slot stays as
  // Unequip() left it.
  if (index < 0 || _currentVending != Kinds::Drone || !own) return;
  // The drone is recorded twice, in the profile's list and on the tank itself, and both must
  // agree. The two lists are checked separately, as their lengths may differ.
  if (index < std::ssize(profile.EquippedDrones())) profile.EquippedDrones()[index] = own;
  if (index < std::ssize(profile.EquippedTanks()) && profile.EquippedTanks()[index])
    profile.EquippedTanks()[index]->SetEquippedDrone(own);
}

void BuyButtonWindow::UnequipClick() {
  const bool isDrone = _currentVending == Kinds::Drone;
  // Slot 0 is a valid result, so the test is for zero or more.
  if (Unequip() >= 0 && (isDrone || _currentVending == Kinds::Trail))
    StateTipFunction(States::Remove);
  if (const auto page = ui::Find<DecorateWindow>(); page && isDrone) page->CheckDroneSkill();
}

// Turns tips on again even for a state that has none.
void BuyButtonWindow::StateTipFunction(States state) {
  canTip = true;
  if (const char* tip = TipOf(state))
    App::GameEventsController().PlainTextPrompt(LocalizationKey(tip).GetLocalized());
}

// ---- Other pages.

void BuyButtonWindow::OpenTechTree() {
  // The first tech unlock above the player's level stops the way: with an unlock at level 6, a
  // player at level 5 gets the prompt naming 6, and one at level 6 passes.
  for (const User::FunctionUnlockLocalData& unlock : App::Activity().FunctionUnlockData) {
    if (unlock.type != User::FunctionUnlockLocalData::Type::Tech || !unlock.levelData) continue;
    if (App::UserProfile().Level() >= unlock.levelData->Level()) continue;
    return App::GameEventsController().UnlockTankSlot(
        LocalizationKey("upgrades.techLocked").GetLocalized(unlock.levelData->Level()));
  }
  if (_tankData) Destinations::ShowTechTree(_tankData);
}

void BuyButtonWindow::OpenGarage() {
  const auto* gear = dynamic_cast<const TimedGearItem*>(_tankUnlockingInfo.get());
  _currentVending = Kinds::Tank;
  Back();
  App::ScreenManager()->ShowScreen(Screens::GarageHome);
  // For anything but gear the home screen opens without looking for a tank of a tier.
  if (gear) Destinations::ShowTankOfTier(gear->RequiredTier());
}

void BuyButtonWindow::OpenVipStore() {
  ui::Sounds().PlayOpenStore();
  App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
}

void BuyButtonWindow::GotoVipStore() { App::GoToMenus(App::MenusScreen::PremiumStore); }

void BuyButtonWindow::ShowPremiumStore() {
  // The store's page is chosen before the screen is shown.
  ui::Get<StoreWindow>()->ShowPremiumFromCoins();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

void BuyButtonWindow::ShowPremiumPopup() { ui::Get<TankPreviewListWindow>()->ShowPremiumPopup(); }

void BuyButtonWindow::ShowUnlocking() { Destinations::ShowUnlocking(_tankUnlockingInfo); }

void BuyButtonWindow::GotoJoinClan() {
  // Does nothing for a player who already has a clan.
  if (!App::UserProfile().HasClan()) ui::Get<GarageBottonBar>()->ShowSocialScreen();
}
