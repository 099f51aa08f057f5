#include "ui/kit/pointers.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/theme.h"

namespace ui {
namespace {

constexpr float kConnectorWidth = 6;
constexpr Color kUnlitConnector = Color::Rgb(0x5F7388), kPointedOut = Color::Rgb(0xC8D8E8);
// From the point that the hand taps to the bubble above it, or to the bubble below the hand.
constexpr float kBubbleAbove = 44, kBubbleBelow = 96;

// The other rectangle as `space` sees it, counted from the centre of `space`. It is rounded, so
// that scrolling does not make its followers lay themselves out again.
Rect RectSeenFrom(const RectTransform& space, const RectTransform& other) {
  const auto seen = [&](Vector2 corner) {
    return glm::round(space.ScreenToLocal(other.LocalToScreen(corner)) -
                      space.LocalRect().Center());
  };
  return Rect::FromCorners(seen(other.LocalRect().Min()), seen(other.LocalRect().Max()));
}

// On a wide button the hand keeps off the words in the middle, such as a price. It hangs below the
// point, so at the bottom of the screen it moves up to be seen whole.
Vector2 PlaceToTap(const Rect& control, float screenHeight) {
  constexpr float kFromEdge = 30, kHandHeight = 80;
  const Vector2 size = control.Size();
  const bool isWide = size.x > 2 * size.y;
  const Vector2 point =
      control.Center() + (isWide ? Vector2(size.x / 2 - kFromEdge, -size.y / 5) : Vector2());
  return {point.x, std::max(point.y, std::min(kHandHeight - screenHeight / 2, control.Max().y))};
}

void SpanLine(Image& line, Vector2 from, Vector2 to) {
  line.Rectangle().Place(Alignment::MiddleCenter, (from + to) / 2.f,
                         glm::abs(to - from) + kConnectorWidth);
}

}  // namespace

REGISTER_COMPONENT(TreeConnector);
REGISTER_COMPONENT(HandTip);

void TreeConnector::Connect(RectTransform& from, RectTransform& to, float cornersAt) {
  _from = &from;
  _to = &to;
  _cornersAt = cornersAt;
}

void TreeConnector::SetLit(bool lit, bool pointedOut) {
  const Color color = lit ? Theme::kGold : pointedOut ? kPointedOut : kUnlitConnector;
  for (Image* line : {_start.Get(), _middle.Get(), _end.Get()}) line->SetColor(color);
}

void TreeConnector::OnLateFrame() {
  if (!_from || !_to) return;
  const Rect from = RectSeenFrom(RectOf(*this), *_from), to = RectSeenFrom(RectOf(*this), *_to);
  const Vector2 start(from.Max().x, from.Center().y), end(to.Min().x, to.Center().y);
  const float turn = _cornersAt > 0 ? start.x + _cornersAt : (start.x + end.x) / 2;
  SpanLine(*_start, start, {turn, start.y});
  SpanLine(*_middle, {turn, start.y}, {turn, end.y});
  SpanLine(*_end, {turn, end.y}, end);
}

void HandTip::PointAt(RectTransform& target, std::string text) {
  _target = &target;
  _bubble->SetActive(!text.empty());
  _text->SetText(std::move(text));
}

void HandTip::Hide() {
  _target = nullptr;
  _pointer->SetActive(false);
}

void HandTip::OnLateFrame() {
  _pointer->SetActive(_target && _target->ActiveInHierarchy());
  if (!_pointer->ActiveSelf()) return;
  const Rect control = RectSeenFrom(RectOf(*this), *_target);
  const Vector2 point = PlaceToTap(control, RectOf(*this).Height());
  _pointer->SetAnchoredPosition(point);

  // The bubble stays inside the tip's own rectangle, and goes below the hand where it must.
  const Vector2 half = _bubble->Size() / 2.f;
  const Vector2 room = glm::max(RectOf(*this).Size() / 2.f - half - Theme::kGap, 0.f);
  const float aboveControl = control.Max().y - point.y + Theme::kGap;
  const float above = Clamp(aboveControl, kBubbleAbove, 2 * kBubbleAbove) + half.y;
  _bubble->SetAnchoredPosition({Clamp(point.x, -room.x, room.x) - point.x,
                                point.y + above <= room.y ? above : -kBubbleBelow - half.y});
}

}  // namespace ui
