#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/graphics/texture.h"
#include "support/ui/inspection/checks.h"
#include "ui/build/dressing.h"

namespace ui {
namespace {

// How far a frame reaches over what it surrounds, in canvas units.
constexpr float kLeastFrame = 2;

const ShownObject* ParentOf(const ScreenContents& screen, const ShownObject& shown) {
  const auto before = std::span(screen.objects.data(), &shown) | std::views::reverse;
  const auto parent = std::ranges::find(before, shown.object->Parent(), &ShownObject::object);
  return parent == before.end() ? nullptr : &*parent;
}

// A surface that reaches over its parent on all sides is a frame around it, or its light. A sprite
// that does so is the thing itself.
bool Surrounds(const ShownObject& frame, const ShownObject& parent, float unit) {
  const auto sprite = dynamic_cast<const Image&>(*frame.graphic).GetSprite().Get();
  return (!sprite || sprite->IsSliced()) && !parent.box.IsEmpty() &&
         Excess(parent.box, frame.box) < -kLeastFrame * unit;
}

// Looks at points all over the parent, but for its edge. What stands on the frame hides some.
void CheckFrame(ScreenContents& screen, const ShownObject& frame) {
  constexpr int kPoints = 5;
  const ShownObject* parent = ParentOf(screen, frame);
  if (!parent || !Surrounds(frame, *parent, screen.unit)) return;
  const std::span below(parent, &frame), above(&frame + 1, &screen.objects.back() + 1);
  int hidden = 0;
  for (int i = 0; i < kPoints * kPoints; ++i) {
    const Vector2 share = 0.2f + 0.15f * Vector2(i % kPoints, i / kPoints);
    const Vector2 pixel = parent->box.Min() + parent->box.Size() * share;
    hidden += OpacityOf({&frame, 1}, pixel) > 0.6f && OpacityOf(above, pixel) < 0.5f &&
              OpacityOf(below, pixel) > 0.5f;
  }
  if (4 * hidden > kPoints * kPoints)
    screen.Report(frame, Flaw::Filled, "hides what it should frame");
}

}  // namespace

void CheckPictures(ScreenContents& screen) {
  for (const ShownObject& shown : screen.objects) {
    if (!shown.graphic || !shown.IsSeen() || shown.graphic->Alpha() <= 0) continue;
    const auto checkShipped = [&](const auto& asset) {
      if (asset && !asset.Get())
        screen.Report(shown, Flaw::StandIn, fmt::format("there is no picture {}", asset.Path()));
    };
    if (const auto* raw = dynamic_cast<RawImage*>(shown.graphic)) checkShipped(raw->GetTexture());
    if (const auto* image = dynamic_cast<Image*>(shown.graphic)) {
      checkShipped(image->GetSprite());
      if (IsStandIn(image->GetSprite()))
        screen.Report(shown, Flaw::StandIn, "neither the layout nor code has chosen its picture");
      CheckFrame(screen, shown);
    }
  }
}

}  // namespace ui
