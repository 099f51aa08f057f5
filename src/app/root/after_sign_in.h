// The steps of a connect that follow the building of the profile, in their order.
#pragma once

#include "core/fwd.h"
#include "engine/world/routine.h"
#include "profile/battle_stats.h"
#include "profile/fwd.h"

namespace App {

// What an offline battle has changed in the profile, and the server does not know of yet.
struct Balances {
  static Balances Of(const User::LocalProfile& profile);

  int hardCurrency, softCurrency;
  User::BattleStats stats;
};

// Hands the profile to the features. At the game's start it then leads on, and waits for the menus.
Routine EnterGame();
// Settles what happened offline, and tells everybody.
Routine FinishSync(Balances before);

}  // namespace App
