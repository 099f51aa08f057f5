// The clan war as the server last told it. A record is null while there is none, and each setter
// raises its event.
#pragma once

#include <memory>
#include <string>

#include "core/types/unique_id.h"
#include "engine/base/ordered_map.h"
#include "engine/world/event.h"
#include "metagame/records/fwd.h"

namespace App {

const std::shared_ptr<HandlerResponses::Clans::ClanWarResult>& ClanWar();
void SetClanWar(std::shared_ptr<HandlerResponses::Clans::ClanWarResult> war);
void ApplySyncBattleChanges(const HandlerResponses::Clans::ClanWarSyncBattleState& changes);
Event<>& ClanWarUpdated();

std::shared_ptr<HandlerResponses::ClanWarDate>& ClanWarDate();

// Whether the player's clan takes part in the war. The value is stored in the clan's record. If
// there is no record, it is always false.
bool ClanWarParticipation();
void SetClanWarParticipation(bool participating);
Event<>& ClanWarParticipationUpdated();

const std::shared_ptr<HandlerResponses::Clans::ClanWarRewardsSummary>& ClanWarRewards();
void SetClanWarRewards(std::shared_ptr<HandlerResponses::Clans::ClanWarRewardsSummary> rewards);
Event<>& ClanWarRewardsUpdated();

// The contributions by the id of the clan.
using ClanWarContributionsMap = OrderedMap<UniqueId, HandlerResponses::Clans::ClanWarContributions>;
const ClanWarContributionsMap& ClanWarContributionsDict();
void SetClanWarContributionsDict(ClanWarContributionsMap contributions);
Event<>& ClanWarContributionsUpdated();

Event<const std::string&>& ClanNoticesUpdated();

}  // namespace App
