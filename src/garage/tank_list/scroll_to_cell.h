#pragma once

#include "engine/canvas/scrolling/scroll_view.h"

// Brings a cell that is out of sight to the nearer edge of a list that scrolls up and down.
void ScrollToCell(ScrollView& view, const RectTransform& cell);
