// Queued requests reach the server one at a time. But each connect fetches some fifty lists, which
// take up to a minute on a slow line, and what the player does meanwhile must not wait behind them.
// So these fetches have a queue of their own, and only its first waits for the profile lock.
#pragma once

#include <memory>
#include <string_view>

#include "core/tasks/lock.h"
#include "metagame/session/request.h"

struct RequestQueue {
  static bool IsFetchOfConnect(std::string_view route);
  // For a free request that leads into a battle: the tanks and cards that the player has just
  // chosen reach the server before it.
  static Turn AfterChanges();

  Framework::Lock fetches;
  // Each of the other requests holds it while it waits for the profile lock.
  std::shared_ptr<const bool> waiting = std::make_shared<const bool>();
};
