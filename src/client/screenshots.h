#pragma once

#include "app/shared/social_share.h"
#include "engine/display/display.h"

// Takes the pictures that the player asks for, and keeps them in the folder "pictures" of the
// game's data.
class Screenshots final : public ScreenshotManager, public Tracked {
 public:
  Screenshots(World& world, Display& display);
  void Capture() override { _wanted = true; }

 private:
  void OnFrameEnd();

  Ref<Display> _display;
  bool _wanted = false;
};
