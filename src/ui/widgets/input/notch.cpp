/*
 * Shifts a part sideways by a set offset and back, when its methods are called.
 */
#include "ui/widgets/input/notch.h"

#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(IphoneXspacing);
REGISTER_COMPONENT(IphoneXscaling);

void IphoneXspacing::OnCreated() { InitialX = RectOf(*this).AnchoredX(); }

void IphoneXspacing::OffsetOrientation(Screen::Orientation) {
  // Adds to the place noted on creation, not to the current one, so repeated calls do not add up.
  RectOf(*this).SetAnchoredX(InitialX + _offset);
}

void IphoneXspacing::RollBackOffsetOrientation(Screen::Orientation) {
  RectOf(*this).SetAnchoredX(InitialX);
}

void IphoneXspacing::Copy(const IphoneXspacing& spacing) {
  // Takes over the starting place too, so a later rollback returns there.
  RectOf(*this).SetAnchoredX(InitialX = spacing.InitialX);
}
