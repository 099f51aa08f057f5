/*
 * Reads and writes a rectangle as JSON; both ways must keep the same order of the four numbers.
 */
#include "engine/math/rect.h"

#include "engine/fields/mapping.h"

namespace engine {

void Rect::ReadJson(const Json& json, Reading& reading) {
  ReadNumbers({&x, &y, &width, &height}, "xywh", json, reading);
}

Json Rect::ToJson() const { return Json::Array{x, y, width, height}; }

}  // namespace engine
