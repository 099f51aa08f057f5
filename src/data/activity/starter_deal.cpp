#include "data/activity/starter_deal.h"

#include "data/activity/activity.h"
#include "data/tanks/tank_data.h"
#include "metagame/records/user/user_state.h"

bool User::StarterDealBrings(const Def<TankData>& tank,
                             const std::optional<HandlerResponses::UserFirstPackRecharge>& record,
                             bool bought, DateTime now) {
  const NewFirstPay& deal = Activity::Current().newFirstRechargeBonus;
  if (record && !bought && now > record->tirggerTime.AddHours(deal.durationHours)) return false;
  for (int day = 0; day < std::ssize(deal.rewards); ++day) {
    const bool claimed = record && std::ranges::count(record->claimDays, day) > 0;
    if (!claimed && std::ranges::count(deal.rewards[day].tanks, tank) > 0) return true;
  }
  return false;
}
