/*
 * Hands a new tank to its window if there is a screen manager, and otherwise does nothing.
 */
#include "garage/rewards/reveal/new_tank.h"

#include "app/services.h"
#include "garage/unlocks/get_new_tank_window.h"

void Rewards::PresentNewTank(const Def<TankData>& tank, bool queued) {
  if (App::ScreenManager()) ui::Get<GetNewTankWindow>()->Inter(tank, queued);
}
