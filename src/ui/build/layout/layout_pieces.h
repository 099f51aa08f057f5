#pragma once

#include "engine/fields/mapping.h"
#include "ui/fwd.h"

namespace ui {

// Returns a layout in which each node that names a "piece" is replaced by that piece, with its
// parameters filled in and the node's other keys laid over it. Mistakes are reported to `reading`.
// docs/windows.md tells the rules.
Json ExpandPieces(Json layout, Reading& reading);

}  // namespace ui
