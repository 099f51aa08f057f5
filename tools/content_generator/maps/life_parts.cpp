/*
 * Puts together the Json of the components and small objects that a map's life is made of. The
 * functions build on each other: sounds start from Source and bursts from Droplets, and With
 * changes single values of the result.
 */
#include "content_generator/maps/life_parts.h"

#include "engine/fields/mapping.h"

namespace ContentGenerator {
namespace {

using Object = Json::Object;

}  // namespace

// Takes the node by value and hands it back, so calls can be nested. A key that is there already
// gets the new value.
Json With(Json node, const std::string& key, Json value) {
  node.Set(key, std::move(value));
  return node;
}

Json At(Json node, Vector3 position, float yaw) {
  node.Set("position", Triple(position));
  return With(std::move(node), "rotation", Triple({0, yaw, 0}));
}

Json Trigger(Vector3 size) {
  return Object{
      {"type", "BoxCollider"}, {"isTrigger", true}, {"isStatic", true}, {"size", Triple(size)}};
}

std::string Clip(std::string_view name) { return fmt::format("audio/maps/{}", name); }

Json Source() {
  return Object{{"type", "AudioSource"}, {"mixerGroup", "audio/battle/mixer:Scenery"}};
}

// Does not set playOnEnable as Near does, so something else has to start it.
Json SourceAt(std::string_view clip, float near, float far) {
  const Json source = With(With(Source(), "clip", Clip(clip)), "spatialBlend", 1);
  return With(With(source, "minDistance", near), "maxDistance", far);
}

Json Near(std::string_view clip) {
  Json source = With(With(Source(), "clip", Clip(clip)), "playOnEnable", true);
  return With(With(source, "spatialBlend", 1), "maxDistance", 60);
}

// If it were switched on from the start, it would play at once. Events find it by the name Sound.
Json NearSound(std::string_view clip) {
  return With(Node("Sound", {}, {Near(clip)}), "active", false);
}

Json Droplets(Color color, float size) {
  return Object{{"type", "ParticleSystem"}, {"playOnEnable", false},
                {"startColor", color},      {"startSize", size},
                {"startLifetime", 0.7f},    {"acceleration", Triple({0, -9, 0})}};
}

// With a rate of 0 and equal bounds for the burst, playing it gives `count` particles once.
Json Burst(Color color, float size, int count, float speed, Json shape) {
  Json burst = With(With(Droplets(color, size), "loop", false), "rateOverTime", 0);
  burst.Set("bursts", Json::Array{Object{{"minCount", count}, {"maxCount", count}}});
  burst.Set("startSpeed", speed);
  burst.Set("shape", std::move(shape));
  return burst;
}

Json Range(float min, float max) { return Object{{"min", min}, {"max", max}}; }

Json Fading(const Json& particles) {
  return With(
      particles, "colorOverLifetime",
      Json::Array{Json::Array{0, Color::White()}, Json::Array{1, Color::White().WithAlpha(0)}});
}

}  // namespace ContentGenerator
