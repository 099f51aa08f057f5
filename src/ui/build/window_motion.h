#pragma once

#include "engine/world/component.h"
#include "ui/fwd.h"

namespace ui {

// What the states "Open" and "Close" of the animator on its object look like: the object fades, and
// its stage springs into place.
class WindowMotion final : public Component {
 public:
  // Adds the component with an animator and a canvas group. Without a stage, the object only fades.
  static void AddTo(SceneObject& object, SceneObject* stage);

  // Shows the object at one moment of its motion: 0 is out of sight, 1 is at rest.
  void Pose(float shown);

 private:
  void OnAssembled() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Animate(const std::string& state, float time);

  enum class Movement { None, Open, Close };

  Movement _movement = Movement::None;  // Since the object was switched on.
  float _left = 0;                      // The last value passed to `Pose`.
  Link<SceneObject> _stage;
  FIELDS(_stage)
};

}  // namespace ui
