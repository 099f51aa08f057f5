#pragma once

#include "battle/tank/tank_visual.h"
#include "engine/world/component.h"

class TankController;

// A component beside a drawn visual that wants the events of the tank which it shows.
class ITankListener {
 public:
  virtual ~ITankListener() = default;
  virtual void ListenTo(TankController& tank) = 0;
};

// What all drawn visuals share: they stand apart from the simulated tank, and glide after it.
class TankClientVisual : public Component, public ITankVisual {
 public:
  void Init(ILogicSync& sync) override;
  void InstantSync() override { Approach(1); }
  SceneObject* Turret() const override { return _turret.Get(); }
  SceneObject* Body() const override { return &Object(); }
  SceneObject* FlagPosition() const override { return _flagPosition.Get(); }
  bool Visible() const override { return ActiveInHierarchy(); }
  void Destroy() override { Object().Destroy(); }

 protected:
  // Called in each frame, after the model has followed the tank.
  virtual void Animate(const ILogicSync& sync) = 0;

 private:
  void OnFrame() override;
  void Approach(float share);

  Ref<SceneObject> _turret, _flagPosition;
  Ref<ILogicSync> _syncTarget;
  FIELDS(_turret, _flagPosition)
};
