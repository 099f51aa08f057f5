/*
 * Makes the viewport's methods callable by name, and can narrow the picture by itself once the
 * frame in which it starts has ended.
 */
#include "battle/cameras/camera_viewport.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(CameraViewport)
    .Operation("SetWidth", &CameraViewport::SetWidth)
    .Operation("LevelEnded", &CameraViewport::LevelEnded)
    .Operation("Reset", &CameraViewport::Reset);

void CameraViewport::OnStart() {
  if (_startOverride) Start(NarrowAfterFrame());
}

Routine CameraViewport::NarrowAfterFrame() {
  co_await EndOfFrame{};
  SetWidth();
}
