#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// Flies its object along the children of `path`. Its moves and turns are per frame, not per second.
class CameraRollercoaster final : public Component {
  void OnCreated() override;
  void OnFrame() override;

  Link<SceneObject> path;
  float speed = 0.1f, minDistance = 0.1f, minTurnDistance = 0;
  std::vector<Vector3> pathing;  // Without the last child.
  size_t step = 0;
  FIELDS(path, speed, minDistance, minTurnDistance)
};

// Marks a point of such a path.
class CameraNode final : public Component {
  int turmAngle = 0;
  FIELDS(turmAngle)
};
