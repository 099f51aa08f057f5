#pragma once

#include "ui/widget.h"

// The base of what lies over the battlefield. Its labels keep to one line and get a dark edge
// against bright ground, and only its controls catch touches: all others must reach the field.
class HudPanel : public ui::Widget {
 protected:
  void OnAssembled() override;
};
