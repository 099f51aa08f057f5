/*
 * Works out when the offer for a first purchase ends, counted from its trigger time, and from that
 * whether a tank can still come from it.
 */
#include "data/activity/starter_deal.h"

#include "data/activity/activity.h"
#include "data/tanks/tank_data.h"
#include "metagame/records/user/user_state.h"

DateTime User::StarterDealEnd(const HandlerResponses::UserFirstPackRecharge& record) {
  return record.tirggerTime.AddDays(Activity::Current().newFirstRechargeBonus.durationHours / 24);
}

DateTime User::StarterDealPaidAt(
    const std::optional<HandlerResponses::UserFirstPackRecharge>& record, DateTime confirmed) {
  return record ? std::min(confirmed, StarterDealEnd(*record)) : confirmed;
}

bool User::StarterDealBrings(const Def<TankData>& tank,
                             const std::optional<HandlerResponses::UserFirstPackRecharge>& record,
                             bool bought, DateTime now) {
  const NewFirstPay& deal = Activity::Current().newFirstRechargeBonus;
  // The end shuts out only players who have not bought. A buyer can still claim the remaining
  // days.
  if (record && !bought && now > StarterDealEnd(*record)) return false;
  for (int day = 0; day < std::ssize(deal.rewards); ++day) {
    // Days count from 0 here, as the index into the rewards. Without a record no day is claimed.
    const bool claimed = record && std::ranges::count(record->claimDays, day) > 0;
    if (!claimed && std::ranges::count(deal.rewards[day].tanks, tank) > 0) return true;
  }
  return false;
}
