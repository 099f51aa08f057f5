/*
 * Tells from the clock and the counts whether a request still takes help.
 */
#include "metagame/records/clans/clan_help.h"

#include "core/device/app_date_time.h"

namespace HandlerResponses {

// A request is still open at the exact moment of `expiresAt`.
bool ClanHelpRequest::IsExpired() const { return expiresAt < ZRV::AppDateTime::UtcNow(); }

bool ClanHelpRequest::CanGiveHelp(UniqueId ownPublicId) const {
  return !IsRequestFromLocalUser(ownPublicId) && !IsExpired() && helpsReceived < helpsMax;
}

}  // namespace HandlerResponses
