#pragma once

namespace GameScreen {

// For a window that answers the back key itself while its screen is on top.
struct IBackKeyHandler {
  virtual ~IBackKeyHandler() = default;
  virtual void OnBackKey() = 0;
};

}  // namespace GameScreen
