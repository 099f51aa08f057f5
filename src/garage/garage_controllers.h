#pragma once

#include "core/app/singleton.h"

namespace engine {
class Camera;
}

// The garage's registry. Its controllers are components of this object, or of the main camera's.
class GarageControllers final : public Framework::Singleton<GarageControllers> {
 public:
  explicit GarageControllers(Camera& mainCamera);

  Camera& MainCamera() const;

  // The troop's slot whose tank is being chosen.
  int SelectIndex = 0;

 private:
  Ref<Camera> _mainCamera;
};
