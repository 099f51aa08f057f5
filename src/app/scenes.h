// Only the application changes scenes. The state names the coming scene from the start of the
// change.
#pragma once

#include <string_view>

#include "core/assets/asset_id.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/event.h"
#include "engine/world/routine.h"
#include "ui/screens/menus_screen.h"

namespace App {

enum class AppState { None, Main, Menus, Battle, FirstConnection, Scene, Snapshot };
using GameScreen::MenusScreen;

AppState State();
// Any name but those of the application's own scenes is a battle's.
AppState GetAppStateForSceneName(std::string_view name);
bool ChangingScene();

// These two are ignored while a change is running. The menus reconnect if the connection is down.
void GoToMenus(MenusScreen screen = MenusScreen::Garage, bool forceResync = false);
RoutineHandle GoToBattle(Def<PlayData> data);
void GoToConnectionRequired();
// These are carried out even during a change.
RoutineHandle GoToMenusInternal(bool fadeOut, MenusScreen screen, bool forceResync);
RoutineHandle LoadScene(bool fadeOut, AssetSystem::SceneAssetId scene);

Event<MenusScreen>& MenusLoaded();
Event<const Def<PlayData>&>& BattleSceneLoaded();
Event<const AssetSystem::SceneAssetId&>& SceneLoaded();

// While this is set, a change waits before it fades in.
void SetExtraLoading(bool hold);
// While it is set, every change shows the waiting indicator.
bool& isWaiting();
// Set on the way home from a battle, so that the first such return is reported.
bool& IsBackHome();
void RemoveScreenOverlay();
void Quit(bool fadeOut);

// Battles without a server.
void GoToOnboardingBattle();
void GoToOfflineBattle();
// Whether the player's own cards go into an offline battle.
bool& OfflineItemLimit();

// These open the level selection on one mode.
void GoToOfflineFreeMode();
void GoToOfflineFreeFoAllMode();
void GoToDeathMatchMode();
void GoToConquestMode();
void OpenModeSelectScrrenSelectBountyWar();

}  // namespace App
