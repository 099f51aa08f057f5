/*
 * Takes the leaders' scores as a view over pointers, which the caller keeps ownership of.
 */
#include "events/championship/bounty_war_winning_display.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(BountyWarWinningDisplay);

void BountyWarWinningDisplay::UpdateScores(std::span<ScorePlayerData* const> scores) {
  Pending("the bounty war");
}
