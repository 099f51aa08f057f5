#pragma once

#include "tutorial/tutorial_type.h"

namespace App {

// Whether the server has this step on record. For a player who skips the tutorials it has all.
bool GetTutorialsDate(TutorialType key, int step);
// Adds a step that the server has on record to the profile.
void ListTutorialStep(TutorialType key, int step);

}  // namespace App
