// When team battles are open.
#pragma once

#include "engine/time/date_time.h"
#include "engine/world/event.h"
#include "metagame/records/parties/team_metadata.h"

namespace App {

// Asks the server, once for each sync. `TeamTimeUpdated` follows, also after a failure.
void GetTeamTime();
void ForgetTeamTime();
Event<>& TeamTimeUpdated();

// These return the values that the server has sent.
bool TeamEnabled();
const std::optional<std::vector<::TeamPeriods>>& TeamPeriods();
void SetTeamPeriods(std::optional<std::vector<::TeamPeriods>> periods);
int TeamTimeout();
int LobbyBlackListExpire();
int TeamRankingCoolingTime();
int MaxExchangeTokenNum();

// Works out anew what `TeamOpen` and the three functions below it answer. When a period has opened
// since the last time, the player is told.
void UpdateTeamHours();
// Calls `UpdateTeamHours`, and returns whether team battles are open now. If they are, the player
// is told once in each period.
bool TeamIsOpen();
bool TeamOpen();
// The bounds of the running period, which may be closed to a beginner. Unset between the periods.
DateTime CurrentTeamStartTime();
DateTime CurrentTeamEndTime();
// Today's periods.
const std::vector<TeamTime>& TeamTimeOpenList();

}  // namespace App
