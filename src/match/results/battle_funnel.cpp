/*
 * Reports the player's first seven battles to analytics, one step at each entry and each end, and
 * records two tutorial steps on the way. Both functions go silent once step 3 of the Legion
 * tutorial is recorded.
 */
#include "match/results/battle_funnel.h"

#include "app/requests/tutorial_records.h"
#include "app/session.h"
#include "core/analytics/events/tutorial.h"
#include "tutorial/tutorial_steps.h"

namespace {

bool IsPastFunnel() { return App::GetTutorialsDate(TutorialType::Legion, 3); }

// `steps[0]` is reported after the first battle.
void Report(std::span<const Analytics::Funnel34Step> steps, int battles) {
  // Counts outside the table, such as 0 or those after the last step, report nothing.
  if (battles >= 1 && battles <= std::ssize(steps)) steps[battles - 1]();
}

}  // namespace

void AnalyticsEnterBattle(int battles) {
  using namespace Analytics;
  // `battles` counts those already fought, so 1 means that the second is being entered. The first
  // entry has no place in this table and is handled apart below.
  constexpr Funnel34Step kSteps[] = {FinishEnterSecondBattle, FinishEnterThirdBattle,
                                     FinishEnterFourBattle,   FinishEnterFifthBattle,
                                     FinishEnterSixthBattle,  FinishEnterSeventhBattle};
  if (IsPastFunnel()) return;
  if (battles == 0 && App::UserGUID() != UniqueId()) TheFirstLevelBegins();
  Report(kSteps, battles);
}

void AnalyticsEndBattle(int battles) {
  using namespace Analytics;
  // Here the count includes the battle that has just ended, so 1 is the first and the table has
  // one step more.
  constexpr Funnel34Step kSteps[] = {FinishFirstBattleNewTutorial, FinishEndSecondBattle,
                                     FinishEndThirdBattle,         FinishEndFourBattle,
                                     FinishEndFifthBattle,         FinishEndSixthBattle,
                                     FinishEndSeventhBattle};
  if (IsPastFunnel()) return;
  if (battles == 1) App::RecordTutorialStepDateResponse(TutorialType::OfflineCombat, 5);
  Report(kSteps, battles);
  if (battles == 3) App::RecordTutorialStepDateResponse(TutorialType::TeamModel, 3);
}
