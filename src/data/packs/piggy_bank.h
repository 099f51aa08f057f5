#pragma once

#include <optional>

#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

class PiggyBankData;

namespace PiggyBank {

enum class PiggyEvent { Upgrade, Battle, NewBank, Bought, Expired, Sync, Filled };

// One bank. Once it is full it takes no more deposits, and expires some hours later. The local
// server keeps its banks by the same rules.
class PiggyBank {
 public:
  PiggyBank(int load, int maxCapacity, int expirationHours,
            std::optional<DateTime> expiringDate = {});
  // The player's present bank. After the last one there is only a bank of no capacity.
  PiggyBank(const HandlerResponses::PiggyBank& record, const PiggyBankData& rules);

  int Load() const { return _load; }
  bool FullLoad() const { return _load >= _maxCapacity; }
  std::optional<DateTime> ExpiringDate() const { return _expiringDate; }
  bool Expiring() const { return _expiringDate.has_value(); }

  // Both return what is in the bank afterwards, and whether it has expired.
  int Deposit(int amount, DateTime now);
  bool Expire(DateTime now);
  // None while the bank is not full, and never negative.
  std::optional<TimeSpan> TimeLeftToExpire(DateTime now) const;

 private:
  int _load, _maxCapacity, _expirationHours;
  std::optional<DateTime> _expiringDate;
  bool _expired = false;
};

}  // namespace PiggyBank
