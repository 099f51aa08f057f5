// The signed-in player and the connection to the server. `App` functions refer to the current
// world; the first call creates the application object in it.
#pragma once

#include <string>

#include "core/types/unique_id.h"
#include "engine/world/event.h"
#include "profile/fwd.h"

class AppEnvironment;
class MetagameHandlerClient;
struct ChatHostInfo;

namespace App {

// Whether the application object exists. This call does not create it.
bool IsValid();
// The application object: the owner of routines and tasks that outlast a scene.
Component& GetInstance();

// A placeholder with empty ids until the first connect. Every connect replaces it, so ask again
// after each wait.
User::LocalProfile& UserProfile();
// The private id that this device has stored, empty on a new one. Never show or log it.
UniqueId UserGUID();
// The id for screens and for support: the public one of the last sign-in on this device.
std::string ShownId();
// Stores another player's id and signs in as that player.
void ChangeCurrentPlayer(UniqueId id);

const AppEnvironment& Env();
MetagameHandlerClient& GetMetagameHandlerClient();
bool IsMetagameConnected();
const ::ChatHostInfo& ChatHostInfo();
// The hash of the game data that this build ships with.
const std::string& MetagameHash();

// Connects anew and rebuilds the profile. In a battle it only closes the connection, and while a
// connect is under way it does nothing.
void ResyncServer();
// After every successful connect. To listen to the profile, use `FollowProfile` instead.
Event<>& ServerSyncDone();
bool UserKicked();
Event<>& ServerRegionUpdated();

// A long pause begins a new session.
Event<>& SessionStarted();
float SessionLength();
bool IsFirstSession();

// These flags are set at start-up. Code that acts once per run clears its flag.
bool& IsLogin();
bool& IsLoginForIntegralWarMission();
// Like the above, but set again at every connect.
bool& IsLoginToChampionship();
bool& IsLoginToBountyWar();
bool& IsLoginToIntegralWar();
bool& IsLoginToSocialStoreTip();
bool& IsLoginToNewPlayerPack();
bool& IsLoginToAnnouncementPopup();

}  // namespace App
