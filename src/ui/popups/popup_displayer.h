#pragma once

#include "ui/fwd.h"

// Whoever puts a finished popup on the screen.
class IPopUpDisplayer {
 public:
  virtual void ShowPopUp(SceneObject& popup) = 0;
  virtual void HidePopUp(SceneObject& popup) = 0;

 protected:
  ~IPopUpDisplayer() = default;
};
