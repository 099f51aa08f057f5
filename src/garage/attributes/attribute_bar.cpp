/*
 * Turns values into bar lengths and draws the two overlaid bars and the gain text of an attribute
 * row. Derived rows call `FillOf` first and pass the resulting shares to `ShowBars`.
 */
#include "garage/attributes/attribute_bar.h"

#include "app/menu_flags.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "ui/theme.h"

void AttributeBar::Defaults() {
  _green = ui::Theme::kGreen;
  _red = ui::Theme::kRed;
  _valueGreen = *ui::Theme::ColorNamed("lime");
}

float AttributeBar::FillOf(float value) const {
  // The best value is worked out once and then kept, because `BestValue` may walk the whole
  // catalogue. A row must therefore know its type before its first call.
  if (_bestValue <= 0) _bestValue = _maxAttrValue > _minAttrValue ? _maxAttrValue : BestValue();
  // Guards the division below against an empty range.
  if (_bestValue <= _minAttrValue) return 0;
  // With a range of 0 to 400, the value 100 lies at 0.25, which the default curve lifts to 0.42.
  return Clamp01(
      _statsCurve.Evaluate(Clamp01((value - _minAttrValue) / (_bestValue - _minAttrValue))));
}

// The shorter bar is drawn over the longer one, which tells the difference by its colour.
void AttributeBar::ShowBars(float current, float compared, bool better) {
  const float least = std::min(current, compared);
  const float most = std::max(current, compared);
  const bool differ = current != compared;
  _currentSlider->SetFillAmount(least);
  // A small difference is widened to stay visible: 0.5 against 0.505 is drawn up to 0.52. Equal
  // values leave the bar empty.
  _comparingSlider->SetFillAmount(!differ ? 0 : std::max(most, std::min(least + kLeastGain, 1.f)));
  _comparingSlider->SetColor(!better ? _red : App::IsAddAttribute() ? _valueGreen : _green);
}

void AttributeBar::ShowGain(const std::string& text, Color color) {
  _attributeGain->SetActive(true);
  _attributeGain->SetText(text);
  _attributeGain->SetColor(color);
}

void AttributeBar::HideGain() {
  _attributeGain->SetActive(false);
  _comparingSlider->SetFillAmount(0);
}
