// The victory gift, and the first modes that open.
#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/small_reports.h"
#include "core/analytics/events/tutorial.h"
#include "data/activity/activity.h"
#include "events/event_state.h"
#include "events/victory_gift/step_gift_window.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "metagame/records/events/timed_events.h"
#include "profile/local_profile.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_step_enum.h"
#include "ui/screen_manager.h"

namespace {

using Gift = TutorialStepEnum::VictoryGiftStep;

// Whether the player's level opens the mode. Nobody is led to a locked card.
bool IsOpen(ModeCardType mode) {
  // A mode for which the window has no entry counts as closed, so UnlockMode is asked only of an
  // entry that exists.
  const ModeEntryPtr entry = ui::Get<ModeSelectWindow>()->GetModeItemData(mode);
  return entry && entry->UnlockMode();
}

}  // namespace

// Three lessons in a row: the announcement, the hand on the icon and the tip for the first claim.
// Each is skipped by its own record, so a player who left after the announcement resumes at the
// icon.
Routine TutorialController::VictoryGiftTutorialAtGarage() {
  co_await HomeIsReady();
  // One lesson at a time: the place for the second tank comes first.
  co_await WaitWhile(
      [this] { return App::ScreenManager()->HasWindowSchedule() || _buildFattoryTutorialRunning; });
  // Either the record or the flag on the controller is enough to skip the announcement. Both are
  // set in the callback below.
  if (!Done(Type::VictoryGift, Gift::UnlockFunction) && !_victoryGiftStep1) {
    co_await DisableInput(0.8f);
    co_await WaitUntil([] { return App::Activity().NoviceActivityRunning(); });
    // SelectionModeTutorialAtVictoryGift waits for the record made in this callback, so moving or
    // dropping it would hold that flow back.
    co_await Announce(UnlockType::VictoryGift, [this] {
      _victoryGiftStep1 = true;
      Record(Type::VictoryGift, Gift::UnlockFunction);
    });
  }
  if (!Done(Type::VictoryGift, Gift::Icon)) {
    co_await DisableInput(0.6f);
    co_await WaitUntil([this] { return CanPoint(GuideTip::_victoryGiftTutorialStep1); });
    Point(GuideTip::_victoryGiftTutorialStep1);
    // The step is recorded once the hand is shown, whether or not the player taps.
    // SelectionModeTutorialAtVictoryGift records the same step, so the flow that gets there first
    // makes a later check in the other one skip.
    Record(Type::VictoryGift, Gift::Icon);
    Analytics::FinishFiveVictories();
  }

  constexpr auto kFirstClaim = TutorialStepEnum::VictoryGiftFirstClaimStep::CanCliam;
  if (Done(Type::VictoryGiftFirstClaim, kFirstClaim)) co_return;
  co_await ScreenOpen();
  // The building lesson is checked a second time because it may have begun during the steps above.
  co_await WaitUntil(
      [this] { return !_buildFattoryTutorialRunning && !HasTowerOfFortuneTutorial(); });
  co_await Seconds{2};
  co_await WaitUntil([this] { return CanPoint(GuideTip::_victoryGiftAvailableTip); });
  // Leaving here makes no record, so the tip can still come on another run.
  if (App::Activity().TryGetVictoryGiftFristCanClaimId() != 0) co_return;
  Point(GuideTip::_victoryGiftAvailableTip);
  Record(Type::VictoryGiftFirstClaim, kFirstClaim);
}

// Keeps a place in the order of the home screen's flows; it shows nothing.
Routine TutorialController::CanCollectVictoryGiftByTank() {
  co_await WaitUntil(
      [] { return App::NoviceRewardContent() && App::Activity().LastNoviceReward(); });
}

Routine TutorialController::KillTaskTutorial() {
  if (Done(Type::VictoryGift, Gift::GoToBattle)) co_return;
  // As long as there is no task, or its round is not 0, the flow keeps waiting and records
  // nothing. A task in round 2, for example, shows no hand.
  co_await WaitUntil([] {
    const auto* task = App::KillTaskData();
    return task && App::GetRound(task->eid) == 0;
  });
  co_await Seconds{0.6f};
  Point(GuideTip::_killTaskGoToBattleHandTip);
  Record(Type::VictoryGift, Gift::GoToBattle);
}

// Starts both flows and ends without awaiting either. Each of them checks for itself whether it
// has anything to show.
Routine TutorialController::StartSelectionModeTutorial() {
  Start(SelectionModeTutorialAtVictoryGift());
  Start(SelectionModeUnlockTutorial());
  co_return;
}

Routine TutorialController::SelectionModeTutorialAtVictoryGift() {
  co_await WaitUntil([] { return Done(Type::VictoryGift, Gift::UnlockFunction); });
  if (Done(Type::VictoryGift, Gift::Icon)) co_return;
  co_await DisableInput(0.4f);
  constexpr ModeCardType kMode = ModeCardType::TeamDeathmacth_Individual;
  ModeItem* card = ui::Get<ModeSelectWindow>()->GetModeItem(kMode);
  // Ends before the record, so a missing card or a closed mode leaves the lesson for another
  // visit.
  if (!card || !IsOpen(kMode)) co_return;
  Overlay().Lift(card->Object());
  card->SetSelected(true);
  card->SetUpTutorialText(Type::VictoryGift);
  // The callback runs later, when the card may be gone, so it holds a Ref and tests it. It also
  // clears the ModeTypeIndex that is set just below.
  SceneObject& marker = card->InitUnlockModeTutorial([this, shown = Ref(card)] {
    ui::Get<ModeSelectWindow>()->ModeTypeIndex.reset();
    if (shown) shown->ShowUnlockMarker(false);
    CancelObjectsTop();
  });
  ui::Get<ModeSelectWindow>()->ModeTypeIndex = kMode;
  marker.SetActive(true);
  Record(Type::VictoryGift, Gift::Icon);
}

// At most one mode is presented per run, and the team mode goes first. If its lesson is due but
// the mode is closed, conquest still gets its turn.
Routine TutorialController::SelectionModeUnlockTutorial() {
  if (HasTeamModeTutorial() && IsOpen(ModeCardType::TeamDeathmacth_Individual)) {
    co_await UnlockMode(ModeCardType::TeamDeathmacth_Individual, Type::TeamModel,
                        &_teamModeTutorialStep1);
    Record(Type::TeamModel, TutorialStepEnum::TeamModelStep::UnlockFunction);
  } else if (HasConquestModeTutorial() && IsOpen(ModeCardType::Conquest_Individual)) {
    co_await UnlockMode(ModeCardType::Conquest_Individual, Type::Conquest,
                        &_conquestModeTutorialStep1);
  }
}

// The callback writes through `played` after this routine may have ended, so the pointer must
// outlive the flow. The callers pass members of the controller.
Routine TutorialController::UnlockMode(ModeCardType mode, Type type, bool* played) {
  // Find is used because the window may not exist yet. The wait ends when it is open, no longer
  // appearing, and its own animation is finished.
  co_await WaitUntil([] {
    const auto modes = ui::Find<ModeSelectWindow>();
    return modes && modes->Active() && !modes->Appearing() && modes->isFinishAni;
  });
  co_await EndOfFrame{};
  UnlockSelectionMode(mode, [type, played] {
    *played = true;
    RecordStep(type, 1);
  });
}
