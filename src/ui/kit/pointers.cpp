#include "ui/kit/pointers.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/kit/animate.h"
#include "ui/theme.h"

namespace ui {
namespace {

constexpr float kConnectorWidth = 6;
constexpr Color kUnlitConnector = Color::Rgb(0x5F7388), kPointedOut = Color::Rgb(0xC8D8E8);
// From the point that the hand taps to the bubble on the other side, or to the one behind the hand.
constexpr float kBesideFinger = 44, kBehindHand = 96;

// The other rectangle as `space` sees it, counted from the centre of `space`. It is rounded, so
// that scrolling does not make its followers lay themselves out again.
Rect RectSeenFrom(const RectTransform& space, const RectTransform& other) {
  const auto seen = [&](Vector2 corner) {
    return glm::round(space.ScreenToLocal(other.LocalToScreen(corner)) -
                      space.LocalRect().Center());
  };
  return Rect::FromCorners(seen(other.LocalRect().Min()), seen(other.LocalRect().Max()));
}

struct Tap {
  Vector2 point;
  bool fromAbove = false;
};

// On a wide button only the fingertip lies, in the middle of an edge: the words, such as a price,
// stay in sight. The hand hangs below that point. Where the screen ends there, it comes from above,
// or moves up on a button that is not wide.
Tap PlaceToTap(const Rect& control, float screenHeight) {
  constexpr float kHandHeight = 80, kFingertip = 0.12f;
  const float lowest = kHandHeight - screenHeight / 2;
  const Vector2 center = control.Center();
  if (control.width <= 2 * control.height)
    return {{center.x, std::max(center.y, std::min(lowest, control.Max().y))}};
  const float inside = control.height * kFingertip, below = control.Min().y + inside;
  if (below >= lowest) return {{center.x, below}};
  return {{center.x, control.Max().y - inside}, true};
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

void HandTip::Stir() const {
  if (_pointer->ActiveInHierarchy()) Animate(_pointer->Object(), "bump");
}

void HandTip::OnLateFrame() {
  _pointer->SetActive(_target && _target->ActiveInHierarchy());
  if (!_pointer->ActiveSelf()) return;
  const Rect control = RectSeenFrom(RectOf(*this), *_target);
  const auto [point, fromAbove] = PlaceToTap(control, RectOf(*this).Height());
  _pointer->SetAnchoredPosition(point);
  _arm->Object().SetLocalEulerAngles({0, 0, fromAbove ? 180.f : 0.f});

  // The bubble stays inside the tip's own rectangle, and goes below the hand where it must.
  const Vector2 half = _bubble->Size() / 2.f;
  const Vector2 room = glm::max(RectOf(*this).Size() / 2.f - half - Theme::kGap, 0.f);
  const float aboveControl = control.Max().y - point.y + Theme::kGap;
  const float above =
      half.y + (fromAbove ? kBehindHand : Clamp(aboveControl, kBesideFinger, 2 * kBesideFinger));
  _bubble->SetAnchoredPosition({Clamp(point.x, -room.x, room.x) - point.x,
                                point.y + above <= room.y ? above : -kBehindHand - half.y});
}

}  // namespace ui
