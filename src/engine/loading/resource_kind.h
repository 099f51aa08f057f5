#pragma once

#include <span>

#include "engine/storage/object_template.h"

namespace engine {

using ResourcePtr = std::shared_ptr<Resource>;

// A class of resource as a value, for code that loads whatever it is told to.
struct ResourceKind {
  std::span<const char* const> extensions;
  Expected<ResourcePtr> (*decode)(std::string_view bytes, std::string_view file);
  // The built-in resource at a path.
  ResourcePtr (*load)(std::string_view path);

  // Asks for an asset as whatever it is: the first of `Known` that can decode it.
  static const ResourceKind& Any();
  static std::span<const ResourceKind* const> Known();
};

// A component is found on a template.
template <class T>
const ResourceKind& KindOf() {
  if constexpr (std::same_as<T, Resource>) {
    return ResourceKind::Any();
  } else if constexpr (std::derived_from<T, Component>) {
    return KindOf<ObjectTemplate>();
  } else {
    static const ResourceKind kind = [] {
      ResourceKind made{.load = [](std::string_view path) -> ResourcePtr {
        return Service<Resources>().Load<T>(path);
      }};
      if constexpr (requires { T::kExtensions; }) {
        made.extensions = T::kExtensions;
        made.decode = [](std::string_view bytes, std::string_view file) -> Expected<ResourcePtr> {
          return T::Decode(bytes, file);
        };
      }
      return made;
    }();
    return kind;
  }
}

// The asset if it is a T, or the component T of a template, which it then keeps loaded; else null.
template <class T>
std::shared_ptr<T> AssetCast(const ResourcePtr& asset) {
  if constexpr (std::derived_from<T, Component>) {
    const auto tree = std::dynamic_pointer_cast<ObjectTemplate>(asset);
    T* component = tree ? tree->Root().GetComponent<T>() : nullptr;
    return component ? std::shared_ptr<T>(tree, component) : nullptr;
  } else {
    return std::dynamic_pointer_cast<T>(asset);
  }
}

}  // namespace engine
