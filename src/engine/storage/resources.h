#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <typeindex>

#include "engine/base/expected.h"
#include "engine/fwd.h"
#include "engine/world/world.h"

namespace engine {

// Something loaded by path and shared: a template, a picture, a sound. A kind that files hold has
//   static constexpr std::array kExtensions{".png"};
//   static Expected<std::shared_ptr<T>> Decode(std::string_view bytes, std::string_view file);
class Resource {
 public:
  virtual ~Resource() = default;
  // Drops the contents while others still hold the resource: it then shows or plays nothing.
  virtual void Discard() {}

  std::string name;  // The last part of its path.
};

struct TextResource : Resource {
  static constexpr std::array kExtensions{".txt", ".json"};
  static Expected<std::shared_ptr<TextResource>> Decode(std::string_view bytes,
                                                        std::string_view file);
  void Discard() override { text.clear(); }

  std::string text;
};

// Files from elsewhere than the assets folder, as those of a loaded bundle.
class MountedFiles {
 public:
  virtual ~MountedFiles() = default;
  virtual const std::string* FindFile(std::string_view file) const = 0;
};

// The resources built into the application; a service. A path is relative to the assets folder and
// has no extension.
class Resources {
 public:
  // Null when there is none; a file that cannot be decoded is also logged, once.
  template <class T>
  std::shared_ptr<T> Load(std::string_view path) {
    if (auto known = Find(typeid(T), path)) return std::static_pointer_cast<T>(*known);
    std::shared_ptr<T> resource;
    if constexpr (requires { T::kExtensions; }) {
      for (const char* extension : T::kExtensions) {
        const std::string file = std::string(path) + extension;
        const std::optional<std::string> bytes = ReadBytes(file);
        if (!bytes) continue;
        auto decoded = T::Decode(*bytes, file);
        if (decoded)
          resource = std::move(*decoded);
        else
          Log::Error("Cannot load {}: {}", file, decoded.error());
        break;
      }
    }
    Keep(typeid(T), path, resource, false);
    return resource;
  }

  // Makes something that code has made loadable. It is never released.
  template <class T>
  void Add(std::string_view path, std::shared_ptr<T> resource) {
    Keep(typeid(T), path, std::move(resource), true);
  }
  // Lays a file, named with its extension, over the assets folder.
  void AddFile(std::string file, std::string bytes);

  // None for a missing file, and for a name that leads out of the folder.
  std::optional<std::string> ReadBytes(std::string_view file) const;

  // While they live, these files fill the gaps of the assets folder. They never replace one of its
  // own.
  void Mount(std::weak_ptr<const MountedFiles> files);
  std::optional<std::string> ReadMounted(std::string_view file) const;

  // Whether the application itself has anything at this path, of whatever kind.
  bool Has(std::string_view path) const;
  std::shared_ptr<Resource> FindAdded(std::string_view path) const;

  // Forgets the loaded resources that nobody else holds.
  void ReleaseUnused();

 private:
  struct Entry {
    std::shared_ptr<Resource> resource;
    bool added;
  };

  const std::shared_ptr<Resource>* Find(std::type_index type, std::string_view path) const;
  void Keep(std::type_index type, std::string_view path, std::shared_ptr<Resource> resource,
            bool added);

  std::map<std::type_index, std::map<std::string, Entry, std::less<>>> _loaded;
  std::map<std::string, std::string, std::less<>> _files;
  std::vector<std::weak_ptr<const MountedFiles>> _mounted;
};

}  // namespace engine
