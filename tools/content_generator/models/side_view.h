#pragma once

#include "content_generator/models/model.h"

namespace ContentGenerator {

// A vector picture of a model that stands on y = 0, seen from its right, as large as fits.
Json SideView(const Model& model, Vector2 size);

}  // namespace ContentGenerator
