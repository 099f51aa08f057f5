// What the life of a map is put together from.
#pragma once

#include "content_generator/models/model.h"

namespace ContentGenerator {

constexpr int kIgnoredLayer = 2, kTriggerLayer = 11;

Json With(Json node, const std::string& key, Json value);
// The same object at another place.
Json At(Json node, Vector3 position, float yaw);
Json Trigger(Vector3 size);
// The path of a clip in audio/maps/.
std::string Clip(std::string_view name);
Json Source();
// A source in the world, heard at full volume up to `near` and not at all beyond `far`.
Json SourceAt(std::string_view clip, float near, float far);
// An audio source that plays the clip from its object's place, whenever the object is switched on.
Json Near(std::string_view clip);
// The same as an object, which is still switched off.
Json NearSound(std::string_view clip);
// Particles that fall. They wait until they are played.
Json Droplets(Color color, float size);
// One cloud of them at a time. The shape is that of the emission.
Json Burst(Color color, float size, int count, float speed, Json shape);
// The same particles, but they fade away.
Json Fading(const Json& particles);
// For a value of particles that chance picks.
Json Range(float min, float max);

}  // namespace ContentGenerator
