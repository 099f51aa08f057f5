/*
 * Builds a component by class name inside its place, stretched there, and finds it again as the
 * first child.
 */
#include "ui/late.h"

#include "ui/build.h"
#include "ui/build/arrange.h"

namespace ui {

SceneObject* AnyLate::Built() const { return place->ChildCount() > 0 ? &place->Child(0) : nullptr; }

Component& AnyLate::Build(const std::string& className) const {
  Component& built = ui::Build(className, &*place, {.name = _name});
  Loosen(built.Object()).Stretch();
  return built;
}

}  // namespace ui
