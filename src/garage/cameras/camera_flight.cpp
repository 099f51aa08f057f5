/*
 * Blends a camera from its starting pose to a target frame by frame, shifting the picture anew
 * after each step.
 */
#include "garage/cameras/camera_flight.h"

#include "battle/cameras/orbitable.h"
#include "engine/graphics/camera.h"

Routine CameraFlight::Fly(Ref<SceneObject> eye, CameraPose to,
                          std::function<Vector3()> shift) const {
  const CameraPose from = CameraPose::Of(*eye);
  for (float elapsed = 0;; elapsed += Time::DeltaTime()) {
    // Arrival forces a share of 1, so the flight ends exactly on `to` whatever the curve gives,
    // and a `_delta` of 0 never reaches the division.
    const bool arrived = elapsed >= _delta;
    const float share = arrived ? 1 : _animationCurve.Evaluate(elapsed / _delta);
    eye->SetPosition(Lerp(from.position, to.position, share));
    eye->SetRotation(Nlerp(from.rotation, to.rotation, share));
    ShiftView(*eye->GetComponent<Camera>(), shift());
    if (arrived) co_return;
    co_await NextFrame{};
  }
}
