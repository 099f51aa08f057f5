#pragma once

#include "app/managers.h"

namespace PiggyBank {
enum class PiggyEvent { Upgrade, Battle, NewBank, Bought, Expired, Sync, Filled };
}

// The savings that battles and upgrades add to.
class PiggyBankManager final : public Component {
 public:
  void Init();
  // What the server must agree to before the bank is bought; empty without a bank.
  Json GetAckRequestData() const;
  // Whether the results of a battle show its deposit, in place of a toast.
  bool NotifyBattleRewardAtBattleEnd() const;
};

namespace App {

inline ::PiggyBankManager& PiggyBankManager() { return Get<::PiggyBankManager>(); }

}  // namespace App
