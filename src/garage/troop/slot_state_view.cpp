/*
 * Shows an empty slot and, when its building ends, first refreshes itself and then raises `Built`.
 */
#include "garage/troop/slot_state_view.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/troop/slot_facts.h"

REGISTER_COMPONENT(SlotStateView);

void SlotStateView::Show(int slot) {
  ShowEmptySlot(slot, {_icon, _stateText, _detail, _time}, [this, slot] {
    Show(slot);
    Built.Raise();
  });
}
