/*
 * Switches single parts of the HUD and of the controls, called from a lesson's code or by name
 * from a scene's data. On start it waits for the map's scenes, looks up the HUD, the stick and the
 * input controller once, runs the subclass's `SetUp` and then reports that it is ready. The
 * switches use these parts, or look up their own at the call, and skip what is missing.
 */
#include "tutorial/onboarding/onboarding_switches.h"

#include "app/scenes.h"
#include "battle/cameras/game_camera.h"
#include "battle/input/touch_drag.h"
#include "battle/scene/map_loader.h"
#include "engine/canvas/canvas.h"
#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"
#include "match/minimap/minimap_controller.h"

// Operations with an argument go through `Read`, so the text "false" for `JoystickState` ends up
// as `JoystickState(false)`. The others take none and are registered directly.
REGISTER_COMPONENT(OnboardingSwitches)
    .Operation("JoystickState", &OnboardingSwitches::Read<&OnboardingSwitches::JoystickState>)
    .Operation("TurrentState", &OnboardingSwitches::Read<&OnboardingSwitches::TurrentState>)
    .Operation("ShotButtonState", &OnboardingSwitches::Read<&OnboardingSwitches::ShotButtonState>)
    .Operation("SightAimState", &OnboardingSwitches::Read<&OnboardingSwitches::SightAimState>)
    .Operation("ScopeState", &OnboardingSwitches::Read<&OnboardingSwitches::ScopeState>)
    .Operation("KillFeedState", &OnboardingSwitches::Read<&OnboardingSwitches::KillFeedState>)
    .Operation("AccoladeState", &OnboardingSwitches::Read<&OnboardingSwitches::AccoladeState>)
    .Operation("MinimapState", &OnboardingSwitches::Read<&OnboardingSwitches::MinimapState>)
    .Operation("DisableOrbitCamera", &OnboardingSwitches::DisableOrbitCamera)
    .Operation("HideHud", &OnboardingSwitches::HideHud)
    .Operation("ShowHud", &OnboardingSwitches::ShowHud)
    .Operation("ExitDelay", &OnboardingSwitches::ExitDelay)
    .Operation("Exit", &OnboardingSwitches::Exit);

void HiddenCanvases::Hide(const SceneObject& root) {
  for (Canvas* canvas : root.GetComponentsInChildren<Canvas>(Search::IncludeInactive)) {
    // A canvas that is already off is not noted, so `Show` will not turn it on, and a second
    // `Hide` adds nothing twice.
    if (!canvas->Enabled()) continue;
    canvas->SetEnabled(false);
    _canvases.emplace_back(canvas);
  }
}

void HiddenCanvases::Show() {
  // The exchange empties the list first, so a second `Show` does nothing. Canvases that are gone
  // by now are skipped.
  for (const Ref<Canvas>& canvas : std::exchange(_canvases, {})) {
    if (canvas) canvas->SetEnabled(true);
  }
}

void OnboardingSwitches::OnStart() {
  auto* map = World::Current().FindFirst<MapLoader>();
  if (map && !map->IsScenesLoaded())
    map->EventFinishedLoadingScenes.Bind(this, &OnboardingSwitches::FindParts);
  else
    FindParts();
}

void OnboardingSwitches::FindParts() {
  const World& world = World::Current();
  _gameHud = GameHud::Find();
  // Finds the stick even while it is hidden, so that it can be switched on later.
  _joystick = world.FindFirst<VirtualJoystick>(Search::IncludeInactive);
  _inputController = world.FindFirst<InputController>();
  // Comes after the lookups, so that a subclass can use the parts, and before the flag that lets
  // waiting routines go on.
  SetUp();
  _ready = true;
}

// The handler and the wait share the flag, so neither depends on how long the other lives. Only a
// raise after this call is noticed.
WaitUntil OnboardingSwitches::Raised(Event<>& event) {
  auto raised = std::make_shared<bool>(false);
  event.BindOnce(this, [raised] { *raised = true; });
  return WaitUntil([raised] { return *raised; });
}

// The keys' labels stand around the stick, and go with it.
void OnboardingSwitches::JoystickState(bool state) {
  if (!_joystick) return;
  _joystick->SetEnabled(state);
  SceneObject* group = _joystick->Object().Parent();
  (group ? *group : _joystick->Object()).SetActive(state);
}

void OnboardingSwitches::TurrentState(bool state) {
  if (auto* drag = World::Current().FindFirst<TouchDrag>()) drag->SetEnabled(state);
}

void OnboardingSwitches::ShotButtonState(bool state) {
  // The input controller asks whether shots are disabled, hence the negation.
  if (_inputController) _inputController->SetShotDisabled(!state);
  if (_gameHud) state ? _gameHud->ShowShotButton() : _gameHud->HideShotButton();
}

void OnboardingSwitches::SightAimState(bool state) {
  if (_gameHud) state ? _gameHud->ShowSightAim() : _gameHud->HideSightAim();
}

void OnboardingSwitches::ScopeState(bool state) {
  if (_gameHud) state ? _gameHud->ShowScopeButton() : _gameHud->HideScopeButton();
}

void OnboardingSwitches::KillFeedState(bool state) {
  if (_gameHud) state ? _gameHud->ShowKillFeed() : _gameHud->HideKillFeed();
}

void OnboardingSwitches::AccoladeState(bool state) {
  if (_gameHud) state ? _gameHud->EnableAccolade() : _gameHud->DisableAccolade();
}

void OnboardingSwitches::MinimapState(bool state) {
  // A minimap that was switched off here is inactive, and could not be found again without
  // `IncludeInactive`.
  if (auto* map = World::Current().FindFirst<MinimapController>(Search::IncludeInactive))
    map->SetActive(state);
}

void OnboardingSwitches::DisableOrbitCamera() {
  Camera* camera = Camera::Main();
  if (auto* orbit = camera ? camera->GetComponent<GameCamera>() : nullptr) orbit->DisableOrbit();
}

void OnboardingSwitches::HideHud() {
  if (_gameHud) _hidden.Hide(_gameHud->Object());
}

void OnboardingSwitches::ShowHud() { _hidden.Show(); }

void OnboardingSwitches::ExitDelay() {
  constexpr float kSeconds = 3;
  Invoke("Exit", kSeconds, [this] { Exit(); });
}

void OnboardingSwitches::Exit() { App::GoToMenus(App::MenusScreen::Garage, false); }
