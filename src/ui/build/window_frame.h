#pragma once

#include "ui/fwd.h"

namespace ui {

// What stands around a window's parts.
enum class Frame {
  Dialog,  // A panel in the middle with a title and a close button, over a dimmed screen.
  Page,    // All of the screen below the top bar.
  None,    // Nothing: bars, banners and what draws itself.
};

struct WindowFrame {
  // The control that closes a window which has no button of its own for that.
  static constexpr std::string_view kCloseButtonPath = "Stage/Frame/Header/CloseWindow";

  // Also gives the window its animator and its motion.
  WindowFrame(GameScreen::Window& window, Frame kind);

  // Each puts a part of the window in the place of the dialog's own.
  void UseAsTitle(SceneObject& text);
  void UseAsClose(SceneObject& button);

  SceneObject *panel = nullptr, *body = nullptr;
  SceneObject *title = nullptr, *close = nullptr;  // Only a dialog has these.

 private:
  void MakeDialog(GameScreen::Window& window, SceneObject& stage);
};

}  // namespace ui
