// Remembers on the device when the player last met an offer or a popup, and tells by the server's
// clock whether it may be shown again. A `key` below is the name of an `App::Gate`.
#pragma once

#include <string_view>

#include "core/fwd.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

class RemoteOfferItem;
struct DiscountOffer;
struct OfferStreakData;

namespace DateTimeRecorder {

// A date for each offer. Those of remote offers and streaks are shared by the device's players.
void SaveRemoteOffer(const RemoteOfferItem& item, DateTime date);
DateTime LoadRemoteOffer(const RemoteOfferItem& item, DateTime defaultValue);
void SaveUserOffer(const HandlerResponses::UserOfferMetadata& offer, DateTime date);
DateTime LoadUserOffer(const HandlerResponses::UserOfferMetadata& offer, DateTime defaultValue);
void SaveDiscountOffer(const DiscountOffer& offer, DateTime date);
DateTime LoadDiscountOffer(const DiscountOffer& offer, DateTime defaultValue);
void SaveOfferStreak(const OfferStreakData& offer, DateTime date);
DateTime LoadOfferStreak(const OfferStreakData& offer, DateTime defaultValue);

// These close the gate until midnight, for some minutes, or until a date.
void SaveEveryday(std::string_view key);
void SaveTime(std::string_view key, int minute);
void SaveActivityTime(std::string_view key, DateTime date);

// Each is true when the stored date has passed, or when none is stored.
bool CanShowActivity(std::string_view key);
inline bool CanShowEveryday(std::string_view key) { return CanShowActivity(key); }
inline bool CanShowTime(std::string_view key) { return CanShowActivity(key); }
inline bool CanShowInventoryActivityExpiredPopup(std::string_view key) {
  return CanShowActivity(key);
}
// True only when a date is stored and has passed.
bool IsVipActivityExpired(std::string_view key);
// True until a date is stored.
bool ShowActivity(std::string_view key);

// Notes that the player blocks this other player from now on.
void SaveStartBanTime(UniqueId playerId);
// True when the other player was blocked before the message was sent.
bool IsStartBanTimeExpired(UniqueId playerId, DateTime messageTime);

}  // namespace DateTimeRecorder
