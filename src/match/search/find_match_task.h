#pragma once

#include <functional>
#include <memory>

#include "core/tasks/task.h"
#include "core/types/unique_id.h"
#include "engine/time/clock.h"
#include "metagame/session/room_info.h"

struct PlayingMode;

// One search for a battle room: the request, and what tells its kind from the others.
struct FindMatchTask {
  enum class Kind { Single, Party, Team, Tournament, Championship, BountyWar };
  using Request = std::shared_ptr<Framework::Task<AsyncRoomResponse>>;

  Kind kind = Kind::Single;
  // Sends the request. It returns null when the player's party or team is gone.
  std::function<Request()> attempt;
  std::shared_ptr<PlayingMode> playMode;  // Only for a single search or a tournament.
  UniqueId tournamentId;
  bool spectating = false;
  bool afterResync = false;  // The search was repeated after a mismatch.
  RealTime began;            // Only for a squad: the first search, if this one repeats it.
};

// For a member, whom the leader takes along. It brings him after the others if he has not reached
// the battle.
FindMatchTask FollowPartyTask();
// Each of these also reports the search to analytics.
FindMatchTask FindSingleMatchTask(std::shared_ptr<PlayingMode> data);
FindMatchTask FindPartyMatchTask();
FindMatchTask FindTeamMatchTask();
FindMatchTask FindTournamentMatchTask(UniqueId tournamentId);
FindMatchTask FindChampionshipMatchTask();
FindMatchTask FindBountyWarMatchTask(UniqueId championshipId);
