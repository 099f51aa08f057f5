// What a node of a layout file can say about its object.
#pragma once

#include "engine/fields/mapping.h"
#include "ui/build/blueprint.h"

namespace ui {

struct LayoutNode {
  // Where its children go: the content, for a scroll view.
  SceneObject& Holder() const;

  Reading& reading;
  Blueprint& blueprint;
  // The same object, unless the node has a frame: then they are the frame's panel and its body.
  SceneObject &object, &body;
  bool isRoot = false;
  WindowFrame* frame = nullptr;
};

struct LayoutProperty {
  std::string_view name;
  void (*apply)(const LayoutNode& node, const Json& value);
  bool rootOnly = false;
};

// In the order in which they are applied, whatever that of the file.
std::span<const LayoutProperty> LayoutProperties();
// None for a key that is no property.
std::optional<size_t> LayoutPropertyIndex(std::string_view key);

void ReadFields(Component& component, const Json& fields, Reading& reading);

}  // namespace ui
