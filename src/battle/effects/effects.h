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
  // Multiplies its colours; the stock's white effects are made for that.
  std::optional<Color> tint;
};

// Plays once at a place in the world, and goes when it is over. Null for a missing template.
SceneObject* Play(const Asset<ObjectTemplate>& effect, Vector3 position, Look look = {});
// Runs on `parent` until `Release`, or until that goes.
SceneObject* Attach(const Asset<ObjectTemplate>& effect, SceneObject& parent, Look look = {});
// Lets an attached effect fade out and go. Null is harmless.
void Release(SceneObject* effect);
// Lays an effect that is one unit long in z, like "effects/beam", between two points.
void Stretch(SceneObject& effect, Vector3 from, Vector3 to);
// A clip of assets/audio/battle/, by its name, heard from a place in the world.
void Sound(std::string_view name, Vector3 position, float volume = 1);

}  // namespace Effects
