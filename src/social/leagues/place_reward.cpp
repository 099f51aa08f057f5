/*
 * Finds what a finishing place pays, in a league's own table or among the rows of the weekly
 * tournament. Both lookups start from an empty reward and fill it from the first entry that
 * matches, with amounts below zero raised to zero.
 */
#include "social/leagues/place_reward.h"

#include "app/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/competitions/position_rewards.h"
#include "data/progress/league_data.h"

namespace {

// An id for which the catalogue yields no chest is left out, so the result can be shorter than the
// list of ids.
std::vector<Def<ChestData>> ChestsNamed(const std::vector<std::string>& ids) {
  std::vector<Def<ChestData>> chests;
  for (const std::string& id : ids) {
    if (const Def<ChestData> chest = App::Chests().Get(UniqueId::ParseOrEmpty(id)))
      chests.push_back(chest);
  }
  return chests;
}

}  // namespace

PlaceReward PlaceReward::OfLeague(const Def<LeagueData>& league, int place) {
  PlaceReward reward;
  for (const Def<LeagueStepRewardData>& table : App::LeagueStepRewards()) {
    if (IdOf(table->LeagueData()) != IdOf(league)) continue;
    const LeagueStepRewardData::Step* step = table->GetLeagueStepReward(place);
    // The league's first table decides alone: without a step for the place, the search ends and
    // `exists` stays false.
    if (!step) break;
    reward.exists = true;
    reward.goods.chests = ChestsNamed(step->chests);
    reward.goods.softCurrency = std::max(step->softCurrency, 0);
    reward.goods.techTreePoints = std::max(step->techTreePoints, 0);
    break;
  }
  return reward;
}

PlaceReward PlaceReward::OfWeekly(int place) {
  PlaceReward reward;
  for (const Def<TournamentRewardData>& data : App::TournamentRewards()) {
    // Both ends belong to the range: a row from 4 to 10 pays places 4 and 10, but not 11.
    if (place < data->FromPosition() || place > data->ToPosition()) continue;
    reward.exists = true;
    reward.medal = data->Medal();
    reward.goods.chests = ChestsNamed(data->Chests());
    reward.goods.hardCurrency = std::max(data->HCReward(), 0);
    reward.goods.softCurrency = std::max(data->SCReward(), 0);
    reward.goods.score = std::max(data->ScoreReward(), 0);
    break;
  }
  return reward;
}
