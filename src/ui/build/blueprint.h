// What the builder has made of one component's field table, for its layout file to work on.
#pragma once

#include "engine/fields/type.h"
#include "ui/build/dressing.h"
#include "ui/build/window_frame.h"

namespace ui {

class LayoutFile;

struct Blueprint {
  struct Part {
    std::string name;  // "_icon", "_stars[2]", "_tabs[0].title"
    Ref<SceneObject> object;
    Slot slot;
    AnyRef* optional = nullptr;  // The field, if the part is optional.
    bool placed = false, isTemplate = false;

    void LeaveOut() const {
      *optional = {};
      object->SetActive(false);
    }
  };

  Part* Find(std::string_view name) {
    const auto part = std::ranges::find(parts, name, &Part::name);
    return part == parts.end() ? nullptr : &*part;
  }

  // Whether a layout places and dresses the part, so that nothing has to stand in for that.
  bool IsNamed(std::string_view name) const;

  Component& component;
  std::vector<std::shared_ptr<LayoutFile>> layouts;
  std::vector<Part> parts;
  std::optional<WindowFrame> frame;
  SceneObject* body = nullptr;  // Where the parts go.
};

// The default arrangement, for the parts that have no place yet: pictures, texts, the rest,
// buttons.
void ArrangeRest(Blueprint& blueprint, SceneObject& parent);

// Makes the part the content of the scroll view on `view`.
void UseAsContent(SceneObject& view, Blueprint::Part& part);

}  // namespace ui
