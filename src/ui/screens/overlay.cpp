#include "ui/screens/overlay.h"

#include <algorithm>

#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"

namespace ui {

REGISTER_COMPONENT(Overlay);

bool Overlay::CloseIn(const SceneObject& window) {
  const auto boxes = window.GetComponentsInChildren<Overlay>();
  if (boxes.empty()) return false;
  const auto buttons = boxes.back()->Object().GetComponentsInChildren<engine::Button>();
  if (buttons.empty()) return false;
  const auto cross = std::ranges::find_if(
      buttons, [](const auto* button) { return button->Object().Parent()->name == "Header"; });
  (cross == buttons.end() ? buttons.back() : *cross)->Tap();
  return true;
}

}  // namespace ui
