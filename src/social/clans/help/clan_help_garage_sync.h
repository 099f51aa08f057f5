#pragma once

#include "app/managers.h"

namespace PiggyBank {

// Loads the clan's help after each connect and whenever the player's clan has changed. A load that
// fails is tried five times, and again when the player comes back to the garage's home.
class ClanHelpGarageSync final : public Component {
 public:
  void Sync(bool force);
  void OnServerSync() { Sync(true); }
  void OnGarageHomeShown();

 private:
  void OnCreated() override;
  void OnDisabled() override { _syncRetries = 0; }
  Routine Load();

  bool _syncedPack = true;
  int _syncRetries = 0;
  RoutineHandle _loading;
};

}  // namespace PiggyBank
