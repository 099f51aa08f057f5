#pragma once

#include "engine/canvas/graphics/graphic.h"
#include "engine/canvas/graphics/sprite.h"

namespace engine {

// A sprite, tinted by the colour; without one, a plain rectangle. A sprite with a border is drawn
// in nine slices.
class Image : public Graphic {
 public:
  // The direction in which the picture fills as `FillAmount` grows. Radial fills start at
  // `FillOrigin`.
  enum class Fill { Rightward, Leftward, Upward, Downward, Clockwise, CounterClockwise };

  const Asset<Sprite>& GetSprite() const { return _sprite; }
  void SetSprite(Asset<Sprite> sprite) { Change(_sprite, std::move(sprite)); }

  // The visible fraction of the picture, clamped to 0..1.
  float FillAmount() const { return _fillAmount; }
  void SetFillAmount(float amount) { Change(_fillAmount, amount > 0 ? Clamp01(amount) : 0); }
  Fill FillDirection() const { return _fillDirection; }
  void SetFillDirection(Fill direction) { Change(_fillDirection, direction); }
  // Degrees, clockwise from the top.
  float FillOrigin() const { return _fillOrigin; }
  void SetFillOrigin(float degrees) { Change(_fillOrigin, degrees); }

  // Fits the sprite into the rectangle instead of stretching it.
  bool PreserveAspect() const { return _preserveAspect; }
  void SetPreserveAspect(bool preserve) { Change(_preserveAspect, preserve); }

  // Resizes the rectangle to the sprite's size. Does nothing without a sprite.
  void SetNativeSize();
  float PreferredSize(Axis::Index axis) const override;

 protected:
  void BuildMesh(const Rect& area, CanvasMesh& mesh) override;

 private:
  std::shared_ptr<Sprite> Shown() const;

  Asset<Sprite> _sprite;
  float _fillAmount = 1, _fillOrigin = 0;
  Fill _fillDirection = Fill::Rightward;
  bool _preserveAspect = false;
  FIELDS_AND(Graphic, _sprite, _fillAmount, _fillDirection, _fillOrigin, _preserveAspect)
};

}  // namespace engine
