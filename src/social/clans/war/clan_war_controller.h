#pragma once

#include "app/managers.h"
#include "core/types/unique_id.h"
#include "engine/world/routine.h"

// Keeps what `clan_state.h` tells of the clan war up to date: after each connect, whenever the
// player has joined or left a clan, and on demand. When the server does not answer, all stays as it
// was. The times of the wars are in data/clans/clan_war_week.h.
class ClanWarController final : public Component {
 public:
  // Asks for the war, and then for the contributions of both clans.
  void UpdateClanWar();
  void CheckClanWarRewards();

 private:
  void OnCreated() override;
  void Refresh();
  void OnClanWarUpdated();
  void UpdateContributions();
  Routine GetClanWar();
  Routine UpdateClanContributions(UniqueId clanId);
  Routine CheckRewards();
  Routine WatchDates();

  RoutineHandle _war, _rewards;
  UniqueId _ended;             // The war whose end has been noticed.
  std::pair<int, int> _score;  // The score whose contributions have been loaded.
};

namespace App {

inline ::ClanWarController& ClanWarController() { return Get<::ClanWarController>(); }

}  // namespace App
