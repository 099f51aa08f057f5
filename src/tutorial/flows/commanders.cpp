// The first commander: recruited, trained, and sent to war.
#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "data/progress/player_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "garage/commanders/commander_list_window.h"
#include "garage/commanders/commander_manager.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "profile/local_profile.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_phase.h"
#include "tutorial/tutorial_step_enum.h"
#include "tutorial/windows/hostess_window.h"
#include "ui/screen_manager.h"

namespace {

using CommanderLesson = TutorialStepEnum::CommanderStep;

}  // namespace

// The mask goes up before the announcement and stays until the hand is there, so no tap can lead
// elsewhere in between.
Routine TutorialController::CommanderTutorialAtGarage() {
  co_await HomeIsReady();
  co_await WaitWhile([this] { return GarageHomeTutorialRunning(); });
  SetTutorialMaskPanel(true, kMask);
  co_await CommanderTutorialUnlockAnim();
  co_await Seconds{kWindowDelay};
  // Makes the reward dialogue due again when CommanderTutorialAtList runs next.
  _commanderRewardDialogStep1Finished = false;
  LiftAndPoint(GuideTip::_commanderButtonHandTip);
  Record(Type::Commander, CommanderLesson::Icon);
}

Routine TutorialController::CommanderTutorialUnlockAnim() {
  // Once the unlock is on record, the garage flow goes on to the hand without the announcement.
  if (Done(Type::Commander, CommanderLesson::UnlockFunction)) co_return;
  co_await Seconds{0.8f};
  co_await Announce(UnlockType::Commander,
                    [] { Record(Type::Commander, CommanderLesson::UnlockFunction); });
}

// Has two separate ways. With a reward to claim, it asks the manager to unlock the commander and
// ends. Otherwise it leads to the first commander in the list, provided the player's level is high
// enough.
Routine TutorialController::CommanderTutorialAtList() {
  if (EnableCommanderRewardTutorial()) {
    SetTutorialMaskPanel(true, kMask);
    if (!_commanderRewardDialogStep1Finished) {
      co_await Seconds{0.45f};
      // Set before the dialogue, so a run stopped in the middle of it doesn't start it over.
      _commanderRewardDialogStep1Finished = true;
      co_await Say(TutorialPhase::CommanderReward, 0.8f);
    }
    co_await Seconds{kWindowDelay};
    // When the reward's popup opens, this flow is stopped. If the server refuses, the mask would
    // cover the error message.
    SetTutorialMaskPanel(false, kMask);
    // Keeps the list from being dismissed while the request is under way. The hold lasts until
    // OnUnLockCommander releases it.
    _unlocking = App::ScreenManager()->ForbidDismiss(*ui::Get<CommanderListWindow>());
    // Bound before the request, so that even an immediate answer finds its handler.
    App::CommanderManager().UnLockCommanderAction.Bind(this,
                                                       &TutorialController::OnUnLockCommander);
    App::CommanderManager().UnLockCommander();
    co_return;
  }
  // Without a configured level there is no limit. If level 8 is needed, a player at 7 stops here
  // and one at 8 goes on.
  const Def<PlayerLevelData> needed = App::UserProfileData().CommanderLevelUnlocked();
  if (CommanderTutorialFinished() || (needed && App::UserProfile().Level() < needed->Level()))
    co_return;
  // Both dialogues of CommanderTutorialAtDetails become due again each time the lesson starts from
  // the list.
  _commanderDialogStep1Finished = _commanderDialogStep2Finished = false;
  SetTutorialMaskPanel(true, kMask);
  co_await Seconds{kWindowDelay};
  // The list may not be filled yet. The item is dereferenced right after this, so it has to exist
  // first.
  co_await WaitUntil(
      [] { return ui::Get<CommanderListWindow>()->GetCommanderFirstRoleItem() != nullptr; });
  CommanderRoleItem& first = *ui::Get<CommanderListWindow>()->GetCommanderFirstRoleItem();
  Overlay().Lift(first.Object());
  first.TutorialHandTip().SetActive(true);
  Record(Type::Commander, CommanderLesson::Icon);
}

// Success and refusal are treated alike: the list can be dismissed again either way. The handler
// also removes itself, since each request binds it anew.
void TutorialController::OnUnLockCommander(bool) {
  _unlocking.Release();
  App::CommanderManager().UnLockCommanderAction.Remove(this,
                                                       &TutorialController::OnUnLockCommander);
}

// Leads through activation and then upgrade. The second condition is asked only after the first
// button is done, so a commander activated here can go on to the upgrade in the same run.
Routine TutorialController::CommanderTutorialAtDetails() {
  if (CommanderTutorialFinished()) co_return;
  if (!_commanderDialogStep1Finished) {
    co_await Seconds{0.38f};
    _commanderDialogStep1Finished = true;
    co_await Say(TutorialPhase::CommanderUnlock, 0.8f);
  }
  if (HasCommanderActivateTutorial())
    co_await PressPointed(GuideTip::_commanderUnlockButtonHandTip);
  if (HasCommanderUpgradeTutorial()) {
    if (!_commanderDialogStep2Finished) {
      // As with the first dialogue, the flag is set before the talk, so an interrupted one is not
      // repeated.
      _commanderDialogStep2Finished = true;
      co_await Say(TutorialPhase::CommanderUpgrade, kWindowDelay);
    }
    co_await PressPointed(GuideTip::_commanderUpgradeButtonHandTip);
  }
  Record(Type::Commander, CommanderLesson::Finished);
}

