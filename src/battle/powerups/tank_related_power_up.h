#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/component.h"

class TankController;

// The timer of a boost that was picked up on the map. A tank has one for each kind.
class TankRelatedPowerUp final : public Component {
 public:
  void Init(Def<::PowerUpData> data);
  const Def<::PowerUpData>& PowerUpData() const { return _powerUpData; }
  bool IsActive() const { return _active; }

  // If the boost is running already, its full time starts again.
  void Activate();
  void Deactivate();
  void Pause() { _active = false; }
  void Resume() { _active = _timer > 0; }

  Event<const ::PowerUpData&> OnActivated, OnDeactivated;

 private:
  void OnPhysics() override;

  Ref<TankController> _tankController;
  Def<::PowerUpData> _powerUpData;
  bool _active = false;
  float _timer = 0;
};
