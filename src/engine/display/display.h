#pragma once

#include <optional>

#include "engine/graphics/texture.h"

struct SDL_Window;

namespace engine {

class FramePainter;

// Shows a world in a window, or offscreen, and feeds it the user's input. It draws at
// Phase::Render; without a display a world runs just the same, unseen.
class Display : public Tracked {
 public:
  struct Options {
    std::string title;
    // The path of a picture, for the title bar and the taskbar.
    std::string icon;
    // Offscreen there is no window to set the size: the world's `Screen` decides.
    bool offscreen = false;
    // Unset: on unless the driver draws in software, where it would halve the frame rate.
    std::optional<bool> smoothEdges;
  };

  // The window starts with the size of the world's `Screen`. The world must outlive the display.
  static Expected<std::unique_ptr<Display>> Open(World& world, const Options& options);
  ~Display() override;

  // Passes on what the system has to say: input, the size, pause, focus and quit. Waits at most
  // `seconds` for the first of it.
  void PumpEvents(double seconds = 0);

  // Off, frames are drawn only for `TakePicture`.
  bool drawsEveryFrame = true;
  // Draws the world as it stands.
  Texture TakePicture();

 private:
  Display(World& world, bool offscreen);

  Expected<> Connect(const Options& options);
  void ServeWishes();
  void FollowInput();
  void FollowWindow();
  void Render();

  World& _world;
  bool _offscreen;
  SDL_Window* _window = nullptr;
  void* _context = nullptr;
  std::unique_ptr<FramePainter> _painter;
};

}  // namespace engine
