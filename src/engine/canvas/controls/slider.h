#pragma once

#include "engine/canvas/controls/control.h"

namespace engine {

// A value in a range; one that is not interactable serves as a bar.
class Slider : public Control, public IDragHandler {
 public:
  enum class Direction { Rightward, Leftward, Upward, Downward };

  // For every real change, also one made by code or by a new range.
  Hook<float> Changed;

  // A bar looks the same as a slider.
  Slider() { lockedTint = Color::White(); }

  // The value is clamped, so set the range first.
  float Value() const { return _value; }
  void SetValue(float value);
  void SetValueSilently(float value);
  float NormalizedValue() const { return InverseLerp(_minValue, _maxValue, _value); }
  void SetNormalizedValue(float share) { SetValue(Lerp(_minValue, _maxValue, share)); }

  float MinValue() const { return _minValue; }
  float MaxValue() const { return _maxValue; }
  void SetRange(float min, float max);
  void SetMinValue(float min) { SetRange(min, _maxValue); }
  void SetMaxValue(float max) { SetRange(_minValue, max); }
  bool WholeNumbers() const { return _wholeNumbers; }
  void SetWholeNumbers(bool whole);
  void SetDirection(Direction direction);

  // The slider moves their anchors within their parents. Either may be missing.
  RectTransform* FillRect() const { return _fillRect.Get(); }
  RectTransform* HandleRect() const { return _handleRect.Get(); }
  void SetParts(RectTransform* fill, RectTransform* handle);

  void OnPointerDown(const PointerEvent& event) override;
  bool WantsDrag(const PointerEvent& event) const override { return AcceptsInput(); }
  void OnDrag(const PointerEvent& event) override { MoveTo(event.position); }

 protected:
  void OnAssembled() override;

 private:
  Axis::Index Along() const;
  bool IsReversed() const;
  void MoveTo(Vector2 screen);
  void ShowValue();

  float _value = 0, _minValue = 0, _maxValue = 1;
  bool _wholeNumbers = false;
  Direction _direction = Direction::Rightward;
  Optional<RectTransform> _fillRect, _handleRect;
  FIELDS_AND(Control, _value, _minValue, _maxValue, _wholeNumbers, _direction, _fillRect,
             _handleRect, Changed)
};

}  // namespace engine
