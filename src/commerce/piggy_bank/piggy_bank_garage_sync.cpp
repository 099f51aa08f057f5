/*
 * Fetches the bank while the garage is up and shows the deposits that the manager reports. A
 * purchase or a finished server sync forces a new fetch, while a return to the home screen fetches
 * only if the last attempt did not succeed.
 */
#include "commerce/piggy_bank/piggy_bank_garage_sync.h"

#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "garage/home/garage_home.h"
#include "garage/toasts/game_events_controller.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(PiggyBankGarageSync);

void PiggyBankGarageSync::OnCreated() {
  PiggyBankManager& bank = App::PiggyBankManager();
  bank.BattleDepositMade.Bind(this, &PiggyBankGarageSync::ShowDeposit);
  bank.UpgradeDepositMade.Bind(this, &PiggyBankGarageSync::ShowDeposit);
  bank.BoughtBankEvent.Bind(this, [this] { Sync(true); });
  App::ServerSyncDone().Bind(this, [this] { Sync(true); });
  App::ScreenManager()->ShowScreenEvent.Bind(this, [this] {
    if (App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) OnGarageHomeShown();
  });
}

// Waits until `OnCreated` has bound the handlers. Replaying uses the pending marks up, so an
// earlier call would lose the deposit's animation.
void PiggyBankGarageSync::OnStart() { App::PiggyBankManager().ReplayPending(); }

void PiggyBankGarageSync::OnGarageHomeShown() {
  // A running fetch is left alone, because `Sync` would stop it and start counting its attempts
  // from zero.
  if (App::IsMetagameConnected() && !App::AwaitsServerSync() && !_fetching.IsRunning()) Sync(false);
}

void PiggyBankGarageSync::Sync(bool force) {
  if (force) _syncedBank = false;
  _fetching.Stop();
  _fetching = Start(Fetch());
}

Routine PiggyBankGarageSync::Fetch() {
  // Five attempts have four pauses of one second between them. If the bank is already in step the
  // loop is skipped, and the event below is still raised.
  for (int attempt = 0; !_syncedBank && attempt < kAttempts; ++attempt) {
    if (attempt > 0) co_await Seconds{1};
    const TaskPtr<bool> request = App::PiggyBankManager().PiggyBankServerSync();
    co_await request;
    _syncedBank = request->ResultOr(false);
  }
  SyncFinishedEvent.Raise(PiggyBank::PiggyEvent::Sync);
}

// The animation of the arriving gems is played when the player next sees the piggy bank and the
// home screen.
void PiggyBankGarageSync::ShowDeposit(PiggyBank::PiggyEvent type, int amount) {
  App::ShowPiggybankAnim() = App::ShowAddGoldAnim() = true;
  App::GameEventsController().PiggyDeposit(type, amount);
}
