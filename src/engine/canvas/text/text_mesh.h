#pragma once

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/text/text_layout.h"

namespace engine {

// Fills an empty mesh with glyphs from the atlas, sharp at `density` pixels for a unit. A colour
// tag replaces `color`, but fades with it.
void BuildTextMesh(const TextLayout& layout, Color color, float density, CanvasMesh& mesh);

}  // namespace engine
