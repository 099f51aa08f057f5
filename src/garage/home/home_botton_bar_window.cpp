/*
 * Connects the "Next" control to a handler that picks between the garage and the tutorial battle
 * by one tutorial record.
 */
#include "garage/home/home_botton_bar_window.h"

#include "app/services.h"
#include "engine/world/component_class.h"
#include "garage/home/garage_home.h"
#include "match/start_battle_controller.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(HomeBottonBarWindow);

void HomeBottonBarWindow::Wire(Wiring& w) { w.Control("Next", &HomeBottonBarWindow::Next); }

// The record is read at each press, so the button changes its destination as soon as the step is
// recorded.
void HomeBottonBarWindow::Next() {
  if (App::GetTutorialsDate(TutorialType::TutorialRewards, 1))
    App::ScreenManager()->ShowScreen(Screens::GarageHome);
  else
    App::Get<StartBattleController>().StartTutorial();
}
