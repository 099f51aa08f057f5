// What the missions pay.
#pragma once

#include "data/rewards/reward_list.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/fwd.h"

namespace MissionRewards {

// From a certain rank on, missions bring no more score.
bool RankLimitReward();
// The reward without the parts that this player doesn't get. The server leaves out the same parts.
LocalAnnex PaidTo(LocalAnnex reward);
// The reward as it is shown: also without points for a battle pass, if no pass is running.
LocalAnnex Shown(LocalAnnex reward);
// The same as a list. For the rows of the missions page it begins with money, and for a daily
// mission with energy and chests; there, equal shells of each kind are one entry.
std::vector<PassportUtil::RewardEntry> RowOf(const LocalAnnex& reward);
std::vector<PassportUtil::RewardEntry> DailyRowOf(const LocalAnnex& reward);
// The reward of a new mission; empty for one without a definition.
LocalAnnex OfNewMission(UniqueId missionId);

}  // namespace MissionRewards
