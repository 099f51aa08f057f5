/*
 * Keeps at most one load of the clan's help running and remembers in _syncedPack whether it
 * succeeded. A server sync or a change of clan discards the old result and starts over, while the
 * garage home just restarts a load that has given up. Load repeats the request until it succeeds
 * or the tries run out.
 */
#include "social/clans/help/clan_help_garage_sync.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "garage/home/garage_home.h"
#include "profile/local_profile.h"
#include "social/clans/clan_help_manager.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(PiggyBank::ClanHelpGarageSync);

namespace PiggyBank {

void ClanHelpGarageSync::OnCreated() {
  App::ServerSyncDone().Bind(this, &ClanHelpGarageSync::OnServerSync);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanChanged.Bind(this, &ClanHelpGarageSync::OnServerSync);
  });
  App::ScreenManager()->ShowScreenEvent.Bind(this, [this] {
    if (App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) OnGarageHomeShown();
  });
  // When the menus are loaded, the connect has already happened, so its event does not start the
  // first sync.
  Sync(true);
}

void ClanHelpGarageSync::Sync(bool force) {
  Log::Info("[ClanHelp] Sync: syncing");
  if (force) _syncedPack = false;
  // The old routine is stopped first, so that two loads do not share _syncRetries and _syncedPack.
  _loading.Stop();
  _syncRetries = 0;
  _loading = Start(Load());
}

void ClanHelpGarageSync::OnGarageHomeShown() {
  if (!_syncedPack && !_loading.IsRunning()) Sync(false);
}

Routine ClanHelpGarageSync::Load() {
  constexpr int kMostRetries = 5;
  while (!_syncedPack && _syncRetries < kMostRetries) {
    const auto load = co_await App::ClanHelpManager().ClanHelpServerSync();
    // After five failures the loop ends with _syncedPack still false, which lets OnGarageHomeShown
    // start again.
    ++_syncRetries;
    _syncedPack = load->ResultOr(false);
    if (!_syncedPack) co_await Seconds{1};
  }
  _syncRetries = 0;
}

}  // namespace PiggyBank
