#pragma once

#include "core/assets/bundles_load_task.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/component.h"

class GarageCamera;

// Has the player's equipped tank stand on its object, in its pattern and decal, and tells the
// camera how near it may come.
class TankStand final : public Component {
 public:
  // Without a camera, for a scene that only looks at the tank.
  TankStand() = default;
  explicit TankStand(GarageCamera& camera);

  // Null while there is no tank, or its model is loading.
  SceneObject* Model() const { return _model.Get(); }

 private:
  void OnCreated() override;
  void ShowEquippedTank();
  Routine Load(Def<TankData> tank);
  void Dress();

  Ref<GarageCamera> _camera;
  Def<TankData> _tank;
  AssetSystem::BundlesLoadTaskPtr _claim;
  Ref<SceneObject> _model;
};
