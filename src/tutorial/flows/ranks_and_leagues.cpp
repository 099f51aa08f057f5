// Military ranks, the league, and the ranking of the league.
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "engine/canvas/controls/button.h"
#include "garage/side_bar/side_bar_window.h"
#include "social/leagues/leaderboard_top_three.h"
#include "social/leagues/leaderboards_window.h"
#include "social/ranks/rank_card.h"
#include "social/ranks/rank_list_window.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/onboarding/leaderboard_tutorial.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_step_enum.h"
#include "ui/build.h"
#include "ui/screen_manager.h"

namespace {

using Rank = TutorialStepEnum::MilitaryRankStep;
// The steps of both ladders.
constexpr int kLadderAnnounced = 1, kMenuOpened = 2, kLeaguesOpened = 3, kOwnPlace = 4,
              kTopThree = 5;

// Gives null both when the control is not there and when it carries no button, so callers must
// test the result before binding or removing a handler.
Button* ButtonAt(GuideTip tip) {
  SceneObject* control = LookOf(tip).control.Find();
  return control ? control->GetComponent<Button>() : nullptr;
}

}  // namespace

Routine TutorialController::MilitaryRankTutorialAtGarage() {
  co_await HomeIsReady();
  if (!CanStartMilitaryRankTutorial()) co_return;
  co_await GarageSettled();
  co_await Announce(UnlockType::Rank, [] { Record(Type::MilitaryRank, Rank::UnlockFunction); });
}

// Shows up to two hints on the card of the current rank, progress first and rewards second. Each
// has its own record, made before the wait for the tap, so a hint once shown is not repeated.
Routine TutorialController::StartMilitaryRankTutorial() {
  const auto ranks = ui::Get<RankListWindow>();
  // Until the list is complete there may be no card for the current rank, and the lookups below
  // would find nothing.
  co_await WaitUntil([ranks] { return ranks->InitCompleted(); });
  // Returns an empty Ref if the player has no current card or the card lacks the part. The step is
  // then left unrecorded and can be taught later.
  const auto hint = [ranks](std::string_view name) -> Ref<SceneObject> {
    RankCard* card = ranks->GetCurrentRank();
    return card ? ui::FindPart(card->Object(), name) : nullptr;
  };
  if (const auto progress = hint("_MilitaryRankTutorialStepThrid");
      progress && !Done(Type::MilitaryRank, Rank::SeeProgress)) {
    co_await DisableInput(0.5f);
    Record(Type::MilitaryRank, Rank::SeeProgress);
    co_await TapAway(progress, true);
  }
  // Looked up only now, since the wait for the first hint gives the card time to change.
  const auto rewards = hint("_MilitaryRankTutorialStepFourth");
  if (!rewards || Done(Type::MilitaryRank, Rank::SeeRewards)) co_return;
  Record(Type::MilitaryRank, Rank::SeeRewards);
  co_await TapAway(rewards, false);
}

// Holds all that sets this ladder apart, so that the LadderAt flows can serve both. The table is
// built on the first call and lives as long as the program, which makes the returned reference
// lasting. The conditions and click handlers are member pointers, called on the controller that
// runs the flow.
const TutorialController::Ladder& TutorialController::League() {
  static const Ladder kLeague{.type = Type::League,
                              .unlock = UnlockType::League,
                              .canStart = &TutorialController::CanStartLeagueTutorial,
                              .isPending = &TutorialController::HasLeagueTutorial,
                              .onSideBar = &TutorialController::OpenSideBarWindowByLeagueTutorial,
                              .onLeague = &TutorialController::OpenLeagueWindowByLeagueTutorial,
                              .garage = GuideTip::_leagueAtGarageHandTip,
                              .sideBar = GuideTip::_leagueAtSideBarHandTip,
                              .ranking = GuideTip::_leagueAtLeagueWindowStep1HandTip,
                              .tab = LeaderboardTabs::Weekly};
  return kLeague;
}