// Blocks everything but this control until the player has pressed it.
Routine TutorialController::PressPointed(GuideTip tip) {
  SetTutorialMaskPanel(true, kMask);
  co_await Seconds{kWindowDelay};
  LiftAndPoint(tip);
  // The press is not heard directly. The flow takes it as done when the overlay no longer shows
  // the tip, then clears the lifted control and the mask for whatever comes next.
  co_await WaitWhile([this, tip] { return Overlay().IsShown(tip); });
  Unpoint(tip);
  CancelObjectsTop();
  SetTutorialMaskPanel(false, kMask);
}

Routine TutorialController::CommanderTutorialAtGarageForGoToWar() {
  co_await HomeIsReady();
  co_await WaitWhile([this] { return GarageHomeTutorialRunning(); });
  // After the start of the game, the server tells a little later which commander serves on which
  // tank.
  if (!HasCommanderGoToWarTutorial()) co_return;
  SetTutorialMaskPanel(true, kMask);
  // Tells the later parts that the player came here by the lesson. Without it,
  // CommanderGoToWarAtUpgrade and PlayCommanderGotoWarTutorial4 do nothing.
  _commanderGotoWarStart = true;
  LiftAndPoint(GuideTip::_commanderTankUpgradeHandTip);
}

Routine TutorialController::CommanderGoToWarAtUpgrade() {
  if (!_commanderGotoWarStart) co_return;
  Record(Type::Commander, CommanderLesson::GotoWarClickToUpgrage);
  // The dialogue is told once. A player who has had it keeps the start flag, so the last hand can
  // still come.
  if (Done(Type::Commander, CommanderLesson::GotoWarUpgrageDialog)) co_return;
  SetTutorialMaskPanel(true, kMask);
  // The store can be open before its upgrade list is active, and the dialogue waits for the list.
  co_await WaitUntil([] { return ui::Get<CustomsStoreWindow>()->UpgradeList().Active(); });
  co_await Seconds{kWindowDelay};
  ShowHostessWindow(TutorialPhase::CommanderGoToWarTip, kWindowDelay);
  // The window is not awaited here, so the rest of the lesson hangs on its callback.
  SetHostessWindowCallBack([this] { CommanderTutorialAtGarageForGoToWar2(); });
}

// The dialogue closes first, or a second tap on OK would go back and take the hand away.
void TutorialController::CommanderTutorialAtGarageForGoToWar2() {
  App::ScreenManager()->Close(ui::Get<HostessWindow>());
  SetTutorialMaskPanel(true, kMask);
  LiftAndPoint(GuideTip::_commanderTankUpgradeHandTip2);
  Record(Type::Commander, CommanderLesson::GotoWarUpgrageDialog);
}

// An entry for callers that are not coroutines; it starts the task only while the lesson is under
// way.
void TutorialController::PlayCommanderGotoWarTutorial4() {
  if (_commanderGotoWarStart) Start(PlayCommanderGotoWarTutorial4Task());
}

Routine TutorialController::PlayCommanderGotoWarTutorial4Task() {
  co_await Seconds{kWindowDelay};
  // Looked up after the pause, when the window has had time to build its controls. A control that
  // is missing, or inactive through itself or a parent, ends the lesson.
  const SceneObject* toWar = LookOf(GuideTip::_commanderTankUpgradeHandTipFinish).control.Find();
  // The commander may serve already.
  if (!toWar || !toWar->ActiveInHierarchy()) co_return FinishCommanderGotoWarTutorail();
  LiftAndPoint(GuideTip::_commanderTankUpgradeHandTipFinish);
}

void TutorialController::FinishCommanderGotoWarTutorail() {
  // A player who has sent a commander by himself needs no lesson. All steps are recorded, since the
  // lesson would start again if an earlier one was missing, when there is nobody left to send.
  for (const auto step : {CommanderLesson::GotoWarClickToUpgrage,
                          CommanderLesson::GotoWarUpgrageDialog, CommanderLesson::GotoWarFinished})
    if (!Done(Type::Commander, step)) Record(Type::Commander, step);
  // The records above are made in any case, but only a running lesson has a hand and a mask to
  // take away. Clearing the flag here makes a second call leave the screen alone.
  if (!std::exchange(_commanderGotoWarStart, false)) return;
  Unpoint(GuideTip::_commanderTankUpgradeHandTipFinish);
  SetTutorialMaskPanel(false, kMask);
  CancelObjectsTop();
}

// Runs the real flow with its waits and records, so the steps it passes are recorded as in play.
void TutorialController::TestPlayCommander1() { Start(CommanderTutorialAtGarage()); }

void TutorialController::TestPlayCommander2() { Start(CommanderTutorialAtGarageForGoToWar()); }
