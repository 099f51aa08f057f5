// What a place pays when the league's week ends.
#pragma once

#include "data/fwd.h"
#include "metagame/records/common/local_annex.h"

struct PlaceReward {
  // Without a reward for the place, both stay empty.
  static PlaceReward OfLeague(const Def<LeagueData>& league, int place);
  static PlaceReward OfWeekly(int place);

  Def<MedalData> medal;
  LocalAnnex goods;
  bool exists = false;
};
