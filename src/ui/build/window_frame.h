#pragma once

#include "ui/fwd.h"

namespace ui {

class Backdrop;

// What stands around a window's parts.
enum class Frame {
  Dialog,  // A panel in the middle with a title and a close button, over a dimmed screen.
  Page,    // All of the screen below the top bar, with a header for its title and tabs.
  None,    // Nothing: bars, banners and what draws itself.
};

struct WindowFrame {
  // The control that closes a window which has no button of its own for that.
  static constexpr std::string_view kCloseButtonPath = "Stage/Frame/Header/CloseWindow";

  // Also gives the window its animator and its motion.
  WindowFrame(GameScreen::Window& window, Frame kind);

  // Makes any object the panel of a dialog, without a backdrop, a cross or a motion.
  explicit WindowFrame(SceneObject& object);

  // The rows above and below the body, which do not scroll with it. Each is made at its first use.
  SceneObject& Header();
  SceneObject& Footer();
  Text& Title();

  // Each uses a part of the window in place of the frame's own.
  void UseAsTitle(SceneObject& text);
  void UseAsClose(SceneObject& button);

  Frame kind = Frame::Dialog;
  SceneObject *panel = nullptr, *body = nullptr;
  SceneObject *title = nullptr, *close = nullptr;  // Null where the frame has none.

 private:
  void MakeDialog(SceneObject& object);
  void AddView();

  Backdrop* _backdrop = nullptr;
};

}  // namespace ui
