#include "events/missions/mission_entries.h"

#include "engine/base/pending.h"

void App::ShowMissionsScreen() { Pending("the missions"); }
void App::SetUpMissionAssistant(SceneObject& parent) { Pending("the missions"); }
