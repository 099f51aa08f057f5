#include "content_generator/maps/life_parts.h"

#include "engine/fields/mapping.h"

namespace ContentGenerator {
namespace {

using Object = Json::Object;

}  // namespace

Json With(Json node, const std::string& key, Json value) {
  node.Set(key, std::move(value));
  return node;
}

Json Trigger(Vector3 size) {
  return Object{
      {"type", "BoxCollider"}, {"isTrigger", true}, {"isStatic", true}, {"size", Triple(size)}};
}

std::string Clip(std::string_view name) { return fmt::format("audio/maps/{}", name); }

Json Source() {
  return Object{{"type", "AudioSource"}, {"mixerGroup", "audio/battle/mixer:Scenery"}};
}

Json Near(std::string_view clip) {
  Json source = With(With(Source(), "clip", Clip(clip)), "playOnEnable", true);
  return With(With(source, "spatialBlend", 1), "maxDistance", 60);
}

Json NearSound(std::string_view clip) {
  return With(Node("Sound", {}, {Near(clip)}), "active", false);
}

Json Droplets(Color color, float size) {
  return Object{{"type", "ParticleSystem"}, {"playOnEnable", false},
                {"startColor", color},      {"startSize", size},
                {"startLifetime", 0.7f},    {"acceleration", Triple({0, -9, 0})}};
}

}  // namespace ContentGenerator
