// What the player has seen of the tutorial, on the server and on this device.
#pragma once

#include "app/requests/forward.h"
#include "tutorial/tutorial_type.h"

namespace App {

// Returns no task and sends nothing if the profile already lists the step.
TaskPtr<bool> RecordTutorialStepDateResponse(TutorialType tutorial, int step);
inline constexpr auto ResetTutorialResponse = Forward<&MetagameHandlerClient::ResetTutorialStep>;
inline constexpr auto FinishAllTutorialStepDateResponse =
    Forward<&MetagameHandlerClient::FinishAllTutorialStepDate>;

// True until `RecordTutorialDate` was called with this key, for this player on this device.
bool IsEnableTutorial(std::string_view key);
void RecordTutorialDate(std::string_view key);

void SkipTutorialClick();

}  // namespace App
