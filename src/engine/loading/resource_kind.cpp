#include "engine/loading/resource_kind.h"

#include "engine/audio/audio_clip.h"
#include "engine/graphics/material.h"
#include "engine/graphics/mesh.h"
#include "engine/graphics/texture.h"

namespace engine {
namespace {

ResourcePtr LoadAny(std::string_view path) {
  Resources& resources = Service<Resources>();
  if (ResourcePtr added = resources.FindAdded(path)) return added;
  // Several kinds share an extension, and the wrong ones must not log their failure.
  for (const ResourceKind* kind : ResourceKind::Known()) {
    for (const char* extension : kind->extensions) {
      const std::string file = std::string(path) + extension;
      const auto bytes = resources.ReadBytes(file);
      if (bytes && kind->decode(*bytes, file)) return kind->load(path);
    }
  }
  return nullptr;
}

}  // namespace

const ResourceKind& ResourceKind::Any() {
  static const ResourceKind any{.load = LoadAny};
  return any;
}

std::span<const ResourceKind* const> ResourceKind::Known() {
  // Text is the last, since it takes anything.
  static const std::array known{&KindOf<ObjectTemplate>(), &KindOf<Texture>(),
                                &KindOf<Mesh>(),           &KindOf<Material>(),
                                &KindOf<AudioClip>(),      &KindOf<TextResource>()};
  return known;
}

}  // namespace engine
