/*
 * Answers false for any card and any war it is given.
 */
#include "events/championship/bounty_war_loadout.h"

#include "engine/base/pending.h"

bool BountyWar::IsSpecialCard(const ChampionshipData&, UniqueId) {
  Pending("the bounty war");
  return false;
}
