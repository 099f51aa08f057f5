/*
 * Answers who is signed in and passes requests on to the connection. The player's id is kept as
 * text in the active environment, while the client, the panels and the session times belong to
 * AppRoot. A change of player stores the new id first and then resyncs, since the sign-in reads
 * the id from there.
 */
#include "app/session.h"

#include "app/offline.h"
#include "app/overlays/app_overlays.h"
#include "app/per_world.h"
#include "app/root/app_root.h"
#include "app/root/connect_loop.h"
#include "core/device/player_profile.h"
#include "garage/inventory/inventory_notification.h"
#include "metagame/game_data/game_data_settings.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "social/mail/mail.h"

namespace App {

bool IsValid() { return AppRoot::IsValid(); }
Component& GetInstance() { return AppRoot::Get(); }

// Without a current profile, the application object is fetched only for the effect of creating it,
// which has to put a profile in place before the dereference below.
User::LocalProfile& UserProfile() {
  if (!User::LocalProfile::Current()) AppRoot::Get();
  return *User::LocalProfile::Current();
}

// Text that can't be parsed gives the empty id, just like no text at all, so a sign-in then treats
// the device as new.
UniqueId UserGUID() { return UniqueId::TryParse(Env().GUID()).value_or(UniqueId::Empty); }
std::string ShownId() { return ZRV::PlayerProfile::PlayerId(); }

// Local traces are dropped only when one known player gives way to another id, the empty one
// included. A first id on a new device, or the same id again, keeps them. The comparison must come
// before the new id is stored.
void ChangeCurrentPlayer(UniqueId id) {
  if (id != UserGUID() && !UserGUID().IsEmpty()) {
    ForgetOfflinePlay();
    ForgetEmails();
    InventoryNotification().RemoveAll();
    UserProfile().SetLastPlay(nullptr);
  }
  id.IsEmpty() ? Env().ClearGUID() : Env().SetGUID(id.ToString());
  ResyncServer();
}

const AppEnvironment& Env() { return Service<Environments>().Active(); }
MetagameHandlerClient& GetMetagameHandlerClient() { return AppRoot::Get().Client(); }
bool IsMetagameConnected() { return GetMetagameHandlerClient().IsConnected(); }
const ::ChatHostInfo& ChatHostInfo() { return GetMetagameHandlerClient().ChatHostInfo(); }
const std::string& MetagameHash() { return GameDataSettings::Data().metagameHash; }

// After a kick, the player may be on another device, and a new sign-in here would end that session.
void ResyncServer() {
  // IsValid() has to be asked first, because UserKicked() would create the application object.
  if (IsValid() && !UserKicked()) AppRoot::Get().Connection().Resync();
}

// The visible panel is itself the record of the kick, so hiding it allows ResyncServer() again.
bool UserKicked() { return AppRoot::Get().Overlays().Shows(AppOverlays::Panel::Kicked); }
float SessionLength() { return AppRoot::Get().SessionLength(); }
bool IsFirstSession() { return AppRoot::Get().IsFirstSession(); }

Event<>& ServerRegionUpdated() { return PerWorld<ServerRegionUpdated>(); }
Event<>& ServerSyncDone() { return PerWorld<ServerSyncDone>(); }
Event<>& SessionStarted() { return PerWorld<SessionStarted>(); }
bool& IsLogin() { return PerWorld<IsLogin>(); }
bool& IsLoginForIntegralWarMission() { return PerWorld<IsLoginForIntegralWarMission>(); }
bool& IsLoginToChampionship() { return PerWorld<IsLoginToChampionship>(); }
bool& IsLoginToBountyWar() { return PerWorld<IsLoginToBountyWar>(); }
bool& IsLoginToIntegralWar() { return PerWorld<IsLoginToIntegralWar>(); }
bool& IsLoginToSocialStoreTip() { return PerWorld<IsLoginToSocialStoreTip>(); }
bool& IsLoginToNewPlayerPack() { return PerWorld<IsLoginToNewPlayerPack>(); }
bool& IsLoginToAnnouncementPopup() { return PerWorld<IsLoginToAnnouncementPopup>(); }

}  // namespace App
