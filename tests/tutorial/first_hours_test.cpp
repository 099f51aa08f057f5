/*
 * Plays the first lessons as a new player would, from the forced first battle to the button that
 * starts the second. Most taps go through Hand and so through the screen, which means that a
 * covering window or mask counts. The tests also compare the profile with the server's record,
 * once after a broken line. The longest test is a chain of chest, upgrades and cards, in which a
 * stage starts from the state that the one before has left.
 */
#include "app/scenes.h"
#include "data/chests/user_chest_slots.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/chests/slots/chest_opening_pop_up.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/quick_equip/gear_option.h"
#include "garage/quick_equip/quick_equip_power_up_cards.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/upgrades/customs_store_window.h"
#include "support/engine/hand.h"
#include "tests/tutorial/tutorial_fixture.h"
#include "tutorial/windows/hostess_window.h"
#include "tutorial/windows/unlock_function_effects.h"

namespace {

// Adds helpers that confirm purchases and read the hostess to the end. They tap by themselves, so
// a test calls them when such a window is due.
struct FirstHoursTest : TutorialTest {
  bool PlayUntilPointed(GuideTip tip) {
    return PlayUntil([&] { return Points(tip); }, 30);
  }
  // Agrees to whatever asks for a confirmation.
  void PressConfirmation() {
    const auto* top = App::ScreenManager()->Top();
    // Stops at a screen that wasn't appended, so its own buttons with these names are left alone.
    if (!top || !top->IsAppended()) return;
    for (const auto& window : top->Windows()) {
      for (const char* name : {"_yesButton", "_okButton", "_confirmButton"}) {
        SceneObject* part = ui::FindPart(window->Object(), name);
        // Taps once a call. The caller's loop comes back for a question that follows.
        if (part && part->ActiveInHierarchy()) return hand.Tap(*part);
      }
    }
  }
  // Reads all that the hostess says.
  void Listen() {
    const auto hostess = ui::Get<HostessWindow>();
    // Waits until the opening is over, so that the first tap meets a window at rest.
    ASSERT_TRUE(PlayUntil([&] { return hostess->Active() && !hostess->Appearing(); }, 15));
    // After five taps it gives up on a hostess who stays, and the caller's next wait has to
    // notice.
    for (int i = 0; i < 5 && hostess->Active() && !hostess->Dismissing(); ++i) {
      hand.Tap(ui.Visible(hostess, "_okButton") ? ui.Part(hostess, "_okButton")
                                                : ui.Part(hostess, "_nextMessageButton"));
      Frames(50);  // A second tap right away would count as a slip.
    }
  }
};

TEST_F(FirstHoursTest, ANewPlayerCanOnlyGoIntoTheFirstBattle) {
  Begin(0);
  Listen();
  ASSERT_TRUE(PlayUntilPointed(GuideTip::_nextButtonTapToBattle));
  Frames(30);
  // Tries a button other than the one pointed at. The tap must have no effect, so the garage is
  // still the active screen afterwards.
  hand.Tap(ui.Part(ui::Get<GarageBottonBar>(), "_storeButton"));
  Frames(10);
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::GarageHome));
  hand.Tap(ControlOf(GuideTip::_nextButtonTapToBattle));
  EXPECT_TRUE(PlayUntil([] { return App::State() == App::AppState::Battle; }, 60));
}

TEST_F(FirstHoursTest, TheFirstChestIsSeenOnceThoughTheLineBreaks) {
  Begin(1, {{"OfflineCombat", Json::Array{1, 2, 5}}});
  ASSERT_TRUE(PlayUntilPointed(GuideTip::_supplyButtonTapToCheck));
  // Prepared before the chest is opened, so that the answer to the step gets lost and the line
  // breaks.
  server->Next("metagame.userHandler.finishCategoryTutorials", LocalServer::Mishap::Lose);
  Profile().TutorialChestOpenHandler(0);
  // Empties the slot on the client, as opening would, before the server has confirmed anything.
  Profile().ChestSlots().UpdateChestSlot(0, nullptr);
  // Read after the chest has paid. If it paid again on reconnecting, the profile would rise above
  // this number, and the server must hold the same one.
  const int coins = Profile().SoftCurrency();
  ASSERT_TRUE(PlayUntil([] { return !App::IsMetagameConnected(); }, 10));
  ASSERT_TRUE(PlayUntil([&] { return IsRecorded(TutorialType::TutorialChestRewars, 4); }, 20));
  EXPECT_EQ(Profile().ChestSlots()[0], nullptr);
  EXPECT_EQ(Profile().SoftCurrency(), coins);
  EXPECT_EQ(server->Player(kPlayer)["softCurrency"].AsInt(), coins);
}