// The same table for the second ladder. Its lesson belongs to the League tab, whereas the one
// above belongs to Weekly.
const TutorialController::Ladder& TutorialController::SegmentCompetition() {
  static const Ladder kSegmentCompetition{
      .type = Type::SegmentCompetition,
      .unlock = UnlockType::SegmentCompetition,
      .canStart = &TutorialController::CanStartSegmentCompetitionTutorial,
      .isPending = &TutorialController::HasSegmentCompetitionTutorial,
      .onSideBar = &TutorialController::OpenSideBarWindowBySegmentCompetitionTutorial,
      .onLeague = &TutorialController::OpenLeagueWindowBySegmentCompetitionTutorial,
      .garage = GuideTip::_segmentCompetitionAtGarageHandTip,
      .sideBar = GuideTip::_segmentCompetitionAtSideBarHandTip,
      .ranking = GuideTip::_segmentCompetitionAtSCWindowStep1HandTip,
      .tab = LeaderboardTabs::League};
  return kSegmentCompetition;
}

// The ladder is taken by value because the routine is suspended many times, and its own copy
// cannot vanish in between. One visit either announces the ladder or points at the button, not
// both.
Routine TutorialController::LadderAtGarage(Ladder ladder) {
  co_await HomeIsReady();
  if ((this->*ladder.canStart)()) {
    co_await GarageSettled();
    co_return co_await Announce(ladder.unlock,
                                [ladder] { RecordStep(ladder.type, kLadderAnnounced); });
  }
  // The hint comes on a later visit.
  if (IsDone(ladder.type, kMenuOpened) || !(this->*ladder.isPending)()) co_return;
  co_await GarageSettled();
  // The hand must not come before the announcement, so the flow waits for that record even if the
  // lesson is already pending.
  co_await WaitUntil([ladder] { return IsDone(ladder.type, kLadderAnnounced); });
  // Both ladders point at the same button, one after the other. A player who has opened the first
  // ranking by himself is not shown where it is.
  if (ladder.type != Type::League && HasLeagueTutorial() &&
      IsDone(Type::League, kLadderAnnounced) && !IsDone(Type::League, kMenuOpened))
    co_return;
  // Tapping the button is what records the step, not showing the hand. A player who ignores the
  // hint therefore sees it again on the next visit.
  if (Button* menu = ButtonAt(ladder.garage)) menu->Clicked.Bind(this, ladder.onSideBar);
  LiftAndPoint(ladder.garage);
}

// Serves one ladder per run, the first that is pending and has not reached the leagues. If League
// has recorded step 3 and the other ladder is pending, the other gets the hand.
Routine TutorialController::LeagueTutorialAtSideBar() {
  // The braces make copies that last until the loop is left. LadderAtSideBar takes another copy,
  // so it does not depend on them.
  for (const Ladder& ladder : {League(), SegmentCompetition()}) {
    if (!IsDone(ladder.type, kLeaguesOpened) && (this->*ladder.isPending)())
      co_return co_await LadderAtSideBar(ladder);
  }
}

Routine TutorialController::LadderAtSideBar(Ladder ladder) {
  // This record comes from the handler that LadderAtGarage bound to the garage button.
  co_await WaitUntil([ladder] { return IsDone(ladder.type, kMenuOpened); });
  co_await DisableInput(0.5f);
  if (Button* leagues = ButtonAt(ladder.sideBar)) leagues->Clicked.Bind(this, ladder.onLeague);
  Point(ladder.sideBar);
}

// Waits until the player is on the given tab and its list has arrived. For the Weekly tab the
// League list must have arrived too, because ExplainLeague reads its rows.
Routine TutorialController::RankingLoaded(LeaderboardTabs tab) {
  co_await WaitUntil([tab] {
    const auto window = ui::Find<LeaderboardsWindow>();
    return window && window->CurrentTab() == tab && window->Ranking(tab).loaded &&
           window->Ranking(LeaderboardTabs::League).loaded;  // The lesson can show the loaded list.
  });
}

