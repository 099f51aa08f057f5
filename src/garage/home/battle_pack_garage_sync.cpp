/*
 * Requests the battle pack until a request succeeds or the attempts run out. A finished server
 * sync forgets an earlier success and starts over; showing the home screen starts a fetch only
 * when the session is connected, no sync is awaited and none is running. Both paths restart the
 * same routine through Sync.
 */
#include "garage/home/battle_pack_garage_sync.h"

#include "app/services.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "garage/home/garage_home.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(BattlePackGarageSync);

void BattlePackGarageSync::OnCreated() {
  App::ServerSyncDone().Bind(this, [this] { Sync(true); });
  App::ScreenManager()->ShowScreenEvent.Bind(this, [this] {
    if (App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) OnGarageHomeShown();
  });
}

void BattlePackGarageSync::OnGarageHomeShown() {
  if (App::IsMetagameConnected() && !App::AwaitsServerSync() && !_fetching.IsRunning()) Sync(false);
}

void BattlePackGarageSync::Sync(bool force) {
  if (force) _syncedPack = false;
  _fetching.Stop();
  _fetching = Start(Fetch());
}

Routine BattlePackGarageSync::Fetch() {
  constexpr int kAttempts = 5;
  // The server has no pack for this player yet, so every attempt would fail.
  if (App::UserProfile().Stats().Battles < BattlePackManager::NeedBattles) co_return;
  // Five attempts have four pauses of one second between them. After an earlier success the loop
  // is skipped, so an unforced call sends nothing.
  for (int attempt = 0; !_syncedPack && attempt < kAttempts; ++attempt) {
    if (attempt > 0) co_await Seconds{1};
    const TaskPtr<bool> request = App::BattlePackManager().BattlePackServerSync();
    if (!request) co_return;
    co_await request;
    _syncedPack = request->ResultOr(false);
  }
}
