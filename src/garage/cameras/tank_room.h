#pragma once

#include <span>

#include "core/fwd.h"
#include "engine/math/bounds.h"
#include "engine/world/component.h"

namespace engine {
class Camera;
}

// The part of the screen that a page leaves free. While the page is shown, the hall's camera keeps
// the tank inside, whatever the screen's shape is.
class TankRoom final : public Component {
 public:
  // The one that was shown last; null while no page has any.
  static const TankRoom* Current();

  // How far the picture must be shifted for the room to hold all of these boxes, at this field of
  // view, and to have them in its middle.
  Vector3 ShiftFor(const engine::Camera& lens, float fov, std::span<const Bounds> boxes) const;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};
