#pragma once

#include "app/managers.h"
#include "data/packs/piggy_bank.h"

// Keeps the piggy bank in step with the server while the garage is up, and tells of its deposits.
class PiggyBankGarageSync final : public Component {
 public:
  static constexpr int kAttempts = 5;

  // Raised when the bank has been fetched, or after too many failed attempts.
  Event<PiggyBank::PiggyEvent> SyncFinishedEvent;

  void OnGarageHomeShown();
  // Fetches the bank. Without `force`, does nothing if the bank is up to date.
  void Sync(bool force);

 private:
  void OnCreated() override;
  void OnStart() override;
  void ShowDeposit(PiggyBank::PiggyEvent type, int amount);
  Routine Fetch();

  bool _syncedBank = false;
  RoutineHandle _fetching;
};
