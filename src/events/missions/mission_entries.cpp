/*
 * Opens the missions page and places the assistant in the garage's home.
 */
#include "events/missions/mission_entries.h"

#include "app/services.h"
#include "events/missions/window/mission_in_home_item.h"
#include "events/missions/window/missions_window.h"
#include "ui/screen_manager.h"

void App::ShowMissionsScreen() { ScreenManager()->ShowScreen(Screens::MissionsScreen); }

void App::SetUpMissionAssistant(SceneObject& parent) {
  const auto assistant = ui::Get<AssistantController>();
  // The assistant is one shared object, so it moves only when another parent asks for it.
  if (assistant->Object().Parent() != &parent) assistant->Object().SetParent(&parent);
  assistant->SetActive(true);
  assistant->SetUp();
}
