// Stands for crates: a pedestal below the hall, with a camera and a light of its own. The camera
// draws into a picture, so that a window can show the crate over any screen.
#pragma once

#include <memory>

#include "core/fwd.h"
#include "engine/graphics/texture.h"

namespace ChestStand {

// The stand on which chests are opened. It is built at the first call, and starts switched off.
SceneObject& Object();
std::shared_ptr<Texture> Picture();
// Switches the stand and its camera.
void SetActive(bool active);

// What the camera of a stand sees: the height at which it aims, and its field of view.
struct Framing {
  float height, fieldOfView;
  bool hasPedestal = true;
};
// Builds one more stand, for a window that shows several chests at once. The window destroys it.
SceneObject& Add(Vector2 pictureSize, Framing framing);
Camera& CameraOf(SceneObject& stand);
std::shared_ptr<Texture> PictureOf(SceneObject& stand);

// Puts an object and all below it on the layer that only the cameras of the stands see.
void Light(SceneObject& object);

}  // namespace ChestStand
