/*
 * Answers what state the first purchase offer is in, from the profile, the activity's settings and
 * the server's clock. Before payment the end of the offer decides, and after it the days that are
 * still to be claimed. The rewards depend on which tanks the player owned before each claim, so
 * that has to be stored on the device before the claim is sent.
 */
#include "commerce/offers/personal/first_purchase.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "data/activity/activity.h"
#include "data/activity/starter_deal.h"
#include "data/rewards/owned_tanks.h"
#include "data/tanks/tank_data.h"
#include "engine/storage/settings.h"
#include "garage/home/first_pay_conditions.h"
#include "metagame/records/user/user_state.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"

namespace App {
namespace {

constexpr size_t kRewardDays = 3;

const auto& Offer() { return Activity().newFirstRechargeBonus; }
bool IsOffered() { return UserProfile().firstPackRecharge().has_value(); }
// Reads the optional without a check, so callers must test `IsOffered` first, as the conditions
// below do through the order of their `&&`.
DateTime OfferEnd() { return User::StarterDealEnd(*UserProfile().firstPackRecharge()); }
bool HasDaysToClaim() { return UserProfile().ClaimDays().size() < kRewardDays; }
bool IsClaimed(int day) { return std::ranges::count(UserProfile().ClaimDays(), day) > 0; }

// The key of a setting that exists if the player owned this tank before he claimed it.
std::string PaidInCoinsKey(const Def<TankData>& tank) {
  return fmt::format("{}_FirstPayInCoins_{}", UserProfile().PublicId(), IdOf(tank));
}

}  // namespace

bool isPaying() { return UserProfile().FirstPackRechargeTime().IsSet(); }
bool isOldPaying() { return UserProfile().firstRecharge().has_value(); }
bool hasFirstActive() { return isOldPaying() && HasDaysToClaim(); }

bool NewFirstNeedBattlesUnlock() { return UserProfile().Stats().Battles >= Offer().needBattles; }
// The division drops a part of a day: 72 hours give 3, and 60 give 2.
int NewFirstDurationHours() { return Offer().durationHours / 24; }
int NewFirstClaimHours() { return Offer().claimHours / 24; }
std::vector<HandlerResponses::Email::LocalAnnex> NewFirstRewards() {
  std::vector<LocalAnnex> rewards = Offer().rewards;
  for (int day = 0; day < std::ssize(rewards); ++day) {
    // Once a day is claimed, the player may own its tank because of that very claim, so ownership
    // no longer tells whether coins were paid. The stored key answers for claimed days, and the
    // inventory for the others.
    Utils::PayForOwnedTanks(rewards[day], [&](const auto& tank) {
      return IsClaimed(day) ? Service<Settings>().HasKey(PaidInCoinsKey(tank))
                            : UserProfile().HasTank(tank);
    });
  }
  return rewards;
}
void RememberOwnedFirstRewards() {
  for (int day = 0; day < std::ssize(Offer().rewards); ++day) {
    for (const Def<TankData>& tank : Offer().rewards[day].tanks) {
      // Claimed days are skipped, because a tank that came from the claim would otherwise be noted
      // as one owned before.
      if (tank && !IsClaimed(day) && UserProfile().HasTank(tank))
        Service<Settings>().SetInt(PaidInCoinsKey(tank), 1);
    }
  }
}

bool IsInDurationHoursBuyFirstPay() {
  return IsOffered() && UserProfile().FirstPackRechargeTime() <= OfferEnd();
}
bool NewFirstPayIsInDurationHours() {
  return IsOffered() && !isPaying() && ServerTime() <= OfferEnd();
}
bool NewFirstPayIsInClaimHours() { return IsOffered() && isPaying(); }

// A player who has not paid sees the window until the offer ends. One who paid in time sees it
// until `kRewardDays` days are claimed.
bool CanShowFirstPayWindow() {
  return NewFirstNeedBattlesUnlock() && !isOldPaying() && FirstPayStart() && HasDaysToClaim() &&
         (isPaying() || NewFirstPayIsInDurationHours()) && IsInDurationHoursBuyFirstPay();
}

void RememberFirstPayWindow() {
  const std::string key = "FIRST_IAP_ALERT_KEY_" + Env().PublicGUID();
  // Only the presence of the key is tested, so the 0 has no meaning here.
  if (!Service<Settings>().HasKey(key)) Service<Settings>().SetInt(key, 0);
}

}  // namespace App
