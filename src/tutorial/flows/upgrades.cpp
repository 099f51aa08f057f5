// Upgrades of the first tank, the cards for a battle, and new ammunition.
#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/tutorial.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/scope_exit.h"
#include "engine/canvas/controls/button.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/quick_equip/quick_equip_power_up_cards.h"
#include "garage/troop/tank_status_bar.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "profile/local_profile.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_phase.h"
#include "tutorial/tutorial_step_enum.h"
#include "ui/build.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"

namespace {

using UpgradeLesson = TutorialStepEnum::TankUpgradeStep;
using Props = TutorialStepEnum::EquippedProp;
using Power = TutorialStepEnum::PatternSecondEffectDisplayStep;

// A slot beyond the end of the deck counts as not empty. With a deck of two, slot 2 gives false,
// so a wait for that slot to fill ends at once and no lesson asks for a card there.
bool IsSlotEmpty(int slot) {
  const auto& deck = App::UserProfile().BattleDeck();
  return slot < std::ssize(deck) && !deck[slot];
}

// How many cards the player owns that are in no slot yet.
bool HasSpareCard() {
  // The search stops at the first owned card whose data appears nowhere in the deck. An empty
  // inventory gives false.
  const auto& deck = App::UserProfile().BattleDeck();
  return std::ranges::any_of(
      App::UserProfile().Inventory().Items<PowerUpCardItem>(),
      [&](const auto& card) { return std::ranges::count(deck, card->Data()) == 0; });
}

}  // namespace

// Two independent lessons share this routine. The first ends by pointing at the way to the
// upgrades and leaves its mask up, with no wait for the press. The second runs if its CanShow step
// is on record and its EffectDisplay step is not.
Routine TutorialController::GarageCustomsTutorial() {
  if (HasUpgradeTankTutorial()) {
    SetTutorialMaskPanel(true, kMask);
    co_await HomeIsReady();
    co_await Seconds{kWindowDelay};
    LiftAndPoint(GuideTip::_patterAndDecalTutorials);
  }
  if (!Done(Type::PatternSecondEffectDisplay, Power::CanShow) ||
      Done(Type::PatternSecondEffectDisplay, Power::EffectDisplay))
    co_return;
  co_await HomeIsReady();
  // The tank's name gets its place back, however the lesson ends.
  const ScopeExit end([bar = Ref(ChosenStatusBar())] {
    // The guard may run after the waits in PlayTowerUpTask, or when the routine is stopped in the
    // middle, so both the bar and the state of the game are checked first.
    if (bar && !World::Current().IsQuitting()) bar->SetPowerUpPanelState(false);
  });
  UpdatePowerUpText(true);
  // Recorded before the animation plays, so a player who leaves halfway doesn't get it again.
  Record(Type::PatternSecondEffectDisplay, Power::EffectDisplay);
  co_await PlayTowerUpTask();
}

// UpdatePowerUpText(true) must have run before this: it puts up the power without pattern and
// decal, and this then replaces it with the real power. The number stays for 0.7 s and has 0.5 s
// to fade before the caller's guard closes the panel.
Routine TutorialController::PlayTowerUpTask() {
  PlayPowerUpText();
  co_await Seconds{0.7f};
  PowerUpTextFadeOut();
  co_await Seconds{0.5f};
}

Routine TutorialController::BuyUpgradesTutorial() {
  // Takes down the Upgrades mask that an earlier visit may have left, or it would still lie there
  // during the lesson.
  UpdateUpgradesFinishedState(true);
  if (HasUpgradeTutorial()) {
    const auto page = ui::Get<CustomsStoreWindow>();
    // With the parts tab already open there is nothing to point at, so the lesson goes straight to
    // the purchases.
    if (page->ActiveSelling() != CustomsStoreWindow::SellingCustom::UpgradeParts) {
      SetTutorialMaskPanel(true, kMask);
      co_await Seconds{kWindowDelay};
      LiftAndPoint(GuideTip::_upgradeHandTip);
      // Waits for the window itself, not for a press on the lifted control, so it doesn't matter
      // how the player gets there.
      co_await WaitUntil([] { return ui::Get<UpgradeListWindow>()->Active(); });
      Record(Type::UpgradeTank, UpgradeLesson::OpenUpgradeWIndow);
      Unpoint(GuideTip::_upgradeHandTip);
      CancelObjectsTop();
      SetTutorialMaskPanel(false, kMask);
    }
    // BuyPart returns at once for a part that has been upgraded already. A player who left after
    // the turret therefore goes on with the chassis.
    co_await BuyPart(TankPartName::Turret, GuideTip::_upgradeTankTurretTutorialObject,
                     static_cast<int>(UpgradeLesson::UpgradeTurret));
    co_await BuyPart(TankPartName::Chassis, GuideTip::_upgradeTankMuzzleTutorialObject,
                     static_cast<int>(UpgradeLesson::UpgradeArmor));
  }
  // A popup may have stopped the lesson right after the purchase.
  if (!Done(Type::UpgradeTank, UpgradeLesson::UpgradeArmor) && HasMadeAnyUpgrade()) {
    Record(Type::UpgradeTank, UpgradeLesson::UpgradeArmor);
    _finishedBuyUpgrades = true;
    Analytics::FinishPartUpgradeFinish();
  }
  if (!_finishedBuyUpgrades) co_return;
  UpdateUpgradesFinishedState(false);
  // IdleHint doesn't return by itself: the hint keeps coming back until this routine is stopped.
  // Nothing placed after this line would run.
  co_await IdleHint(GuideTip::_backButtonTapToBack, false);
}

