/*
 * Tests ranks against a revenge band, and finds or sets reward multipliers by tank count.
 */
#include "data/tunables/tunable_records.h"

#include "data/progress/rank_data.h"

bool RevengeElement::LimitArea(const Def<RankData>& rank) const {
  return rank && HasRankLimit() && *_minRankData <= *rank && *rank <= *_maxRankData;
}

const TankNumData::Multiplier* TankNumData::Find(int num) const {
  const auto found = std::ranges::find(datas, num, &Data::num);
  // Points into `datas`, so a `Set` that adds an entry can leave it dangling.
  return found == datas.end() ? nullptr : &found->settlementRewardMultiplier;
}

void TankNumData::Set(int num, Multiplier multiplier) {
  const auto found = std::ranges::find(datas, num, &Data::num);
  (found == datas.end() ? datas.emplace_back(num) : *found).settlementRewardMultiplier = multiplier;
}
