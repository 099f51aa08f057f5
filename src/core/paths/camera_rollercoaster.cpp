/*
 * Collects the positions of the path's children once, then each frame moves the object towards the
 * current one and turns it along the path.
 */
#include "core/paths/camera_rollercoaster.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(CameraRollercoaster);
REGISTER_COMPONENT(CameraNode);

void CameraRollercoaster::OnCreated() {
  for (int i = 0; path && i + 1 < path->ChildCount(); ++i)
    pathing.push_back(path->Child(i).Position());
}

void CameraRollercoaster::OnFrame() {
  constexpr size_t kLookAhead = 3;
  if (step >= pathing.size()) return;
  // `minDistance` is both the longest move in a frame and the radius within which a point counts
  // as reached.
  const Vector3 position = MoveTowards(Object().Position(), pathing[step], minDistance);
  Object().SetPosition(position);
  if (step + kLookAhead < pathing.size()) {
    Object().SetRotation(Slerp(Object().Rotation(),
                               LookRotation(pathing[step + kLookAhead] - pathing[step]), speed));
  }
  if (glm::distance(position, pathing[step]) < minDistance && step + 1 < pathing.size()) ++step;
}
