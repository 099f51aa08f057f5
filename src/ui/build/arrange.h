// The few ways in which default trees and layout files size and group their parts.
#pragma once

#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/layout/layout_group.h"
#include "ui/fwd.h"

namespace ui {

LayoutElement& ElementOf(SceneObject& object);

// Gives a part this size, in a group or outside of one. With 0 its content decides.
void Want(SceneObject& part, Axis::Index axis, float size);
void Want(SceneObject& part, Vector2 size);
// In a column, a part without a width of its own is as wide as the column.
void Widen(SceneObject& part);
// Takes a part out of its parent's group.
RectTransform& Loosen(SceneObject& part);
// Gives a hidden tree the size that it asks for. `alone` spares laying out the window around it.
void TakeWantedSize(SceneObject& object, bool alone = true);

// Each replaces the group that the object has, and keeps its padding.
LayoutGroup& MakeColumn(SceneObject& object, float gap);
LayoutGroup& MakeRow(SceneObject& object, float gap);
LayoutGroup& MakeFlow(SceneObject& object, float gap);
GridLayout& MakeGrid(SceneObject& object, Vector2 cell, float gap);

// The content of the scroll view that the object has, or gets.
SceneObject& MakeScrolled(SceneObject& object);

}  // namespace ui
