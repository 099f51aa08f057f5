#pragma once

#include "engine/canvas/rect_transform.h"
#include "ui/fwd.h"

namespace ui {

// Moves a banner to the place nearest to `home`, an anchored position, where it hides neither a
// text nor a control; over a popup, none of its pictures either. On a crowded screen it takes the
// place where it hides the least.
void MoveToFreeSpot(RectTransform& banner, Vector2 home);

}  // namespace ui
