#pragma once

#include "engine/canvas/events/pointer_handlers.h"
#include "engine/world/component.h"
#include "ui/fwd.h"

namespace ui {

// The dimmed screen behind a dialog. A tap on it does what the dialog's cross does, but not while
// the window holds a text that the player has typed. What comes only once, such as a prize, stays
// open: its layout writes `"Backdrop": {"piece": "staysOpen"}`.
class Backdrop final : public Component, public IPressHandler {
 public:
  // If a window has several dialogs, the cross of the visible one is used.
  void AddCross(Button& cross) { _crosses.emplace_back(&cross); }
  void OnPointerClick(const PointerEvent& event) override;

 private:
  bool _staysOpen = false;
  std::vector<Link<Button>> _crosses;
  FIELDS(_staysOpen, _crosses)
};

}  // namespace ui
