/*
 * Brings the application object to life and reacts to the system's signals about it. On creation
 * it provides the hosts, puts in a placeholder profile, starts the platform modules, and only then
 * adds the client, the overlays and the connect loop, which holds references to the other two.
 * Afterwards pauses, long gaps between frames, store errors and pushes lead from here to the
 * session bookkeeping or to a new connect.
 */
#include "app/root/app_root.h"

#include "app/hosts/hosts.h"
#include "app/managers.h"
#include "app/offline.h"
#include "app/overlays/app_overlays.h"
#include "app/root/connect_loop.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sound/sound_switches.h"
#include "app/sync/clan_sync.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/store/store.h"
#include "core/analytics/events/session.h"
#include "core/analytics/events/tutorial.h"
#include "core/assets/asset_manager.h"
#include "core/device/app_date_time.h"
#include "core/timers/time_task_manager.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "metagame/game_data/local_config.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/ab_tests/assignments.h"
#include "platform/consent/gdpr_helper.h"
#include "platform/environment/app_environment.h"
#include "platform/network/proxy_observer.h"
#include "platform/remote_config/remote_config.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"
#include "telemetry/notifications/notifications.h"

namespace {

// In seconds, compared with the length of a single frame: a gap of 90 asks for a resync, one of 45
// does not.
constexpr float kLongestAbsenceWithoutResync = 60;

void StartPlatform(SceneObject& app) {
  ZRV::Core::BuildInfo::Create();
  ZRV::AppDateTime::Create();
  app.AddComponent<TimeTaskManager>();
  app.AddComponent<AssetSystem::AssetManager>();
  // The host is looked up whenever the provider is called, not once at the start.
  AssetSystem::AssetManager::RepositoryProvider() = [] {
    return App::Env().AssetsRepositoryLocalizedHost();
  };
  HttpProxy::ProxyObserver::Initialize();
  ZRV::Modules::GDPRHelper::Initialize();
  Analytics::Start();
  ZRV::Modules::RemoteConfig::Initialize(LocalConfig::Getter());
  ZRV::Modules::ABTest::Initialize();
  ZRV::Modules::Notifications::Initialize();
}

// Without a clan there is nothing to refresh, so the notice is ignored.
void RefreshClanStore() {
  if (App::UserProfile().HasClan()) App::UpdatePlayerClan();
}

void AddToTotalSessionTimes(float seconds) {
  constexpr std::string_view kKey = "TotalSessionTimes";
  Settings& settings = Service<Settings>();
  settings.SetFloat(kKey, settings.GetFloat(kKey) + seconds);
}

}  // namespace

REGISTER_COMPONENT(AppRoot);

// This and the two below hold only after OnCreated has filled the references.
MetagameHandlerClient& AppRoot::Client() const { return *_client; }
AppOverlays& AppRoot::Overlays() const { return *_overlays; }
ConnectLoop& AppRoot::Connection() const { return *_connection; }

void AppRoot::OnCreated() {
  AppBase::OnCreated();
  App::IsLogin() = App::IsLoginForIntegralWarMission() = true;
  App::ProvideBattleHost();
  App::ProvideDefinitionHost();
  App::ProvidePlayerSource();
  App::ProvideProfileHost();
  App::ProvideScreenHooks();
  // Code that asks for the current profile finds one before the first sign-in. It bypasses
  // SetProfile, so _hasProfile stays false and OnFrame leaves the placeholder alone.
  User::LocalProfile::SetCurrent(std::make_shared<User::LocalProfile>());
  StartPlatform(Object());
  App::SetUpLanguage();
  App::RestoreSoundSwitches();
  App::RegisterScenes();

  _client = &Object().AddComponent<MetagameHandlerClient>();
  AddOverlays();
  _connection = &Object().AddComponent<ConnectLoop>(*_client, *_overlays);
  _client->EventPushReceived.Bind(&App::OnServerPushReceived);
  App::AddManagers(App::Lifetime::Application);
  // A store error takes the same path as a lost connection, growing pauses included.
  App::Store().SyncError.Bind(_connection.Get(), &ConnectLoop::OnServerDisconnected);
  App::AdsManager().WatchedAd.Bind(&App::OnWatchedAds);

  StartSession();
  App::ClanNoticesUpdated().Bind(this, [] { RefreshClanStore(); });
}

void AppRoot::AddOverlays() {
  _overlays = &Object().AddChild("Overlays").AddComponent<AppOverlays>();
  _screenOverlay = _overlays->fade;
  _loadingIndicator = _overlays->loadingIndicator;
  _WaitingIndicator = _overlays->waitingIndicator;
}

// From here on OnFrame updates the profile each frame.
void AppRoot::SetProfile(std::shared_ptr<User::LocalProfile> profile) {
  User::LocalProfile::SetCurrent(std::move(profile));
  _hasProfile = true;
}

void AppRoot::StartSession() {
  // Set before the event is raised, so a listener that asks for SessionLength gets the new
  // session's and not the last one's.
  _sessionStartTime = Time::Real();
  App::SessionStarted().Raise();
  Analytics::StartSession();
}

void AppRoot::OnFrame() {
  if (_hasProfile) App::UserProfile().Update();
  // The flag waits until the menus are there and no scene is changing. A gap of 90 seconds in a
  // battle thus leads to one resync, on the first quiet frame in the menus. As the flag is set at
  // the end of the frame, the resync comes one frame later at the earliest.
  if (_wasAway && state == App::AppState::Menus && !ChangingScene()) {
    _wasAway = false;
    App::ResyncServer();
  }
  // While the game is minimised or the computer sleeps, there are no frames. Everything that is
  // measured in game time is late afterwards.
  _wasAway |= Time::UnscaledDeltaTime() > kLongestAbsenceWithoutResync;
}

void AppRoot::OnPause(bool paused) {
  if (!paused) return void(Start(Resume()));
  _pauseTime = Time::Real();
  AddToTotalSessionTimes(SessionLength());
}

Routine AppRoot::Resume() {
  App::SetAudioEnabled(App::AudioEnabled());
  App::SetMusicEnabled(App::MusicEnabled());
  App::RemoveScreenOverlay();
  co_await NextFrame{};  // Only a frame brings the pause onto the world's clock.
  const double pause = Time::Real() - _pauseTime;
  // With the default of 30 minutes the limit is 1800 seconds: a pause of exactly that length
  // begins a new session, one of 1799 continues the old one.
  if (pause >= _pausedMinutesThreshold * 60) {
    _isFirstSession = false;
    StartSession();
  } else {
    AddToTotalSessionTimes(static_cast<float>(_pauseTime.seconds) - SessionLength());
  }
  // Outside the menus nothing is started here. If a run is already under way, Reconnect turns this
  // one down.
  if (state == App::AppState::Menus && !_client->IsConnected()) Connection().Resync();
}

void AppRoot::OnFocus(bool focused) {
  if (focused) _overlays->RefreshConsent();
}

void AppRoot::OnSceneLoadEnded() {
  // Reports only the return from the player's first battle. Clearing the flag keeps later scene
  // loads from reporting it again.
  if (!App::IsBackHome() || App::UserProfile().Stats().Battles != 1) return;
  Analytics::FinishBackHomeEnd();
  App::IsBackHome() = false;
}
