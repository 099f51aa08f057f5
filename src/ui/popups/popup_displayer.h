#pragma once

#include "ui/fwd.h"

// Puts a finished popup on the screen, and takes it away.
class IPopUpDisplayer {
 public:
  virtual void ShowPopUp(SceneObject& popup) = 0;
  virtual void HidePopUp(SceneObject& popup) = 0;

 protected:
  ~IPopUpDisplayer() = default;
};