TEST_F(FirstHoursTest, TheFirstChestPaysForTwoUpgradesAndTheSecondBattle) {
  Begin(1, {{"OfflineCombat", Json::Array{1, 2, 5}}});
  ASSERT_TRUE(PlayUntil([] { return ui::Get<UnlockFunctionEffects>()->Active(); }, 20));
  ASSERT_TRUE(PlayUntilPointed(GuideTip::_supplyButtonTapToCheck));
  Frames(30);
  ui.Picture("tutorial_chest");
  hand.Tap(ControlOf(GuideTip::_supplyButtonTapToCheck));
  ui.Settle();
  // Gives the popup up to three rounds, because opening may take more than one button. It ends
  // early once step 4 is recorded.
  for (int presses = 0; presses < 3 && !IsRecorded(TutorialType::TutorialChestRewars, 4);
       ++presses) {
    const auto popup = ui::Get<ChestOpeningPopUp>();
    for (const char* button : {"_startOpeningButton", "_openNowButton", "_openButton"}) {
      SceneObject* part = ui::FindPart(popup->Object(), button);
      if (part && part->ActiveInHierarchy()) hand.Tap(*part);
    }
    Frames(30);
  }
  ASSERT_TRUE(PlayUntil([&] { return IsRecorded(TutorialType::TutorialChestRewars, 4); }, 10));
  ASSERT_TRUE(PlayUntil([] { return ObtainItemPopupView::IsOnScreen(); }, 20));
  ASSERT_TRUE(PlayUntil([] { return ui::Get<HostessWindow>()->Active(); }, 20));
  ui.Picture("tutorial_currencies");
  Listen();
  ASSERT_TRUE(PlayUntil(
      [&] {
        // Closes the reveal at each look, since another may follow, until the garage is the active
        // screen.
        if (ObtainItemPopupView::IsOnScreen()) ui::Get<ObtainItemPopupView>()->Close();
        return App::ScreenManager()->IsActiveScreen(Screens::GarageHome);
      },
      20));

  ASSERT_TRUE(PlayUntilPointed(GuideTip::_patterAndDecalTutorials));
  Frames(30);
  ui.Picture("tutorial_upgrades");
  // Client and server must agree before anything is spent, or the purchases below would start from
  // two different balances.
  const Json record = server->Player(kPlayer);
  EXPECT_EQ(record["softCurrency"].AsInt(), Profile().SoftCurrency());
  EXPECT_EQ(record["hardCurrency"].AsInt(), Profile().HardCurrency());
  const auto techPoints = record["tanks"].Items().front()["techTreePoints"].AsInt();
  EXPECT_EQ(techPoints, Profile().EquippedTank()->TechPoints());
  hand.Tap(ControlOf(GuideTip::_patterAndDecalTutorials));
  // Turret first, then muzzle: the lesson records them as steps 3 and 4 of UpgradeTank, so the
  // pairs must keep this order.
  for (const auto& [tip, step] : {std::pair(GuideTip::_upgradeTankTurretTutorialObject, 3),
                                  std::pair(GuideTip::_upgradeTankMuzzleTutorialObject, 4)}) {
    ASSERT_TRUE(PlayUntilPointed(tip));
    Frames(70);  // A button takes no tap before its new price could be read.
    ui.Picture(fmt::format("tutorial_part_{}", step));
    hand.Tap(ControlOf(tip));
    // The condition itself taps: it buys, agrees to a question and then looks for the step. Later
    // looks go on from wherever the purchase has got to.
    EXPECT_TRUE(PlayUntil(
        [&] {
          for (const char* button : {"_claimForHC", "_claimButton"}) {
            SceneObject* part = ui::FindPart(ui::Get<BuyButtonWindow>()->Object(), button);
            if (part && part->ActiveInHierarchy()) hand.Tap(*part);
          }
          PressConfirmation();
          return IsRecorded(TutorialType::UpgradeTank, step);
        },
        30));
  }
  hand.Tap(ControlOf(GuideTip::_backButtonTapToBack));
  Listen();
  ASSERT_TRUE(PlayUntilPointed(GuideTip::_powerUpsTutorialObject));
  Frames(30);
  ui.Picture("tutorial_second_battle");
  hand.Tap(ControlOf(GuideTip::_powerUpsTutorialObject));
  Listen();
  const auto cards = ui::Get<QuickEquipPowerUpCards>();
  // The first slot takes a tap once the overlay has lifted something above itself.
  ASSERT_TRUE(PlayUntil([] { return ui::Get<TutorialOverlay>()->IsAnythingLifted(); }, 20));
  Frames(60);
  ui.Picture("tutorial_first_slot");
  hand.Tap(ui::Get<LevelSelectController>()->Equipcarditems().front());
  ASSERT_TRUE(PlayUntil([&] { return cards->Active() && !cards->Appearing(); }, 10));
  for (const auto* option : cards->Object().GetComponentsInChildren<PowerUpCardOption>()) {
    // Passes over cards of which he has none, and over the rest of the list once the window is
    // closing.
    if (option->Count() == 0 || !cards->Active() || cards->Dismissing()) continue;
    hand.Tap(ui.Part(option, "_equipButton"));
    Frames(20);
  }
  ASSERT_TRUE(PlayUntilPointed(GuideTip::_GoToBattleTutorial));
  Frames(30);
  ui.Picture("tutorial_to_battle");
}

}  // namespace