Routine TutorialController::ExplainLeague() {
  const auto lesson = ui::Get<LeaderboardTutorial>();
  lesson->SetRanking(ui::Get<LeaderboardsWindow>()->Ranking(LeaderboardTabs::League).rows);
  App::ScreenManager()->AppendWindow(lesson);
  // The lesson may be destroyed instead of closed, so the Ref is tested before it is asked whether
  // it is active.
  co_await WaitWhile([lesson] { return lesson && lesson->Active(); });
}

// Two lessons, the player's own place and then the top three, each with its own record. Someone
// who left after the first goes straight to the second.
Routine TutorialController::LadderAtLeaderboards(Ladder ladder) {
  if (!IsDone(ladder.type, kOwnPlace)) {
    co_await RankingLoaded(ladder.tab);
    if (ladder.type == Type::League) co_await ExplainLeague();
    // Recorded before the row is looked up, so that a player without a place also moves on to the
    // top three.
    RecordStep(ladder.type, kOwnPlace);
    // A player without a place has no row.
    if (SceneObject* own = ui::Get<LeaderboardsWindow>()->OwnPlace())
      co_await TapThrough(ladder.ranking, own);
  }
  if (IsDone(ladder.type, kTopThree)) co_return;
  // Awaited again because the block above may have been skipped, or the player may have changed
  // tabs during it.
  co_await RankingLoaded(ladder.tab);
  const auto window = ui::Get<LeaderboardsWindow>();
  co_await WaitUntil([window] {
    const auto* three = window->TopThree();
    return three && three->ActiveInHierarchy();
  });
  RecordStep(ladder.type, kTopThree);
  // The reference is valid because the wait above ended with a top three that exists and is
  // active.
  const LeaderboardTopThreeItemController& three = *window->TopThree();
  co_await TapAway(
      ladder.type == Type::League ? &three.LeagueHandTip() : &three.SegmentCompetitionHandTip(),
      true);
}

namespace {

// Runs once: it takes itself off the button and records the step.
template <class Method>
void RecordOnce(TutorialController* tutorial, Method method, GuideTip tip, TutorialType type,
                int step) {
  // The method must be the very one that was bound, which is why each handler passes itself. If
  // the button has gone, there is nothing to remove, but the step is recorded all the same.
  if (Button* button = ButtonAt(tip)) button->Clicked.Remove(tutorial, method);
  App::RecordTutorialStepDateResponse(type, step);
}

}  // namespace

// LadderAtGarage binds this to the button. Its record of step 2 is what LadderAtSideBar is waiting
// for.
void TutorialController::OpenSideBarWindowByLeagueTutorial() {
  RecordOnce(this, &TutorialController::OpenSideBarWindowByLeagueTutorial,
             GuideTip::_leagueAtGarageHandTip, Type::League, kMenuOpened);
}

// Bound by LadderAtSideBar. Besides recording the step it switches to Weekly, the tab on which
// RankingLoaded holds back this ladder's lesson.
void TutorialController::OpenLeagueWindowByLeagueTutorial() {
  RecordOnce(this, &TutorialController::OpenLeagueWindowByLeagueTutorial,
             GuideTip::_leagueAtSideBarHandTip, Type::League, kLeaguesOpened);
  // The button has opened the other ranking, which has a lesson of its own.
  ui::Get<LeaderboardsWindow>()->SetCurrentTab(League().tab);
}

// Shares its button with the League handler but removes only itself, so neither ladder can cancel
// the other's step.
void TutorialController::OpenSideBarWindowBySegmentCompetitionTutorial() {
  RecordOnce(this, &TutorialController::OpenSideBarWindowBySegmentCompetitionTutorial,
             GuideTip::_segmentCompetitionAtGarageHandTip, Type::SegmentCompetition, kMenuOpened);
}

// Needs no change of tab, since the button already opens the ranking this ladder teaches.
void TutorialController::OpenLeagueWindowBySegmentCompetitionTutorial() {
  RecordOnce(this, &TutorialController::OpenLeagueWindowBySegmentCompetitionTutorial,
             GuideTip::_segmentCompetitionAtSideBarHandTip, Type::SegmentCompetition,
             kLeaguesOpened);
}
