/*
 * Moves the player between the menus, battles and the other scenes. Scene loads pass through
 * Enter, which records the new state and then hands the load to AppRoot. The menus and LoadScene
 * wrap it in a routine on the application object, which lives on across the change and raises an
 * event once the scene is there; a battle raises its event from the loaded callback instead. The
 * snapshot loads no scene and leaves the state alone.
 */
#include "app/scenes.h"

#include "app/overlays.h"
#include "app/overlays/app_overlays.h"
#include "app/overlays/loading.h"
#include "app/per_world.h"
#include "app/root/app_root.h"
#include "app/root/connect_loop.h"
#include "app/services.h"
#include "app/session.h"
#include "app/snapshot_scene.h"
#include "app/sound/sound.h"
#include "app/sync/refresh.h"
#include "core/analytics/crash_report.h"
#include "core/assets/asset_manager.h"
#include "data/modes/play_data.h"
#include "match/battle_scene.h"
#include "ui/screen_manager.h"

namespace App {
namespace {

using AssetSystem::AssetManager;
using AssetSystem::SceneAssetId;

std::string NameOf(const SceneAssetId& scene) {
  return AssetManager::GetAssetName(scene).value_or("");
}

// Doesn't check whether a change is already running; callers that must not interrupt one ask
// ChangingScene() first.
RoutineHandle Enter(AppState state, const SceneAssetId& scene, Framework::SceneChange change) {
  CrashlyticsWrapper::SetKeyValue("Scene", NameOf(scene));
  // Set before the load begins, so whoever needs the old state must read it before calling Enter.
  AppRoot::Get().state = state;
  ChangeMusicVolume(1);  // A window may have lowered the volume, and be destroyed with its scene.
  return AppRoot::Get().LoadSceneAsync(scene, std::move(change));
}

// Enters the menus, announces them, and only then decides whether to reconnect.
Routine LoadMenus(bool fadeOut, MenusScreen screen, bool forceResync) {
  // The screen manager belongs to the menus, so it can be asked for only once their scene is
  // loaded. The screen is captured by value because the callback runs later.
  const auto chooseScreen = [screen] {
    if (GameScreen::ScreenManager* screens = ScreenManager()) screens->SetAwakeScreen(screen);
  };
  // This and the state below are taken before Enter, which overwrites the state. The old kick
  // value is needed afterwards to tell a new kick from one that was already showing.
  const bool wasKicked = UserKicked();
  // A new player comes from the garage's own hall.
  const bool isInHall = State() == AppState::FirstConnection;
  co_await Enter(AppState::Menus, AppRoot::Get().scenes.menus,
                 {.loaded = chooseScreen, .fadeOut = fadeOut, .showsLoading = !isInHall});
  MenusLoaded().RaiseGuarded("MenusLoaded", screen);
  // If the player was kicked during the change, the panel stays until he asks to reconnect.
  const bool kicked = UserKicked() && !wasKicked;
  // A kick during the change blocks the reconnect. If the panel was already up before, going to
  // the menus does reconnect when asked to or when the connection is down. This calls the
  // connection directly, as ResyncServer() refuses while the panel shows.
  if (!kicked && (forceResync || !IsMetagameConnected())) AppRoot::Get().Connection().Resync();
  AssetManager::SetAllowBackgroundDownloads(true);
  RefreshAfterEverySync();
}

// The scene is taken by value because it is used again after the wait, when the caller's own
// object may be gone.
Routine LoadAnyScene(bool fadeOut, SceneAssetId scene) {
  co_await Enter(GetAppStateForSceneName(NameOf(scene)), scene, {.fadeOut = fadeOut});
  SceneLoaded().Raise(scene);
}

// Nothing is shown there yet.
Routine LoadSnapshot() { co_await NextFrame{}; }

// A play without a scene of its own gets its BattleScene component here, before the event is
// raised, so that listeners find it in the world.
void OnBattleSceneLoaded(const Def<PlayData>& data) {
  if (data->PlayScene().IsEmpty())
    World::Current().Create("BattleScene").AddComponent<BattleScene>(data);
  AppRoot::Get().Overlays().loading->LoadedScene();
  BattleSceneLoaded().Raise(data);
}

}  // namespace

AppState State() { return AppRoot::Get().state; }
bool ChangingScene() { return AppRoot::Get().ChangingScene(); }

AppState GetAppStateForSceneName(std::string_view name) {
  const AppRoot::SceneIds& scenes = AppRoot::Get().scenes;
  if (name == NameOf(scenes.menus)) return AppState::Menus;
  if (name == NameOf(scenes.main)) return AppState::Main;
  if (name == NameOf(scenes.connection)) return AppState::Scene;
  return name == NameOf(scenes.arSnapshot) ? AppState::Snapshot : AppState::Battle;
}

void GoToMenus(MenusScreen screen, bool forceResync) {
  if (ChangingScene()) return;
  PlayMenusMusic();
  GoToMenusInternal(true, screen, forceResync);
}

RoutineHandle GoToMenusInternal(bool fadeOut, MenusScreen screen, bool forceResync) {
  return GetInstance().Start(LoadMenus(fadeOut, screen, forceResync));
}

// Returns an empty handle if a change is running, and then touches neither the connection, the
// downloads nor the music.
RoutineHandle GoToBattle(Def<PlayData> data) {
  if (ChangingScene()) return {};
  // The first connect of a new player leads into his first battle by itself.
  if (State() != AppState::Main) AppRoot::Get().Connection().GiveWayToBattle();
  AssetManager::SetAllowBackgroundDownloads(false);
  PlayBattleIntoMusic();
  // The loading screen and the scene change get the same delay, so that the two stay in step.
  constexpr float kFadeOutDelay = 2;
  AppRoot::Get().Overlays().loading->SetupLoading(data, kFadeOutDelay);
  // A play without a scene is entered under the name of BattleScene, and OnBattleSceneLoaded then
  // builds its content.
  const SceneAssetId scene = data->PlayScene().IsEmpty()
                                 ? SceneAssetId(std::string(BattleScene::kName))
                                 : data->PlayScene();
  return Enter(AppState::Battle, scene,
               {.loaded = [data] { OnBattleSceneLoaded(data); }, .fadeOutDelay = kFadeOutDelay});
}

// The music and the silent connect take effect even during a change; only the load of the scene is
// skipped then.
void GoToConnectionRequired() {
  PlayMenusMusic();
  SetConnectSilent(true);
  if (!ChangingScene())
    Enter(AppState::FirstConnection, AppRoot::Get().scenes.connection, {.showsLoading = false});
}

RoutineHandle LoadScene(bool fadeOut, SceneAssetId scene) {
  return GetInstance().Start(LoadAnyScene(fadeOut, std::move(scene)));
}

void GoToSnapshot() {
  if (!ChangingScene()) GoToSnapshotInternal();
}

RoutineHandle GoToSnapshotInternal() { return GetInstance().Start(LoadSnapshot()); }

void SetExtraLoading(bool hold) { AppRoot::SetExtraLoading(hold); }
void RemoveScreenOverlay() { AppRoot::ScreenOverlay()->FadeFromBlack(); }
void Quit(bool fadeOut) { AppRoot::Quit(fadeOut); }

// The accessor itself is the template argument, which gives each its own value. Flags of the same
// type, such as the three below, therefore stay apart.
Event<MenusScreen>& MenusLoaded() { return PerWorld<MenusLoaded>(); }
Event<const Def<PlayData>&>& BattleSceneLoaded() { return PerWorld<BattleSceneLoaded>(); }
Event<const SceneAssetId&>& SceneLoaded() { return PerWorld<SceneLoaded>(); }
bool& isWaiting() { return PerWorld<isWaiting>(); }
bool& IsBackHome() { return PerWorld<IsBackHome>(); }
bool& OfflineItemLimit() { return PerWorld<OfflineItemLimit>(); }

}  // namespace App
