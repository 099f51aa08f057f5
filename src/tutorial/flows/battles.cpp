// The ways into the first battles.
#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/tutorial.h"
#include "data/activity/activity.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_phase.h"
#include "tutorial/tutorial_step_enum.h"
#include "ui/screen_manager.h"

namespace {

using Props = TutorialStepEnum::EquippedProp;

}  // namespace

// Dialogue and step 1 come before the hand. The flag is set after Say returns, so a run stopped in
// mid-dialogue tells it again, while a later run goes straight to the mask and step 2.
Routine TutorialController::LetsFightOurFirstBattle() {
  if (!App::UserProfile().EquippedTank() || Battles() != 0 || Done(Type::OfflineCombat, 5))
    co_return;
  if (!_sawLetsHaveFirstBattleStep1) {
    co_await Say(TutorialPhase::FirstBattle, kWindowDelay);
    Record(Type::OfflineCombat, 1);
    _sawLetsHaveFirstBattleStep1 = true;
  }
  SetTutorialMaskPanel(true, kMask);
  co_await ScreenOpen();
  co_await Seconds{kWindowDelay};
  LiftAndPoint(GuideTip::_nextButtonTapToBattle);
  Point(GuideTip::_nextButtonFlashAndHighlight);
  Record(Type::OfflineCombat, 2);
}

Routine TutorialController::FightSecondBattle() {
  if (!App::UserProfile().EquippedTank() || Battles() != 1 || !Done(Type::UpgradeTank, 4) ||
      Done(Type::EquipmentProps, Props::FinishSecondBattle_6))
    co_return;
  // Who was called away in the middle of the dialogue has heard enough.
  if (!std::exchange(_patternEffectDisplayShowed, true)) {
    // The voluntary mask covers the wait for the screen and gives way to the ordinary one just
    // before the dialogue.
    SetVoluntaryTutorialMaskPanel(true, kMask);
    co_await ScreenOpen();
    co_await Seconds{kWindowDelay};
    SetVoluntaryTutorialMaskPanel(false, kMask);
    SetTutorialMaskPanel(true, kMask);
    Analytics::BackMainMenu();
    co_await Say(TutorialPhase::PatternEffectDisplay, 0.8f);
  }
  SetTutorialMaskPanel(true, kMask);
  Record(Type::EquipmentProps, Props::ClickMainMenuBattleButton_1);
  co_await ScreenOpen();
  co_await Seconds{kWindowDelay};
  LiftAndPoint(GuideTip::_powerUpsTutorialObject);
  Point(GuideTip::_nextButtonFlashAndHighlight);
  // This run got as far as the hand, so the next one may tell the dialogue again. A run stopped
  // earlier leaves the flag set and skips it.
  _patternEffectDisplayShowed = false;
}

Routine TutorialController::FirstBattleHint() {
  if (Battles() == 0) {
    // The battle count is read once, before this wait. Until some upgrade has been made, nothing
    // points to the battle button.
    co_await WaitUntil(HasMadeAnyUpgrade);
    Point(GuideTip::_battleButtonFlashAndHighlight);
    Point(GuideTip::_battleButtonTapToBattle);
  }
}

Routine TutorialController::SecondBattleHint() {
  if (Battles() == 1) Point(GuideTip::_battleButtonFlashAndHighlight);
  co_return;
}

// Only the server records step 3.
Routine TutorialController::VictoryGiftBattleHint() {
  co_await WaitUntil([] { return Done(Type::SeventhBattleVictory, 3); });
  Point(GuideTip::_battleButtonFlashAndHighlight);
  Point(GuideTip::_battleButtonTapToBattle);
  Record(Type::SeventhBattleVictory, 4);
}

Routine TutorialController::GoToBattleAtGarage() {
  // A queued window or an unlockable slot 1 holds the hint back.
  co_await WaitUntil(
      [] { return !App::ScreenManager()->HasWindowSchedule() && !CanUnlockSlot(1); });
  // Asked after the wait, because a lesson may have begun in the meantime.
  if (GarageHomeTutorialRunning() || isTutorialRunning()) co_return;
  // With exactly two battles the clan hint wins, even while the novice activity runs.
  if (Battles() == 2)
    co_await IdleHint(GuideTip::_legionTutorialStep3, true);
  else if (App::Activity().NoviceActivityRunning())
    co_await IdleHint(GuideTip::_victoryGiftRunningHandTip, true);
}

// Whatever waits for the player at home comes first: he sees the gifts, and a lesson cancels the
// battle.
Routine TutorialController::GoOnToNextBattle() {
  co_await HomeIsReady();
  // A running tutorial ends this wait too, and the check below then drops the battle.
  co_await WaitUntil(
      [this] { return isTutorialRunning() || !App::ScreenManager()->HasWindowSchedule(); });
  co_await Seconds{kWindowDelay};
  // The wish is cleared whether or not the battle starts, so a lesson cancels it instead of
  // putting it off.
  App::WantsNextBattle() = false;
  if (!isTutorialRunning() && !IsLessonAtHome()) App::Get<StartBattleController>().NextBattle();
}
