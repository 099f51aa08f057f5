#pragma once

#include <unordered_map>

#include "engine/display/gl_objects.h"
#include "engine/graphics/mesh.h"

namespace engine {

// What the display keeps for each of some objects, for as long as they live.
template <class T>
class Companions {
 public:
  T& Of(const Tracked& owner) {
    auto found = _entries.find(&owner);
    // The address may have been somebody else's before.
    if (found != _entries.end() && !found->second.owner) _entries.erase(found);
    return _entries.try_emplace(&owner, &owner).first->second.value;
  }
  void DropOrphans() {
    std::erase_if(_entries, [](const auto& entry) { return !entry.second.owner; });
  }

 private:
  struct Entry {
    explicit Entry(const Tracked* owner) : owner(owner) {}
    AnyRef owner;
    T value;
  };
  std::unordered_map<const Tracked*, Entry> _entries;
};

// The driver's copies of meshes and textures, brought up to date when they are asked for.
class GpuCache {
 public:
  const gl::Triangles& TrianglesOf(const Mesh& mesh);
  void Bind(Texture& texture, Texture::Wrap wrap);
  const gl::Surface& SurfaceOf(const Texture& renderTarget);
  // Whether it has been asked for the surface of this target.
  bool HasSurface(const Texture& renderTarget) { return _targets.Of(renderTarget).has_value(); }
  void DropOrphans();

 private:
  struct MeshCopy {
    gl::Triangles triangles;
    std::optional<uint32_t> revision;
  };
  struct TextureCopy {
    gl::Image image;
    std::optional<uint32_t> revision;
    bool hasMipmaps = false;
  };

  Texture _blank{1, 1};
  Companions<MeshCopy> _meshes;
  Companions<TextureCopy> _textures;
  Companions<std::optional<gl::Surface>> _targets;
};

}  // namespace engine
