// The rules of team battles that several windows ask about.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "metagame/records/parties/team_party.h"

namespace TeamUtils {

// The start and the end of each daily period in the device's time: {"20:30", "22:00"}.
std::vector<std::pair<std::string, std::string>> GetTeamOpenLocalTimeString();
// True when the player owns a tank more than three tiers above the team's.
bool TierLimit(const TeamBattleParty::Party& team);
// True when none of the player's equipped tanks has the team's tier.
bool TierDiscontent(const TeamBattleParty::Party& team);

}  // namespace TeamUtils
