// The garage's chest stand: a pedestal below the hall, with a camera and a light of its own. The
// camera draws into a picture, so that a window can show the crate over any screen.
#pragma once

#include <memory>

#include "core/fwd.h"
#include "engine/graphics/texture.h"

namespace ChestStand {

// The stand's object. It is built at the first call, and starts switched off.
SceneObject& Object();
std::shared_ptr<Texture> Picture();
// Switches the stand and its camera.
void SetActive(bool active);
// Puts an object and all below it on the layer that only the stand's camera sees.
void Light(SceneObject& object);

}  // namespace ChestStand
