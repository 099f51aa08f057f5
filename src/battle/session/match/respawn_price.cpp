/*
 * Sets the price of an instant respawn, which doubles with repeated purchases, and decides who
 * pays nothing.
 */
#include "battle/session/match/respawn_price.h"

#include "data/progress/rank_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/profile.h"

int InstantRespawnPrice(int earlier, int usableTanks) {
  constexpr int kLowest = 2, kMostDoublings = 5;
  // With several usable tanks, up to 2 earlier purchases give 2, 3 give 4, 5 give 16, and 7 or
  // more stay at 64.
  return kLowest << (usableTanks == 1 ? 0 : Clamp(earlier - 2, 0, kMostDoublings));
}

bool IsInstantRespawnFree(const Def<RankData>& rank, bool bountyWar) {
  if (bountyWar || !rank) return false;
  const Def<RankData>& firstToPay = User::Profile::Data().RankFreeRevive();
  return rank->FreeEnergy() || (firstToPay && *rank < *firstToPay);
}
