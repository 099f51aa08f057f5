#pragma once

#include "app/managers.h"

// Fetches the battle pack when the home screen is first shown and after every reconnect. A failed
// request is repeated a few times, and then again when the home screen is next shown.
class BattlePackGarageSync final : public Component {
 public:
  void OnGarageHomeShown();
  void Sync(bool force);

 private:
  void OnCreated() override;
  Routine Fetch();

  bool _syncedPack = false;
  RoutineHandle _fetching;
};
