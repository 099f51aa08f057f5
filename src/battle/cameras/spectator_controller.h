#pragma once

#include "battle/fwd.h"
#include "engine/world/component.h"

class GameCamera;

// Has the battle's camera follow other players' tanks, for somebody who only watches or is out.
class SpectatorController final : public Component {
 public:
  // Starts with the first living tank, or waits for one if there is none.
  void InitSpectator();
  void StopSpectating() { _spectating = false; }
  void MoveToNext() { Move(1); }
  void MoveToPrev() { Move(-1); }

  const Ref<TankController>& CurrentSpectator() const { return _currentSpectator; }

  Event<TankController&> EventSpectatorSelected;

 private:
  void OnFrame() override;
  void Move(int step);
  // Selects the next living tank after `from`, which itself comes last.
  bool Select(int from, int step);
  void FollowFirst();

  Ref<GameCamera> _camera;
  Ref<TankController> _currentSpectator;
  std::optional<int> _selected;  // Index among the spawned tanks.
  bool _spectating = false;
  float _switchCameraAfterObserverKilled = 0;
};
