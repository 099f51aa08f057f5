// The rules of team battles that several windows ask about.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "core/definitions/def.h"
#include "engine/json/json.h"
#include "metagame/records/parties/team_party.h"
#include "social/teams/team_hours.h"

class ModeData;
class TeamRewardData;
class TeamTierData;
struct TeamRankingRow;

namespace HandlerResponses {
struct LeaderboardPlayerStats;
}

namespace TeamUtils {

// Players who own a tank more than this many tiers above the team's tier can't take part in its
// battles.
inline constexpr int kMostTiersAbove = 3;

inline constexpr int kMostMembers = 4;

// The period that is open now. Without one, both dates are unset.
TeamTime GetCurrentTeamTime();
// The start and the end of each daily period in the device's time: {"20:30", "22:00"}.
std::vector<std::pair<std::string, std::string>> GetTeamOpenLocalTimeString();
// A sentence with the first two periods; empty without any. The keys take one and two periods.
std::string OpenTimesText(const LocalizationKey& one, const LocalizationKey& two);
// Tells the player that the period has ended, when he has to leave a lobby or a room.
void TellOfClosing();

// The modes of team battles, the lowest tier first.
std::vector<Def<ModeData>> TeamModes();
Def<ModeData> ModeOfTier(int tier);
// Empty for no team, and for an unknown mode.
Def<ModeData> GetModeData(const TeamBattleParty::TeamInfo* team);
Def<TeamTierData> TierData(int tier);
// A text that is no number counts as 0.
int TierOf(const TeamBattleParty::Party& team);

// True when the player owns a tank more than three tiers above the team's.
bool TierLimit(const TeamBattleParty::Party& team);
// True when none of the player's equipped tanks has the team's tier.
bool TierDiscontent(const TeamBattleParty::Party& team);
// True when the player cannot pay the fee of the team's mode.
bool HardDiscontent(const TeamBattleParty::Party& team);

// What a member tells the others; `TeamLobbyController` sends it.
Json CreateAutoMatchMessage(TeamBattleParty::NoticeReadyType type, DateTime startBattleTime = {});
Json CreatePrepareTipMessage(TeamBattleParty::PrepareType state, std::string name);

TeamRankingRow ConvertPlayerInfo(const std::string& position,
                                 const HandlerResponses::LeaderboardPlayerStats& data);
// The reward of the band that holds this place of the week's ranking.
Def<TeamRewardData> GetTeamRewardData(int position);

}  // namespace TeamUtils
