#pragma once

#include "engine/canvas/canvas_element.h"

namespace engine {

// While it is enabled, nothing below it shows or can be touched outside its rectangle.
class Mask final : public CanvasElement {
 protected:
  void Influence(Surroundings& surroundings) const override;
};

}  // namespace engine
