#include "events/missions/mission_rewards.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "data/missions/new_mission_data.h"
#include "data/progress/rank_data.h"
#include "profile/local_profile.h"

namespace MissionRewards {

bool RankLimitReward() {
  static constexpr std::string_view kLastPaidRank = "db3f3261-ead5-a425-9b81-ef24fb850a77";
  const auto rank = App::Ranks().Get(UniqueId::ParseOrEmpty(kLastPaidRank));
  return rank && App::UserProfile().Stats().Score >= rank->ScoreNeeded();
}

LocalAnnex PaidTo(LocalAnnex reward) {
  if (RankLimitReward()) reward.score = 0;
  return reward;
}

LocalAnnex Shown(LocalAnnex reward) {
  if (!App::UserProfile().PassportOpen()) reward.passScore = 0;
  return reward;
}

LocalAnnex OfNewMission(UniqueId missionId) {
  const auto mission = App::NewMissions().Get(missionId);
  return mission ? PaidTo(mission->Rewards()) : LocalAnnex();
}

}  // namespace MissionRewards
