/*
 * Picks a living tank from the session's list, points the camera at its turret, and moves on some
 * time after that tank is destroyed. InitSpectator has to find a camera first, since without one
 * OnFrame and Move do nothing. As long as no tank is selected, each frame tries again.
 */
#include "battle/cameras/spectator_controller.h"

#include "battle/cameras/game_camera.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(SpectatorController);

void SpectatorController::InitSpectator() {
  _camera = Object().GetWorld().FindFirst<GameCamera>();
  _spectating = static_cast<bool>(_camera);
  _selected.reset();
  if (_spectating) FollowFirst();
}

void SpectatorController::FollowFirst() {
  if (!Select(-1, 1)) return;
  _camera->SwitchTarget(&_currentSpectator->Turret());
  EventSpectatorSelected.Raise(*_currentSpectator);
}

void SpectatorController::Move(int step) {
  if (!_spectating || !_selected || !Select(*_selected, step)) return;
  _camera->SetTarget(&_currentSpectator->Turret());
  EventSpectatorSelected.Raise(*_currentSpectator);
}

bool SpectatorController::Select(int from, int step) {
  const auto& tanks = Session().SpawnedOnClient();
  const int count = std::ssize(tanks);
  for (int tried = 1; tried <= count; ++tried) {
    // Adding the count keeps the sum from going below zero: with 4 tanks, one step back from 0
    // gives 3. A start of -1 makes 0 the first to be tried.
    const int index = (from + step * tried + count) % count;
    if (!tanks[index] || !tanks[index]->IsAlive()) continue;
    _selected = index;
    _currentSpectator = tanks[index];
    _switchCameraAfterObserverKilled = 0;
    return true;
  }
  return false;
}

void SpectatorController::OnFrame() {
  constexpr float kSecondsOnWreck = 2;
  if (!_spectating || !_camera) return;
  if (!_selected) return FollowFirst();

  // A tank that has left counts as destroyed, or the camera would stay there for good.
  if (!_currentSpectator || !_currentSpectator->IsAlive()) {
    // Zero or less means that no wait is running. If nobody else is alive, the wait begins anew.
    if (_switchCameraAfterObserverKilled <= 0)
      _switchCameraAfterObserverKilled = kSecondsOnWreck;
    else if ((_switchCameraAfterObserverKilled -= Time::DeltaTime()) <= 0)
      MoveToNext();
  }
  if (const SceneObject* turret = _camera->GetTarget())
    _camera->SetRotation(turret->EulerAngles().y, _camera->YMinLimit());
}
