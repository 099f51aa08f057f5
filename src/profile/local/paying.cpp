/*
 * Keeps the paying state of the player and the dates of first payments. The plain setters just
 * store, while the two that guard the first order and the first payment also raise an event when a
 * date is accepted. Becoming a payer is one sequence: the flag is set, energy is filled, and the
 * bonus is reported and handed to the host for display.
 */
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/commerce/store.h"
#include "profile/local/state.h"

namespace User {

bool LocalProfile::Paying() const { return _state->paying; }
void LocalProfile::SetPaying(bool paying) { _state->paying = paying; }

void LocalProfile::BecamePayingUser() {
  SetPaying(true);
  Analytics::FirstTiemBecomePayingUser();
  SetEnergy(MaxEnergy());
  const int hard = Data().FirstIapBonusHC(), soft = Data().FirstIapBonusSC();
  // The soft and hard balances are not changed in this method: the amounts go to analytics and to
  // the host's bonus window.
  ReportHardAndSoft(hard, soft, "FirstTiemBecomePayingUser");

  using enum ObtainedItem::Kind;
  std::vector<ObtainedItem> bonus{{SoftCurrency, soft}, {HardCurrency, hard}};
  if (const auto& pattern = Data().FirstIapBonusPattern()) bonus.push_back({Custom, 1, pattern});
  ProfileHost::Current().ShowWhenFirstIapBonusCollected(std::move(bonus));
}

DateTime LocalProfile::FirstOrderTime() const { return _state->firstOrder; }

void LocalProfile::SetFirstOrderTime(DateTime time) {
  // The first date wins: once one is set, later calls change nothing and raise nothing.
  if (!FirstOrderTime().IsSet() && Changes(_state->firstOrder, time)) FirstOrderTimeChanged.Raise();
}

DateTime LocalProfile::FirstPayTime() const { return _state->firstPay; }

void LocalProfile::SetFirstPayTime(DateTime time) {
  if (!FirstPayTime().IsSet() && Changes(_state->firstPay, time)) FirstPayTimeChanged.Raise();
}

DateTime LocalProfile::FirstPackRechargeTime() const { return _state->firstPackRechargeTime; }

void LocalProfile::SetFirstPackRechargeTime(DateTime time) {
  // Also keeps the first date, but raises no event.
  if (!FirstPackRechargeTime().IsSet()) _state->firstPackRechargeTime = time;
}

bool LocalProfile::IsNewRecharge() const { return _state->isNewRecharge; }
void LocalProfile::SetIsNewRecharge(bool isNew) { _state->isNewRecharge = isNew; }
std::vector<int>& LocalProfile::ClaimDays() const { return _state->claimDays; }
std::optional<HandlerResponses::UserFirstRecharge>& LocalProfile::firstRecharge() const {
  return _state->firstRecharge;
}
std::optional<HandlerResponses::UserFirstPackRecharge>& LocalProfile::firstPackRecharge() const {
  return _state->firstPackRecharge;
}
TextMap<HandlerResponses::UserAccRechargeData>& LocalProfile::AccRecharge() const {
  return _state->accRecharge;
}

}  // namespace User
