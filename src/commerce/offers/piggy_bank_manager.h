#pragma once

#include "app/managers.h"

namespace PiggyBank {
enum class PiggyEvent { Upgrade, Battle, NewBank, Bought, Expired, Sync, Filled };
}

// The savings that battles and upgrades add to.
class PiggyBankManager final : public Component {
 public:
  void Init();
  // Whether the results of a battle show its deposit, in place of a toast.
  bool NotifyBattleRewardAtBattleEnd() const;
  // Queues the popup in which the deposit's coins fall into the bank.
  void EnqueueGoldAnimation();
};

namespace App {

inline ::PiggyBankManager& PiggyBankManager() { return Get<::PiggyBankManager>(); }

}  // namespace App
