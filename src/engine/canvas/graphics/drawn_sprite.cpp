/*
 * Draws a sprite's picture once, on whichever thread needs it first. The sprite, the background
 * job and the functions from Source all share one Drawing, so each of them can finish without the
 * others.
 */
#include "engine/canvas/graphics/drawn_sprite.h"

#include <atomic>
#include <mutex>

#include "engine/base/workers.h"
#include "engine/graphics/texture.h"

namespace engine {

// Shared with the thread that draws, which may outlive the sprite.
struct DrawnSprite::Drawing {
  explicit Drawing(Draw draw) : draw(std::move(draw)) {}

  const std::shared_ptr<Texture>& Get() {
    // A second thread that comes while the picture is being drawn waits here until it is done.
    // Taking the function out frees what it has captured as soon as it has run.
    std::call_once(once, [this] {
      Guarded("Drawing a picture", [this] { texture = std::exchange(draw, nullptr)(); });
      // Set after the texture, so whoever reads true in IsReady finds the drawing finished.
      isDone = true;
    });
    return texture;
  }

  Draw draw;
  std::shared_ptr<Texture> texture;
  std::once_flag once;
  std::atomic<bool> isOrdered = false, isDone = false;
};

DrawnSprite::DrawnSprite(Vector2 size, Draw draw)
    : DrawnSprite(size, std::make_shared<Drawing>(std::move(draw))) {}

DrawnSprite::DrawnSprite(Vector2 size, std::shared_ptr<Drawing> drawing)
    : Sprite(size, [drawing] { return drawing->Get(); }), _drawing(std::move(drawing)) {}

bool DrawnSprite::IsReady(const Sprite& sprite) {
  const auto* drawn = dynamic_cast<const DrawnSprite*>(&sprite);
  if (!drawn || drawn->_drawing->isDone) return true;
  // The exchange returns the old value, so only the first caller orders the work, however often
  // the painter asks.
  if (!drawn->_drawing->isOrdered.exchange(true))
    RunInBackground([drawing = drawn->_drawing] { drawing->Get(); });
  return false;
}

DrawnSprite::Draw DrawnSprite::Source(const std::shared_ptr<const Sprite>& sprite) {
  if (!sprite) return nullptr;
  if (auto* drawn = dynamic_cast<const DrawnSprite*>(sprite.get()))
    return [drawing = drawn->_drawing] { return drawing->Get(); };
  // The texture of an ordinary sprite is fetched here, on the caller's thread; the other thread
  // only gets the result.
  return [texture = sprite->GetTexture()] { return texture; };
}

}  // namespace engine
