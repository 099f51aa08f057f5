#pragma once

#include "ui/window.h"

// A row of ammunition slots that comes out beside its button.
class AmmoDrawer final : public GameScreen::Window {
 public:
  SceneObject& Slots() const { return *_content; }
  // Closes at once if the HUD is hidden: a hidden window can't play its closing animation.
  void Close() { ActiveInHierarchy() ? Dismiss() : Hide(); }

 private:
  Ref<SceneObject> _content;
  FIELDS_AND(GameScreen::Window, _content)
};
