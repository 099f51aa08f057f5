// The one object behind the `App` namespace; only the application's own sources see it. It is made
// from assets/App.json at its first use, outlasts all scenes, and carries the managers.
#pragma once

#include "app/scenes.h"
#include "core/app/app_base.h"
#include "core/audio/audio_clip_info.h"
#include "profile/fwd.h"

class AppOverlays;
class ConnectLoop;
class MetagameHandlerClient;

class AppRoot final : public Framework::AppBase<AppRoot> {
 public:
  static constexpr std::string_view kInstanceName = "App";

  struct SceneIds {
    AssetSystem::SceneAssetId main, menus, connection, arSnapshot;
    FIELDS(main, menus, connection, arSnapshot)
  };
  struct MusicCues {
    Framework::AudioClipInfo menus, battleIntro, battleOutro;
    FIELDS(menus, battleIntro, battleOutro)
  };
  // The plays of the offline battles, by their names in the catalogue.
  struct OfflinePlays {
    std::string onboarding, full, brief;
    // What the A/B test of the onboarding may put in its place, by the names of the lessons.
    OrderedMap<std::string, std::string> otherLessons;
    FIELDS(onboarding, full, brief, otherLessons)
  };

  // Raises an error once the application is gone.
  static AppRoot& Get() { return *Ref(Instance()); }

  using SceneChanger::InitialFadeFromBlack;
  using SceneChanger::LoadSceneAsync;

  MetagameHandlerClient& Client() const;
  AppOverlays& Overlays() const;
  ConnectLoop& Connection() const;

  float SessionLength() const { return static_cast<float>(Time::Real() - _sessionStartTime); }
  bool IsFirstSession() const { return _isFirstSession; }
  // Takes the place of the placeholder, or of the last one.
  void SetProfile(std::shared_ptr<User::LocalProfile> profile);

  App::AppState state = App::AppState::None;
  SceneIds scenes;
  MusicCues music;
  OfflinePlays offlinePlays;

 private:
  void OnCreated() override;
  void OnStart() override { Start(StartUp()); }
  void OnFrame() override;
  void OnPause(bool paused) override;
  void OnFocus(bool focused) override;
  bool IsWaiting() const override { return App::isWaiting(); }
  void OnSceneLoadEnded() override;

  void AddOverlays();
  void StartSession();
  Routine Resume();

  // start_up.cpp
  Routine StartUp();
  Routine StartOfflineTutorial();

  Ref<MetagameHandlerClient> _client;
  Ref<AppOverlays> _overlays;
  Ref<ConnectLoop> _connection;

  float _pausedMinutesThreshold = 30;  // A pause this long begins a new session.
  RealTime _pauseTime, _sessionStartTime;
  bool _isFirstSession = true, _hasProfile = false, _wasAway = false;
  FIELDS(scenes, music, offlinePlays, _pausedMinutesThreshold)
};

namespace App {

// The steps of making the application object that stand in other files.
void SetUpLanguage();
void RegisterScenes();
void OnServerPushReceived(const std::string& route, const Json& json);

}  // namespace App
