// What the missions pay.
#pragma once

#include <span>

#include "metagame/records/common/local_annex.h"
#include "metagame/records/fwd.h"

namespace MissionRewards {

// From a certain rank on, missions bring no more score.
bool RankLimitReward();
// The reward as this player gets it. The server leaves out the same.
LocalAnnex PaidTo(LocalAnnex reward);
// The same without what is not shown: points for a battle pass while none is open.
LocalAnnex Shown(LocalAnnex reward);
// The reward of a new mission; empty for one without a definition.
LocalAnnex OfNewMission(UniqueId missionId);

}  // namespace MissionRewards
