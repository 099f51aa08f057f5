// Queued requests reach the server one at a time. But each connect fetches some fifty lists, and
// what the player does meanwhile must not wait behind them. So these fetches have four lanes of
// their own, and one from each lane may be under way. In a lane, only the first in `laterFetches`
// waits in `fetches`, and only the first there waits for the profile lock, which the four then hold
// together. What a battle needs, such as who commands the tanks, is no such fetch.
#pragma once

#include <array>
#include <memory>
#include <string_view>

#include "core/tasks/lock.h"
#include "metagame/session/request.h"

struct RequestQueue {
  // A claim is not such a fetch, though the calendars use the same routes for both.
  static bool IsFetchOfConnect(std::string_view route, const Json& body);
  // Whether the player's first steps at home depend on this fetch. Before the sales are known, for
  // instance, he would pay a price that the server refuses.
  static bool IsNeededSoon(std::string_view route);
  // For a free request that leads into a battle: the tanks and cards that the player has just
  // chosen reach the server before it.
  static Turn AfterChanges();

  struct Lane {
    Framework::Lock fetches, laterFetches;
  };
  // They take turns, for each of the two kinds.
  Lane& NextLane(bool isNeededSoon) { return _lanes[_drawn[isNeededSoon]++ % _lanes.size()]; }

  // Whether the last fetch that was called is still waiting. Its answer will include everything
  // that happens until it is sent, so other callers who want the same list can share it.
  std::shared_ptr<const bool> newestWaits;
  // Each of the other requests holds it while it waits for the profile lock.
  std::shared_ptr<const bool> waiting = std::make_shared<const bool>();

 private:
  std::array<Lane, 4> _lanes;
  std::array<unsigned, 2> _drawn{};
};
