/*
 * Makes a set of coloured strips whenever the object is enabled, throws them outwards and moves
 * them each frame until their time is up. OnEnabled sets the age and the pieces that OnFrame works
 * on, and OnFrame finally switches the object off, which makes it ready for another burst.
 */
#include "match/results/confetti.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "ui/theme.h"

REGISTER_COMPONENT(Confetti);

void Confetti::OnEnabled() {
  using namespace ui::Theme;
  constexpr Color kColors[] = {kGold, kBlue, kGold, kGreen, kText, kOrange};
  // The fixed seed gives the same burst each time.
  Random random(1);
  // The age starts below zero, and until it reaches zero the pieces stay in place with an alpha of
  // 0.
  _age = -_delay;
  // The pieces of the last burst are still there after the object was switched off, so they are
  // removed before new ones are made.
  for (const Piece& piece : std::exchange(_pieces, {})) piece.image->Object().Destroy();
  for (int i = 0; i < _count; ++i) {
    Image& image = AddPart<Image>(Object(), "Piece");
    image.SetColor(kColors[i % std::size(kColors)].WithAlpha(0));
    image.SetCatchesTouches(false);
    RectOf(image).SetSize({random.Range(9.f, 16.f), random.Range(6.f, 9.f)});
    _pieces.push_back({&image,
                       {random.Range(-1500.f, 1500.f), random.Range(-200.f, 1000.f)},
                       random.Range(-540.f, 540.f)});
  }
}

void Confetti::OnFrame() {
  constexpr float kDrag = 2.6f, kGravity = 420;
  const float step = Time::DeltaTime();
  if ((_age += step) < 0) return;
  if (_age > _seconds) return SetActive(false);
  for (Piece& piece : _pieces) {
    // The exponential keeps the drag nearly independent of the frame rate. Together with gravity
    // it lets a piece settle at a fall of about 420 / 2.6, or 162 units a second.
    piece.velocity = piece.velocity * std::exp(-kDrag * step) - Vector2(0, kGravity * step);
    RectTransform& place = RectOf(piece.image);
    place.SetAnchoredPosition(place.AnchoredPosition() + piece.velocity * step);
    place.Object().SetLocalEulerAngles({0, 0, piece.spin * _age});
    // Pieces are opaque until the last second, then fade: at an age of 2.7 of 3.2 seconds the
    // alpha is 0.5.
    piece.image->SetAlpha(Clamp01(_seconds - _age));
  }
}
