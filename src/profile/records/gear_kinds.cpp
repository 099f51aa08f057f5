/*
 * Copies an owned piece's facts onto its item, and fills in a record's missing dates for each gear
 * kind in turn.
 */
#include "profile/records/gear_kinds.h"

#include "engine/time/clock.h"

namespace HandlerResponses {

void Describe(TimedGearItem& item, const UserCustom& piece) {
  item.SetId(piece.id);
  item.SetExpireTime(piece.expiresAt);
  item.SetExpireTimeNoVip(piece.expiresAtNoVip.value_or(piece.expiresAt));
  item.SetBoughtTime(piece.boughtTime.value_or(DateTime()));
  item.SetRequiredTier(piece.requiredTier);
}

void CompleteDates(UserCustom& piece, const TimedGearData* data) {
  if (!piece.expiresAtNoVip) piece.expiresAtNoVip = piece.expiresAt;
  // Counts back from the end: a piece that expires on day 30 with a duration of 7 days was bought
  // on day 23. Without a definition there is no duration, so the present time stands in.
  if (!piece.boughtTime)
    piece.boughtTime = data ? piece.expiresAt - data->Duration() : Time::Device().Utc();
}

void CompleteDates(UserProfile& record) {
  ForEachGearKind([&](const auto& kind) {
    for (auto& piece : record.*kind.owned) CompleteDates(piece, kind.DataOf(piece).get());
  });
}

}  // namespace HandlerResponses
