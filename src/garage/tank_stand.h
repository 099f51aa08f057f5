#pragma once

#include "core/assets/bundles_load_task.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/component.h"

class GarageCamera;

// Has a tank of the player's troop stand on its object, in its pattern and decal. The stand of the
// equipped tank also tells the camera how near it may come.
class TankStand final : public Component {
 public:
  // Without a camera, for a scene that only looks at the tank.
  TankStand() = default;
  explicit TankStand(GarageCamera& camera);
  // The places 1 and 2 show the tanks that are not equipped, in the order of their slots.
  explicit TankStand(int place) : _place(place) {}

  // Has the hall show this tank alone, in place of the troop, until null is passed.
  static void Preview(std::shared_ptr<TankItem> tank);

  // Null while there is no tank, or its model is loading.
  SceneObject* Model() const { return _model.Get(); }

 private:
  void OnCreated() override;
  std::shared_ptr<TankItem> Tank() const;
  void ShowEquippedTank();
  Routine Load(Def<TankData> tank);
  void Dress();

  int _place = 0;
  Ref<GarageCamera> _camera;
  Def<TankData> _tank;
  AssetSystem::BundlesLoadTaskPtr _claim;
  Ref<SceneObject> _model;
};
