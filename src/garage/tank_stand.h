#pragma once

#include "data/fwd.h"
#include "engine/world/component.h"

class StageModel;

// Has the player's equipped tank stand on its object, in a scene that only looks at it. The
// garage's tanks are those of the `GarageTankSelectControllerList`.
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
