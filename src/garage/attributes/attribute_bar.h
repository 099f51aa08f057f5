#pragma once

#include "engine/animation/curve.h"
#include "ui/widget.h"

// One row of an attribute panel: a value, its bar, and what would change it. The part of the bar
// that would be gained is green, and the part that would be lost is red.
class AttributeBar : public ui::Widget {
 public:
  // The share of the bar that a value fills. Small values get more than their share, so that the
  // first tanks' bars can be compared too.
  float FillOf(float value) const;

 protected:
  // The value at which the bar is full, unless the layout says otherwise.
  virtual float BestValue() const = 0;

  // `better` is whether the change is for the good, which for a waiting time is a lower value.
  void ShowBars(float current, float compared, bool better);
  void ShowGain(const std::string& text, Color color);
  void HideGain();

  // The least that a gain shows on the bar.
  static constexpr float kLeastGain = 0.02f;

  Curve _statsCurve{{{0, 0}, {0.25f, 0.42f}, {1, 1}}};
  float _minAttrValue = 0, _maxAttrValue = 0;
  Ref<Image> _currentSlider, _comparingSlider, _icon;
  Ref<Text> _attributeGain, _currentAttribute, _name;
  Color _green, _red, _valueGreen;
  FIELDS(_minAttrValue, _maxAttrValue, _currentSlider, _comparingSlider, _icon, _attributeGain,
         _currentAttribute, _name, _green, _red, _valueGreen)

 private:
  void Defaults() override;

  mutable float _bestValue = 0;
};
