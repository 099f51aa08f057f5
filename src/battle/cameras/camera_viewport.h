#pragma once

#include "core/fwd.h"
#include "engine/graphics/camera.h"

// Narrows a camera's picture to the left part of the screen.
class CameraViewport final : public Component {
 public:
  void SetWidth() { _camera->viewport = {0, 0, _widthOverride, 1}; }
  void LevelEnded() { SetWidth(); }
  void Reset() { _camera->viewport = {0, 0, 1, 1}; }

 private:
  void OnStart() override;
  Routine NarrowAfterFrame();

  float _widthOverride = 1;
  bool _startOverride = false;
  Ref<Camera> _camera;
  FIELDS(_widthOverride, _startOverride, _camera)
};
