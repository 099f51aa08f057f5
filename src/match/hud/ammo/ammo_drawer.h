#pragma once

#include "ui/window.h"

// A row of ammunition slots that comes out beside its button.
class AmmoDrawer final : public GameScreen::Window {
 public:
  SceneObject& Slots() const { return *_content; }
  // Also while the HUD around it is hidden, where a window would stay open.
  void Close() { ActiveInHierarchy() ? Dismiss() : Hide(); }

 private:
  Ref<SceneObject> _content;
  FIELDS_AND(GameScreen::Window, _content)
};
