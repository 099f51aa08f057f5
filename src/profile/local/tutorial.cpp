/*
 * Stores which tutorials the player has completed. Most flags have two setters: the one for
 * completing a step raises an event on a change, and the "Finished" one stores the value silently.
 * The main tutorial also pays rewards, guarded by a second flag.
 */
#include "profile/local/state.h"

namespace User {

#define TUTORIAL_FLAG(Name, ...)                                       \
  bool LocalProfile::Name##Done() const { return _state->done##Name; } \
  void LocalProfile::Set##Name##Done(bool done) {                      \
    if (Changes(_state->done##Name, done)) Name##DoneChanged.Raise();  \
  }                                                                    \
  void LocalProfile::Set##Name##Finished(bool done) { _state->done##Name = done; }
// The field of this flag is declared by hand in `State`, so its methods are expanded here by hand
// too.
TUTORIAL_FLAG(ChestsTutorial)
#include "metagame/session/tutorial_flags.def"

bool LocalProfile::TutorialDone() const { return _state->doneTutorial; }

void LocalProfile::SetTutorialDone(bool done) {
  if (!Changes(_state->doneTutorial, done)) return;
  // `tutorialFinished` makes the reward a single one: setting done to false and then to true again
  // raises the event but pays nothing more. The rewards are applied before the event, so its
  // handlers see the new balances.
  if (done && !TutorialFinished()) {
    ApplyChanges(Data().TutorialRewards());
    _state->tutorialFinished = true;
  }
  TutorialDoneChanged.Raise();
}

bool LocalProfile::TutorialFinished() const { return _state->tutorialFinished; }

void LocalProfile::SetTutorialFinished(bool finished) {
  _state->tutorialFinished = finished;
  // Finishing implies done, but passing false doesn't clear a done flag that is already set.
  _state->doneTutorial |= finished;
}

bool LocalProfile::DailyCheckInTutorialDone() const { return _state->doneDailyCheckInTutorial; }
void LocalProfile::SetDailyCheckInTutorialDone(bool done) {
  _state->doneDailyCheckInTutorial = done;
}

int LocalProfile::LastLevelClanTutorialDone() const { return _state->lastLevelClanTutorial; }

void LocalProfile::SetLastLevelClanTutorialDone(int level) {
  if (Changes(_state->lastLevelClanTutorial, level)) LastLevelClanTutorialDoneChanged.Raise();
}

void LocalProfile::SetLastLevelClanTutorialFinished(int level) {
  _state->lastLevelClanTutorial = level;
}

bool LocalProfile::ViewPurchaseRewardDone() const { return _state->viewedPurchaseReward; }

void LocalProfile::SetViewPurchaseRewardDone(bool done) {
  if (Changes(_state->viewedPurchaseReward, done)) ViewPurchaseRewardChanged.Raise();
}

void LocalProfile::SetViewPurchaseRewardFinished(bool done) { _state->viewedPurchaseReward = done; }

TextMap<std::vector<int>>& LocalProfile::Tutorials() const { return _state->tutorials; }

}  // namespace User
