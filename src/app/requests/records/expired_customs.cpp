/*
 * Empties the equipped pattern and decal slots of a user record whose piece is not owned or has
 * run out. Both checks share EmptyExpiredSlots, which changes the record in place.
 */
#include "app/requests/records/expired_customs.h"

#include "app/clock.h"
#include "metagame/records/user/user_profile.h"

namespace {

using HandlerResponses::UserCustom;

bool EmptyExpiredSlots(const HandlerResponses::UserProfile& record, std::string_view kind,
                       const auto& owned, std::vector<UniqueId>& slots) {
  const DateTime now = App::ServerTime();
  const bool hasVip = record.vipEndingDate && now < *record.vipEndingDate;
  const auto isWearable = [&](UniqueId id) {
    const auto piece = std::ranges::find(owned, id, &UserCustom::id);
    if (piece == owned.end()) return false;
    // VIP decides which end counts, and an end that is not set means no end. If expiresAt is the
    // 10th and expiresAtNoVip the 5th, then on the 7th the piece stays on with VIP and comes off
    // without.
    const std::optional<DateTime> end =
        hasVip ? std::optional(piece->expiresAt) : piece->expiresAtNoVip;
    return !end || !end->IsSet() || now <= *end;
  };
  bool emptied = false;
  for (UniqueId& id : slots) {
    // Slots that are already empty do not count as emptied.
    if (id.IsEmpty() || isWearable(id)) continue;
    Log::Info("remove expire {} uniqueId:{}", kind, id);
    id = {};
    emptied = true;
  }
  return emptied;
}

}  // namespace

bool App::CheckExpirePatterns(HandlerResponses::UserProfile& record) {
  return EmptyExpiredSlots(record, "pattern", record.patterns, record.equippedPatterns);
}

bool App::CheckExpireDecals(HandlerResponses::UserProfile& record) {
  return EmptyExpiredSlots(record, "decal", record.decals, record.equippedDecals);
}
