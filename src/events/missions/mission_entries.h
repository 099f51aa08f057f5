// The ways from the garage's home into the missions. Ask `MissionsManager::IsAvailable()` first.
#pragma once

#include "ui/fwd.h"

namespace App {

void ShowMissionsScreen();
// Shows the assistant below `parent` with its next mission. It is built at its first use.
void SetUpMissionAssistant(SceneObject& parent);

}  // namespace App
