/*
 * Copies, places, clears and measures scene objects, and draws a debugging cross. The functions
 * keep no state between calls and act directly on the objects they are given. Local position,
 * rotation and scale are set after the parent, because they are relative to it.
 */
#include "core/utils/scene_objects.h"

#include "engine/graphics/renderer.h"
#include "engine/graphics/shapes.h"

namespace Utils {

void ResetLocal(SceneObject& object) {
  object.SetLocalPosition(Vector3(0));
  object.SetLocalRotation({});
  object.SetLocalScale(Vector3(1));
}

void RemoveAllChildren(SceneObject& parent) {
  for (SceneObject* child : parent.Children()) {
    child->Destroy();
    // Or it would wake up on leaving an inactive parent.
    if (!child->ActiveInHierarchy()) child->SetActive(false);
    // The activity check has to come before this, since a detached child no longer depends on its
    // old parent's state.
    child->SetParent(nullptr, Keep::World);
  }
}

// Unlike `ResetLocal`, this leaves the rotation as it is. The item may be a switched-off template,
// hence the activation.
SceneObject& InstantiateListItem(const SceneObject& item, SceneObject& parent) {
  SceneObject& copy = Instantiate(item);
  copy.SetActive(true);
  copy.SetParent(&parent);
  copy.SetLocalPosition(Vector3(0));
  copy.SetLocalScale(Vector3(1));
  return copy;
}

SceneObject& InstantiateUnder(const SceneObject& original, SceneObject& parent) {
  SceneObject& copy = Instantiate(original, &parent);
  ResetLocal(copy);
  return copy;
}

// Sets no scale, in contrast to the overload that calls `ResetLocal`.
SceneObject& InstantiateUnder(const SceneObject& original, Vector3 localPosition,
                              Quaternion localRotation, SceneObject& parent) {
  SceneObject& copy = Instantiate(original, &parent);
  copy.SetLocalPosition(localPosition);
  copy.SetLocalRotation(localRotation);
  return copy;
}

// Each axis that is too long shrinks the whole size, and the next axis sees the result. For (4, 2,
// 6) in (2, 2, 2), x halves it to (2, 1, 3), then z scales by 2/3 to about (1.33, 0.67, 2).
// Nothing is enlarged.
Vector3 ResizeToFit(Vector3 size, Vector3 target) {
  for (int axis = 0; axis < 3; ++axis) {
    if (target[axis] != 0 && size[axis] != 0 && size[axis] > target[axis])
      size *= target[axis] / size[axis];
  }
  return size;
}

Bounds GetBounds(const SceneObject& object, int layerMask) {
  // Without a counted renderer this stays a point at zero, and the result is the object's position
  // with no size.
  Bounds bounds{Vector3(0), Vector3(0)};
  for (const Renderer* renderer : object.GetComponentsInChildren<Renderer>()) {
    if (ContainsLayer(layerMask, renderer->Object().layer))
      bounds.Encapsulate(renderer->WorldBounds());
  }
  const Vector3 shift = object.TransformPoint(bounds.Center()) - bounds.Center();
  return {bounds.min + shift, bounds.max + shift};
}

void DrawCross(Vector3 position, float size, Color color, float duration) {
  // A duration of 0 is raised to `kUntilNextFrame`.
  constexpr float kThickness = 0.03f, kUntilNextFrame = 1e-4f;
  std::vector<Shape> lines(3, {.size = Vector3(kThickness), .color = color});
  // Each box is long on its own axis and stays `kThickness` wide on the other two.
  for (int axis = 0; axis < 3; ++axis) lines[axis].size[axis] = size;

  SceneObject& cross = World::Current().Create("Cross");
  cross.SetPosition(position);
  auto& renderer = cross.AddComponent<MeshRenderer>();
  renderer.SetMesh(BuildMesh(lines));
  renderer.SetMaterial(std::make_shared<Material>("Unlit"));
  renderer.castShadows = false;
  cross.Destroy(std::max(duration, kUntilNextFrame));
}

}  // namespace Utils
