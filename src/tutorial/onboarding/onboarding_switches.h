// What all battles of the onboarding share: switches that take a part of the HUD or of the controls
// away from the player, or give it back.
#pragma once

#include "battle/input/input_controller.h"
#include "battle/input/virtual_joystick.h"
#include "engine/json/json.h"
#include "engine/world/hook.h"
#include "match/hud/game_hud.h"

// Canvases that were switched off together. Only those that were on come back.
class HiddenCanvases {
 public:
  void Hide(const SceneObject& root);
  void Show();

 private:
  std::vector<Ref<Canvas>> _canvases;
};

class OnboardingSwitches : public Component {
 public:
  // An operation for a scene's data, which gives `true`, `false` or a number of seconds as a text.
  template <auto Method>
  void Read(std::string argument) {
    Call(Method, Json::Parse(argument).value());
  }

  void JoystickState(bool state);
  // Aiming by dragging, and the words that tell of it.
  void TurrentState(bool state);
  void ShotButtonState(bool state);
  void SightAimState(bool state);
  void ScopeState(bool state);
  void KillFeedState(bool state);
  void AccoladeState(bool state);
  void MinimapState(bool state);
  void DisableOrbitCamera();
  void HideHud();
  void ShowHud();

  // Both lead from the battle to the garage, but the first waits for a moment.
  void ExitDelay();
  void Exit();

  // True once the map is loaded and `SetUp` has run.
  bool IsReady() const { return _ready; }
  // Waits until the event is raised.
  WaitUntil Raised(Event<>& event);

 protected:
  // Runs once the map's scenes are loaded.
  virtual void SetUp() = 0;
  void OnStart() override;

  // Any of these may be missing, and is then ignored.
  Ref<InputController> _inputController;
  Ref<VirtualJoystick> _joystick;
  Ref<GameHud> _gameHud;

 private:
  template <class T>
  void Call(void (T::*method)(bool), const Json& argument) {
    (static_cast<T&>(*this).*method)(argument.AsBool());
  }
  template <class T>
  void Call(void (T::*method)(float), const Json& argument) {
    (static_cast<T&>(*this).*method)(static_cast<float>(argument.AsDouble()));
  }
  void FindParts();

  HiddenCanvases _hidden;
  bool _ready = false;
};
