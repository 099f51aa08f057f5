#pragma once

#include "data/fwd.h"
#include "engine/world/component.h"

class StageModel;

// Shows the player's equipped tank at this object, in scenes where the tank can't be changed. In
// the garage, `GarageTankSelectControllerList` shows the tanks.
class TankStand final : public Component {
 public:
  // Null while there is no tank, or its model is loading.
  SceneObject* Model() const;

 private:
  void OnCreated() override;
  void ShowEquippedTank();
  void Dress();

  Def<TankData> _tank;
  Ref<StageModel> _model;
};