// Ends once any of the player's tanks has a better part of this kind.
Routine TutorialController::BuyPart(TankPartName part, GuideTip tip, int step) {
  if (HighestLevelOf(part) > 0) co_return;
  SetTutorialMaskPanel(true, kMask);
  co_await Seconds{kWindowDelay};
  const auto list = ui::Get<UpgradeListWindow>();
  // The part is selected first, because the row below is looked up through the list's current
  // upgrade.
  list->UpgradeSelectedOnClickForInventory(part);
  UpgradeItemList* row = list->GetUpgradeItem(list->CurrentUpgrade());
  // Without a row the lesson goes on: there are no attribute tips, but the buy buttons are still
  // lifted and the wait is the same.
  if (row) {
    ShowUpgradeAttributesTips(row->BuyableUpgrade().get());
    Overlay().Lift(row->Object());
  }
  // All of its buttons: the upgrade is bought, perhaps waited for, and claimed.
  if (SceneObject* actions = ui::FindPart(ui::Get<BuyButtonWindow>()->Object(), "_actions"))
    Overlay().Lift(*actions);
  Point(tip);
  // Waits for the level, not for a press, so waiting time between purchase and claim is covered.
  // The step is recorded after this and can't be noted for an upgrade that hasn't arrived.
  co_await WaitUntil([part] { return HighestLevelOf(part) > 0; });
  RecordStep(Type::UpgradeTank, step);
  Unpoint(tip);
  ui::Get<CustomsStoreWindow>()->HideAttributesTips();
  CancelObjectsTop();
  SetTutorialMaskPanel(false, kMask);
}

// The server records step 2 after a lost seventh battle.
Routine TutorialController::SeventhBattleFailedAtUpgrade() {
  // Runs in the gap between two records: step 2 present and step 3 missing. Recording step 3 at
  // the end closes the gap, so the tip is shown once.
  if (!Done(Type::SeventhBattleFailed, 2) || Done(Type::SeventhBattleFailed, 3)) co_return;
  co_await WaitUntil([] { return ui::Get<UpgradeListWindow>()->Active(); });
  LiftAndPoint(GuideTip::_upgradePartsTip);
  Record(Type::SeventhBattleFailed, 3);
}

Routine TutorialController::PowerUpsEquipTutorial() {
  // Explains the power-up cards, then leads the player through the three slots and on to the
  // battle button. FinishSecondBattle_6, which RecordEquiptedPropsTutorial records after the
  // second battle, makes the player no longer new; from then on only _keepShowingPowerUps lets the
  // slot part run.
  const auto page = ui::Get<LevelSelectController>();
  page->TutorialMask().SetActive(false);
  const bool isNew = !Done(Type::EquipmentProps, Props::FinishSecondBattle_6);
  // A player who comes back with all cards chosen needs no further explanation.
  const bool hasChosen = !IsSlotEmpty(0) && !IsSlotEmpty(1) && !IsSlotEmpty(2);
  if (isNew && !hasChosen && !_showedPowerUpsHostess &&
      Done(Type::UpgradeTank, UpgradeLesson::UpgradeArmor)) {
    // Set before the first wait, so that a second start of this flow during the dialogue doesn't
    // bring the hostess again.
    _showedPowerUpsHostess = true;
    SetTutorialMaskPanel(true, kMask);
    co_await Seconds{kWindowDelay};
    co_await Say(TutorialPhase::PowerUps, 0.8f);
    SetTutorialMaskPanel(false, kMask);
  }
  // Show no mask if there is nothing to press: before the first chest there are no cards to choose
  // from.
  if (!Done(Type::TutorialChestRewars, 4) || (!isNew && !_keepShowingPowerUps)) co_return;

  constexpr std::array kSteps{Props::EquippedFirstSlotProp_3, Props::EquippedSecondSlotProp_4,
                              Props::EquippedThirdSlotProp_5};
  const auto& slots = page->Equipcarditems();
  for (int slot = 0; slot < std::ssize(kSteps) && slot < std::ssize(slots); ++slot) {
    // A slot that is already filled skips the pointing and just gets its step recorded. For
    // example, with slot 0 filled and slot 1 empty, step 3 is recorded at once and the highlight
    // starts at slot 1.
    if (IsSlotEmpty(slot) && !Done(Type::EquipmentProps, kSteps[slot])) {
      // Without a spare card the slot could never be filled and the wait below would not end. Its
      // step stays unrecorded, so it can be taught on a later visit.
      if (!HasSpareCard()) continue;
      Overlay().Lift(slots[slot]->Object());
      SetTutorialMaskPanel(true, kMask);
      co_await Seconds{kWindowDelay};
      page->ShowHighlight(slot);
      Unpoint(GuideTip::_battleButtonFlashAndHighlight);
      Overlay().Show(GuideTip::_PowerUpCardHight, &slots[slot]->Object());
      co_await WaitUntil([slot] { return !IsSlotEmpty(slot); });
    }
    Record(Type::EquipmentProps, kSteps[slot]);
  }
  page->ShowHighlight(-1);
  Unpoint(GuideTip::_PowerUpCardHight);
  CancelObjectsTop();
  _keepShowingPowerUps = true;
  // Lifts the first three cards together for one second to show the finished choice. They are
  // lowered again before the battle button is lifted.
  for (const auto& card : slots | std::views::take(3)) Overlay().Lift(card->Object());
  co_await Seconds{1};
  CancelObjectsTop();
  Analytics::FinishCardItemAdd();
  co_await Seconds{0.3f};
  // The flow ends with this mask up and the battle button lifted. WatchMask leaves a mask alone as
  // long as something is lifted.
  SetTutorialMaskPanel(true, kMask);
  LiftAndPoint(GuideTip::_GoToBattleTutorial);
  Point(GuideTip::_GotoBattleTutorialEffects);
}

