/*
 * Closes a box by tapping one of its own buttons, so whatever that button triggers also happens
 * when the player taps beside the box or a caller uses `CloseIn`.
 */
#include "ui/screens/overlay.h"

#include <algorithm>

#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"

namespace ui {

REGISTER_COMPONENT(Overlay);

bool Overlay::CloseIn(const SceneObject& window) {
  const auto boxes = window.GetComponentsInChildren<Overlay>();
  return !boxes.empty() && boxes.back()->Close();
}

// This also gets the taps on the box itself, which are ignored.
void Overlay::OnPointerClick(const PointerEvent& event) {
  if (event.target == &Object()) Close();
}

bool Overlay::Close() {
  const auto buttons = Object().GetComponentsInChildren<engine::Button>();
  if (buttons.empty()) return false;
  // A button directly under "Header" is preferred; otherwise the last one found is tapped.
  const auto cross = std::ranges::find_if(
      buttons, [](const auto* button) { return button->Object().Parent()->name == "Header"; });
  (cross == buttons.end() ? buttons.back() : *cross)->Tap();
  return true;
}

}  // namespace ui
