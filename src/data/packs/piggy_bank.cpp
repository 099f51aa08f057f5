/*
 * Carries one bank through its life: deposits raise the load to the capacity, the deposit that
 * fills it starts the expiry clock, and `Expire` empties it once that moment has passed. The
 * caller supplies the current time, and an overdue bank keeps its load until `Expire` is called.
 */
#include "data/packs/piggy_bank.h"

#include "data/packs/piggy_bank_data.h"
#include "metagame/records/store/orders.h"

namespace PiggyBank {

PiggyBank::PiggyBank(int load, int maxCapacity, int expirationHours,
                     std::optional<DateTime> expiringDate)
    : _load(load),
      _maxCapacity(maxCapacity),
      _expirationHours(expirationHours),
      _expiringDate(expiringDate) {}

PiggyBank::PiggyBank(const HandlerResponses::PiggyBank& record, const PiggyBankData& rules)
    : PiggyBank(record.bankLoad, rules.MaxCapacity(record.expiredBanksCount),
                rules.ExpirationHours(), record.expiringDate) {}

int PiggyBank::Deposit(int amount, DateTime now) {
  if (_expired) return 0;
  // A bank of no capacity counts as full at once, so a deposit never gives it an expiring date.
  if (FullLoad()) return _load;
  // Added in 64 bits so that a large deposit can't overflow before the cap: 90 plus 20 with a
  // capacity of 100 leaves 100.
  _load = static_cast<int>(std::min(int64_t{_load} + amount, int64_t{_maxCapacity}));
  if (FullLoad()) _expiringDate = now + TimeSpan::FromHours(_expirationHours);
  return _load;
}

bool PiggyBank::Expire(DateTime now) {
  if (_expired || !_expiringDate || now <= *_expiringDate) return _expired;
  _load = 0;
  return _expired = true;
}

std::optional<TimeSpan> PiggyBank::TimeLeftToExpire(DateTime now) const {
  if (!_expiringDate) return {};
  return std::max(*_expiringDate - now, TimeSpan::Zero());
}

}  // namespace PiggyBank
