/*
 * Finish can be reached by the animation's end, a tap or the named operation, and tells the
 * results window which display is over. If both flags are set, the rank goes first; with neither,
 * nothing happens.
 */
#include "match/results/level_up_reward.h"

#include "engine/world/component_class.h"
#include "match/results/window/battle_results_window.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LevelUpReward)
    .Operation("Finish", &LevelUpReward::Finish)
    .Operation("PlaySound", &LevelUpReward::PlaySound);

void LevelUpReward::Wire(Wiring& w) {
  w.AnimationEnd("Default", &LevelUpReward::Finish);
  w.Control("Skip", &LevelUpReward::Finish);
}

void LevelUpReward::Finish() {
  if (_rank)
    _battleResultsWindow->FinishRankUpWindow();
  else if (_chest)
    _battleResultsWindow->FinishChestWindow();
}
