#pragma once

#include "engine/world/component.h"
#include "ui/fwd.h"

namespace ui {

// What the states "Open" and "Close" of the animator on its object look like: the object fades, and
// its stage springs into place.
class WindowMotion final : public Component {
 public:
  // With an animator and a canvas group. Without a stage, the object only fades.
  static void AddTo(SceneObject& object, SceneObject* stage);

  // From 0, out of sight, to 1, at rest.
  void Pose(float shown);

 private:
  void OnAssembled() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Animate(const std::string& state, float time);

  enum class Movement { None, Open, Close };

  Movement _movement = Movement::None;  // Since it was switched on.
  float _left = 0;                      // How much of it showed last.
  Link<SceneObject> _stage;
  FIELDS(_stage)
};

}  // namespace ui
