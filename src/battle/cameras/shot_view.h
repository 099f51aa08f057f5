#pragma once

#include "engine/math/vectors.h"

// From where a camera shows a shell on its way. It keeps beside the shell, and comes to rest at
// some distance from the target. Of several sides it takes the one from which nothing, neither a
// wall nor a tank, hides the shell or the target.
class ShotView {
 public:
  // `eye` is where the camera comes from. It stays on that side if the view is as good.
  ShotView(Vector3 from, Vector3 to, Vector3 eye);

  // While the shell is there.
  Vector3 EyeFor(Vector3 shell) const;
  Quaternion TurnFrom(Vector3 eye, Vector3 shell) const;

 private:
  // The place relative to the shell: the angle in degrees from straight behind it, how far away,
  // and how far above.
  struct Side {
    float angle, distance, height;
  };

  // How often something hides the shell or the target, or a tank is too near.
  int CountHidden() const;

  Vector3 _from, _to;
  Side _side{};
};
