#pragma once

#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "ui/widget.h"

// The button with which the player uses an energy pack of his own. Without one it is off, and its
// picture is black and white.
class FuleItem final : public ui::Widget {
 public:
  void SetCanClick(bool isClick);

  Ref<Button> _button;

 private:
  Ref<Image> _buttonImage;
  Asset<Material> _uiBw;
  FIELDS(_button, _buttonImage, _uiBw)
};
