#pragma once

#include "core/fwd.h"
#include "engine/base/type_name.h"
#include "engine/math/bounds.h"
#include "engine/math/color.h"
#include "engine/world/instantiate.h"
#include "engine/world/world.h"

namespace Utils {

// The one object of a role, which is tagged with the plain name of its class. Null without one.
template <class T>
T* FindTypeTag() {
  const SceneObject* object = World::Current().FindTag(PlainName(TypeName<T>()));
  return object ? object->GetComponent<T>() : nullptr;
}

template <class T>
T* GetComponentUpwards(const SceneObject& object) {
  return object.GetComponentInParent<T>();
}
template <class T>
T* GetComponentUpwards(const Component& component) {
  return GetComponentUpwards<T>(component.Object());
}

void ResetLocal(SceneObject& object);
// The parent is empty at once; the children end with the frame.
void RemoveAllChildren(SceneObject& parent);

// An active copy, the last child of `parent`, at its origin and unscaled.
SceneObject& InstantiateListItem(const SceneObject& item, SceneObject& parent);
template <std::derived_from<Component> T>
T& InstantiateListItem(const T& item, SceneObject& parent) {
  return *InstantiateListItem(item.Object(), parent).template GetComponent<T>();
}

// A copy under `parent`, with `ResetLocal` applied or at a local place.
SceneObject& InstantiateUnder(const SceneObject& original, SceneObject& parent);
SceneObject& InstantiateUnder(const SceneObject& original, Vector3 localPosition,
                              Quaternion localRotation, SceneObject& parent);

// Shrinks a size evenly until it fits; an axis on which either is 0 does not count.
Vector3 ResizeToFit(Vector3 size, Vector3 target);

// Whether `GetBounds` counts the layer: its bit is NOT set in the mask.
constexpr bool ContainsLayer(int layerMask, int layer) {
  return layer < 0 || layer > 31 || !(layerMask >> layer & 1);
}
// Around the origin and the renderers from `object` down; its centre is then taken as a point of
// the object.
Bounds GetBounds(const SceneObject& object, int layerMask = 0);

// For debugging: shows three lines of length `size` through a point, along the world's axes, for
// `duration` seconds and at least one frame.
void DrawCross(Vector3 position, float size, Color color, float duration = 0);

}  // namespace Utils