void TutorialController::GoToPattern() {
  const auto bar = ui::Get<GarageBottonBar>();
  // The handler removes itself, so one press leads to the patterns and later presses of the same
  // button do only what they normally do.
  if (SceneObject* upgrades = ui::FindPart(bar->Object(), "_upgradeButton"))
    upgrades->GetComponent<Button>()->Clicked.Remove(this, &TutorialController::GoToPattern);
  if (const auto tank = App::UserProfile().EquippedTank())
    ui::Get<CustomsStoreWindow>()->GoToTab(CustomsStoreWindow::SellingCustom::Patterns,
                                           tank->Data());
}

// Blocks everything but this page, which points at a card by itself.
Routine TutorialController::StayAtCards() {
  // The mask stays up when this routine ends. If neither part of the page is found, nothing is
  // lifted here, and WatchMask may take the mask down after its delay.
  SetTutorialMaskPanel(true, kMask);
  co_await NextFrame{};  // The page takes its own place among the windows when it is shown.
  const SceneObject& page = ui::Get<QuickEquipPowerUpCards>()->Object();
  if (SceneObject* cards = ui::FindPart(page, "Area")) Overlay().Lift(*cards);
  if (SceneObject* hand = ui::FindPart(page, "_hand")) Overlay().Lift(*hand, kMask + 2);
}

// Announces new shells one after the other. No mask keeps the player from the battle: what he
// misses comes before the next one.
Routine TutorialController::AmmoTutorial(RoutineHandle cards) {
  // Lets the card lesson finish first, then waits for any hostess or mask, so that an announcement
  // doesn't open over another lesson.
  co_await cards;
  co_await WaitWhile([this] { return isTutorialRunning(); });
  co_await ScreenOpen();
  constexpr std::array kTypes{Type::AmmoSlot1, Type::AmmoSlot2, Type::AmmoSlot3};
  constexpr std::array kSlots{UnlockType::UnlockSlot1, UnlockType::UnlockSlot2,
                              UnlockType::UnlockSlot3};
  constexpr int kUnlocked = 1, kBattle = 2;
  const auto shells = App::UserProfileData().AmmosUnlockLevel();
  for (size_t slot = 0; slot < std::min(kTypes.size(), shells.size()); ++slot) {
    if (!IsDone(kTypes[slot], kUnlocked) && App::UserProfile().AmmoUnlocked(shells[slot].Ammo)) {
      co_await Announce(kSlots[slot], [this, slot, type = kTypes[slot], unlock = kSlots[slot]] {
        if (SceneObject* shell = ButtonOf(unlock).Find()) ui::Animate(*shell, "bump");
        _newAmmoSlots[slot] = true;
        // Recorded inside the announcement's action, together with the flag. If the flow is
        // stopped before the action has run, the shell is still due next time.
        RecordStep(type, kUnlocked);
      });
      co_await Seconds{2};
    }
    // Reading the flag also clears it, so one unlock gives one battle hint. A slot whose flag
    // isn't set is skipped, and so is one with step 2 on record.
    if (!std::exchange(_newAmmoSlots[slot], false) || IsDone(kTypes[slot], kBattle)) continue;
    RecordStep(kTypes[slot], kBattle);
    co_await TapThrough(GuideTip::_GoToBattleSoftTutorial);
  }
}
