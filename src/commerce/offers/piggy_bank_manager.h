#pragma once

#include "app/managers.h"

// The savings that battles and upgrades add to.
class PiggyBankManager final : public Component {
 public:
  void Init();
};

namespace App {

inline ::PiggyBankManager& PiggyBankManager() { return Get<::PiggyBankManager>(); }

}  // namespace App
