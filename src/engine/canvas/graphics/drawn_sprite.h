#pragma once

#include "engine/canvas/graphics/sprite.h"

namespace engine {

// A sprite that code draws, on another thread if there is time for that.
class DrawnSprite final : public Sprite {
 public:
  using Draw = std::function<std::shared_ptr<Texture>()>;

  // `draw` runs once, when the picture is first needed. It has no world.
  DrawnSprite(Vector2 size, Draw draw);

  // Whether the sprite's texture is there. If not, another thread draws it from now on.
  static bool IsReady(const Sprite& sprite);
  // What another thread may call for the sprite's texture. Null for no sprite.
  static Draw Source(const std::shared_ptr<const Sprite>& sprite);

 private:
  struct Drawing;
  DrawnSprite(Vector2 size, std::shared_ptr<Drawing> drawing);

  const std::shared_ptr<Drawing> _drawing;
};

// How the canvas gets its new pictures, which other threads draw; a service.
struct PictureDrawing {
  // No frame waits for them: until they are there, the canvas shows what it has shown before. Off
  // for tests and for whoever counts frames, since then each frame must be complete.
  bool inBackground = false;
  // For a cut in the scene below: the next frame waits, so that the canvas changes with the scene.
  bool completesNextFrame = false;
  // The painter is at work, which can do without a picture for now.
  bool isPainting = false;
};

}  // namespace engine
