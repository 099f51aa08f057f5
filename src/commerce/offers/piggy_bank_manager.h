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
};

namespace App {

inline ::PiggyBankManager& PiggyBankManager() { return Get<::PiggyBankManager>(); }

}  // namespace App
