// Makes the object tree of a registered component out of its field table and, if there is one, its
// layout file assets/layouts/CLASS.json. See docs/windows.md.
#pragma once

#include <string>
#include <vector>

#include "engine/base/type_name.h"
#include "engine/world/component.h"
#include "ui/fwd.h"

namespace ui {

// `Bare` leaves the `Optional` parts out.
enum class Parts { Full, Bare };

struct BuildOptions {
  Parts parts = Parts::Full;
  // The object's name, if there are several instances. If a layout file has this name, it is laid
  // over that of the class.
  std::string name;
  // Runs when the tree is whole, before its links are looked up and any hook runs.
  std::function<void(Component&)> prepare;
};

// A window starts hidden, all else shown. A layout file that is refused is logged, and the default
// arrangement stands in for it.
Component& Build(std::string_view className, SceneObject* parent, const BuildOptions& options = {});
template <class T>
T& Build(SceneObject* parent = nullptr, Parts parts = Parts::Full) {
  return static_cast<T&>(Build(TypeName<T>(), parent, {.parts = parts}));
}

// The paths of the parts, in the component and below it, that must be there and are not.
std::vector<std::string> MissingParts(Component& component);

// The topmost object of that name below `root`, shown or not; "a/b" looks for b below a.
SceneObject* FindPart(const SceneObject& root, std::string_view path);

}  // namespace ui
