#include "engine/canvas/controls/slider.h"

#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Slider);

void Slider::SetValue(float value) {
  const float before = _value;
  SetValueSilently(value);
  if (_value != before) Changed.Raise(_value);
}

void Slider::SetValueSilently(float value) {
  _value = std::isnan(value) ? _minValue : Clamp(value, _minValue, _maxValue);
  if (_wholeNumbers) _value = std::nearbyint(_value);
  ShowValue();
}

void Slider::SetRange(float min, float max) {
  _minValue = min;
  _maxValue = max;
  SetValue(_value);
}

void Slider::SetWholeNumbers(bool whole) {
  _wholeNumbers = whole;
  SetValue(_value);
}

void Slider::SetDirection(Direction direction) {
  _direction = direction;
  ShowValue();
}

void Slider::SetParts(RectTransform* fill, RectTransform* handle) {
  _fillRect = fill;
  _handleRect = handle;
  ShowValue();
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Control::OnPointerDown(event);
  MoveTo(event.position);
}

void Slider::OnAssembled() {
  Control::OnAssembled();
  SetValueSilently(_value);
}

Axis::Index Slider::Along() const {
  return _direction == Direction::Rightward || _direction == Direction::Leftward ? Axis::Horizontal
                                                                                 : Axis::Vertical;
}

bool Slider::IsReversed() const {
  return _direction == Direction::Leftward || _direction == Direction::Downward;
}

void Slider::MoveTo(Vector2 screen) {
  if (!AcceptsInput()) return;
  const RectTransform* part = _handleRect ? HandleRect() : FillRect();
  const RectTransform& track =
      part && part->ParentRectangle() ? *part->ParentRectangle() : Rectangle();
  const Rect area = track.LocalRect();
  const float share =
      InverseLerp(area.Min()[Along()], area.Max()[Along()], track.ScreenToLocal(screen)[Along()]);
  SetNormalizedValue(IsReversed() ? 1 - share : share);
}

void Slider::ShowValue() {
  auto span = [axis = Along()](RectTransform* part, float from, float to) {
    Vector2 min(0), max(1);
    min[axis] = from;
    max[axis] = to;
    if (part) part->SetAnchors(min, max);
  };
  const float at = IsReversed() ? 1 - NormalizedValue() : NormalizedValue();
  span(FillRect(), IsReversed() ? at : 0, IsReversed() ? 1 : at);
  span(HandleRect(), at, at);
}

}  // namespace engine
