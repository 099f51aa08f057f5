// Two steps that most widgets of the kit take when they fill their parts.
#pragma once

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "ui/fwd.h"

namespace ui {

// Writes the label, and hides it while it is empty.
inline void ShowOrHide(Text& label, std::string text) {
  label.SetActive(!text.empty());
  label.SetText(std::move(text));
}

// Sets the picture, and hides the image while it has none.
inline void ShowOrHide(Image& image, Asset<Sprite> picture) {
  image.SetActive(static_cast<bool>(picture));
  image.SetSprite(std::move(picture));
}

}  // namespace ui
