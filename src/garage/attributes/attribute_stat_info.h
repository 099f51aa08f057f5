#pragma once

#include "data/tanks/ui_attributes.h"
#include "garage/attributes/attribute_bar.h"

// The values that a row compares. Without `maxed`, the bar has no mark for the fully upgraded
// value.
struct AttributeComparison {
  UIAttributes current, compared;
  std::optional<UIAttributes> maxed;
  // Gains are shown in percent and not as values, as in the offer for the sum of all purchases.
  bool isRecharge = false;
};

// A tank's attribute in an `AttributesInfoWindow`.
class AttributeStatInfo final : public AttributeBar {
 public:
  UIAttrType UIAttributeType() const { return _attrType; }
  void SetType(UIAttrType type, bool shortName = false);
  static std::string GetFormattedValue(UIAttrType type, float value);

  void Setup(const AttributeComparison& comparison);
  // For an item: `effect` is what it does to this attribute, such as "10%", and may be empty. With
  // `showValue`, the difference that it makes to this tank stands behind it.
  void SetupEffect(const AttributeComparison& comparison, const std::string& effect,
                   bool showValue);
  // Shows only the text of the effect, without comparing a tank.
  void SetupDecorateAddition(const std::string& effect);
  // Has the bar show a percentage.
  void SetRechargeInfo(int percent);

 private:
  float BestValue() const override;
  void ShowMark(const std::optional<UIAttributes>& maxed);
  void ShowPlainGain(float gain, bool isRecharge);
  void ShowBonusGain(float gain, bool isRecharge);
  std::string Difference(float gain) const;

  UIAttrType _attrType = UIAttrType::Armor;
  Ref<RectTransform> _maxAttributeIndicator;
  FIELDS_AND(AttributeBar, _attrType, _maxAttributeIndicator)
};
