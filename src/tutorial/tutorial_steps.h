#pragma once

#include "core/fwd.h"
#include "tutorial/tutorial_type.h"

namespace App {

// Whether the player has done this step. For a player who skips the tutorials it has all. A step
// that the server is just being told of counts, or the lessons would fall behind on a slow line.
bool GetTutorialsDate(TutorialType key, int step);
// Whether the server has this step on record.
bool IsTutorialStepRecorded(TutorialType key, int step);
// Adds a step that the server has on record to the profile.
void ListTutorialStep(TutorialType key, int step);
// Until `request` ends, the step counts as done.
void ExpectTutorialStep(TutorialType key, int step, TaskPtr<bool> request);

}  // namespace App
