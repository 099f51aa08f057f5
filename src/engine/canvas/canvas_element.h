#pragma once

#include <optional>

#include "engine/canvas/rect_transform.h"
#include "engine/math/color.h"

namespace engine {

// What an object hands down to all below it, for drawing and for touches alike.
struct Surroundings {
  Matrix4 toScreen{1};
  Color tint;
  std::optional<Rect> clip;  // In screen pixels.
  int order = 0;
  bool visible = true, touchable = true;

  // Those of `object`, if these are its parent's.
  Surroundings Enter(const SceneObject& object) const;
  bool operator==(const Surroundings&) const = default;
};

// The base of all components that have a rectangle.
class CanvasElement : public Component {
 public:
  RectTransform& Rectangle() const;
  // Whether a touch in the rectangle ends at this object.
  virtual bool CatchesTouches() const { return false; }

 protected:
  // For setters: only a real change costs anything.
  template <class T>
  bool Change(T& field, std::type_identity_t<T> value) {
    if (field == value) return false;
    field = std::move(value);
    Invalidate();
    return true;
  }
  // Has the canvas look at this object again.
  virtual void Invalidate() { Object().MarkChanged(); }
  // Changes what holds for this object and all below it. Also asked while disabled.
  virtual void Influence(Surroundings& surroundings) const {}

  void OnAssembled() override;
  void OnCreated() override { Rectangle(); }

 private:
  friend struct Surroundings;
  mutable Ref<RectTransform> _rectangle;
};

// The object's first T, if that is enabled. Unlike a running one, it also counts in a hidden tree.
template <class T>
T* EnabledComponent(const SceneObject& object) {
  T* component = object.GetComponent<T>();
  return component && component->Enabled() ? component : nullptr;
}

}  // namespace engine
