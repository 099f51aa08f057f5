/*
 * Decides which menu entries are visible and opens the page behind each button. Most handlers hand
 * over to the screen manager or to an `App` function and then play the shared button sound. Some
 * also record that the player has seen a piece of news, which affects the marks drawn by the alert
 * code. The upgrade button depends on that code more closely: `InterCustomWindow` takes its slot
 * from the indexes that `TanKTroopAlertShow` computes.
 */
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/show_rules.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/store/window/store_window.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/commanders/commander_manager.h"
#include "garage/customs/decorate_window.h"
#include "garage/troop/troop_rules.h"
#include "garage/troop/troop_screens.h"
#include "garage/upgrades/customs_store_window.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "social/clans/social_window.h"
#include "tutorial/tutorial_type.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

void GarageBottonBar::ShowEntries() {
  // The troop button leads to the editor, so it has no use while the editor itself holds this bar.
  _troopButton->SetActive(!_editing);
  _upgradeButton->SetActive(CustomsStoreWindow::IsAvailable());
  // The page being available is not enough: the profile must have unlocked customs as well.
  _decorateButton->SetActive(DecorateWindow::IsAvailable() && App::UserProfile().UnlockedCustoms());
  _commanderButton->SetActive(CommanderManager::IsAvailable());
  _socialButton->SetActive(SocialWindow::IsAvailable());
  for (const Ref<TroopSlotView>& slot : _slots)
    slot->tipContent->SetActive(CustomsStoreWindow::IsAvailable());
}

void GarageBottonBar::ShowGameModes() {
  App::Get<StartBattleController>().NextBattle();
  ui::Sounds().PlayBottomBarButtons();
}

// The battle button's own route. It also marks the replica tip of that button as read, which a
// direct call of `ShowGameModes` does not.
void GarageBottonBar::ShowModeSeletScreen() {
  ShowGameModes();
  App::CommanderReplicaManager().ReadNewTip(
      CommanderReplicaManager::AlerState::MainMenuBattleButton);
}

void GarageBottonBar::ShowTankStore() {
  App::ShowTankStore();
  ui::Sounds().PlayBottomBarButtons();
  // Opening the store counts as having seen the new accessory weapons. The mark on the bar changes
  // when `ShowInitTankNewAddAlert` next runs.
  ReadNewAccessoryWeaponAlert();
}

void GarageBottonBar::ShowTankTroopEditer() {
  App::ShowTroopEditor();
  ui::Sounds().PlayBottomBarButtons();
  SetFormation(false);
  // The tutorial step is recorded just when the player has a real choice of tanks, so an earlier
  // visit leaves it open.
  if (Troop::HasChoice(App::UserProfile()))
    App::RecordTutorialStepDateResponse(TutorialType::Formation, 1);
  CloseTankTip();
}

void GarageBottonBar::ShowUpgradeStore() {
  App::ShowUpgradeStore();
  ui::Sounds().PlayBottomBarButtons();
}

void GarageBottonBar::ShowCustomsStore1(int tankNumber) {
  // The call both equips the tank and returns it. For a slot without a tank it gives null, and
  // then no page opens, though the sound still plays.
  if (const auto tank = App::UserProfile().ChangeEquippedTankByIndex(tankNumber))
    ui::Get<CustomsStoreWindow>()->Inter(tank->Data());
  ui::Sounds().PlayBottomBarButtons();
}

void GarageBottonBar::InterCustomWindow() {
  TanKTroopAlertShow();  // The troop may have changed since.
  // A claim goes before a purchase. With an affordable upgrade in slot 0 and a finished one in
  // slot 2, `canClain` is true and slot 2 opens.
  const int slot = canClain ? equippedTanksClaimIndex : equippedTanksBuyIndex;
  // Selecting first also moves the garage's `SelectIndex`, which `ShowCustomsStore1` leaves alone.
  SelectSlot(slot);
  ShowCustomsStore1(slot);
}

void GarageBottonBar::ShowSocialScreen() {
  App::ScreenManager()->ShowScreen(Screens::Social);
  ui::Get<SocialWindow>()->ShowFrontPage();
  ui::Sounds().PlayBottomBarButtons();
}

void GarageBottonBar::ShowStoreScreen() {
  App::Get<DoubleActivityController>().ClickStoreButton();
  App::ScreenManager()->ShowScreen(Screens::Store);
  ui::Sounds().PlayBottomBarButtons();
  MarkEventStoreButtonClicked();
}

void GarageBottonBar::MarkEventStoreButtonClicked() { App::RegisterOffersSeen(); }

void GarageBottonBar::ShowDecorateScreen() {
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  ui::Sounds().PlayBottomBarButtons();
}

void GarageBottonBar::ShowCommanderScreen() {
  App::CommanderManager().ShowCommanderList();
  ui::Sounds().PlayBottomBarButtons();
}
