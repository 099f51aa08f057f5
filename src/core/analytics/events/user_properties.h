// The properties that the event service keeps for each player.
#pragma once

#include "core/analytics/params.h"

namespace Analytics {

// The snapshot of the player, with its attribution events: at every connection, and when the
// commanders were refreshed.
void SendUpdateUserSetThinkingLogEvent();
void SendTotalLoginThinkingLogEvent();

// A new account.
void SendCreateUserForUserThinkingLogEvent(Text region);
void SendDeviceForUserThinkingLogEvent();
// Writes the public id, so it must wait for the profile.
void SendUserGUIDForUserThinkingLogEvent();
void SendFirstLoginTimeSetOnceThinkingLogEvent();

// Real money.
void SendTotalFirstPayTimeThinkingLogEvent();
void SendTotalLastPayTimeThinkingLogEvent();
void SendTotalRevenueThinkingLogEvent(float revenue);

void SendUpdateUserSetOnceThinkingLogEvent();
void SendUpdateUserSetAddThinkingLogEvent();

}  // namespace Analytics
