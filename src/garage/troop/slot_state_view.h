#pragma once

#include "engine/world/event.h"
#include "ui/widget.h"

// Tells how a slot of the troop stands that has no tank: what opens it, how long it is still being
// built, or that it can be claimed.
class SlotStateView final : public ui::Widget {
 public:
  Event<> Built;  // The building of the slot has just ended.

  void Show(int slot);

 private:
  Ref<Image> _icon;
  Ref<Text> _stateText, _detail, _time;
  FIELDS(_icon, _stateText, _detail, _time)
};
