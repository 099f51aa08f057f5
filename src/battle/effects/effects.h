// Showing the effects of assets/effects/ (docs/effects.md). They decide nothing, so a room server
// need not call these.
#pragma once

#include <optional>

#include "core/fwd.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"

namespace engine {
class ObjectTemplate;
}

namespace Effects {

struct Look {
  float scale = 1;
  // Multiplies the effect's colours. The shipped white effects are made to be tinted.
  std::optional<Color> tint;
};

// Plays an effect once at a place in the world, and then destroys it. Null for a missing template.
SceneObject* Play(const Asset<ObjectTemplate>& effect, Vector3 position, Look look = {});
// Plays an effect on `parent` until `Release` is called or the parent is destroyed.
SceneObject* Attach(const Asset<ObjectTemplate>& effect, SceneObject& parent, Look look = {});
// Lets an attached effect fade out and go. Null is harmless.
void Release(SceneObject* effect);
// Lays an effect that is one unit long in z, like "effects/beam", between two points.
void Stretch(SceneObject& effect, Vector3 from, Vector3 to);
// A clip of assets/audio/battle/, by its name, heard from a place in the world.
void Sound(std::string_view name, Vector3 position, float volume = 1);

}  // namespace Effects
