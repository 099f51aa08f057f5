#pragma once

#include "core/fwd.h"
#include "tutorial/tutorial_type.h"

namespace App {

// Whether the player has done this step. True for all steps if the player skips the tutorials. A
// step that is just being reported to the server also counts, or the lessons would be late on a
// slow connection.
bool GetTutorialsDate(TutorialType key, int step);
// Whether the server has this step on record.
bool IsTutorialStepRecorded(TutorialType key, int step);
// Adds a step that the server has on record to the profile.
void ListTutorialStep(TutorialType key, int step);
// Until `request` ends, the step counts as done.
void ExpectTutorialStep(TutorialType key, int step, TaskPtr<bool> request);

}  // namespace App
