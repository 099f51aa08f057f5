#pragma once

#include <memory>
#include <vector>

#include "data/tanks/ui_attributes.h"
#include "garage/attributes/attribute_bar.h"

class BuyablePartUpgrade;

// A value of the accessory weapon, now and with the next upgrade.
class AccessoryWeaponAttributeStatInfo final : public AttributeBar {
 public:
  using Type = UIAccessoryWeaponAttributeType;
  struct Comparison {
    UIAccessoryWeaponAttribute current, compared;
    // For the replacement time: the effect of the upgrades, which grows while the time shrinks.
    UIAccessoryWeaponAttribute currentTime, comparedTime;
  };

  Type AttrType() const { return _attrType; }
  void SetAttrType(Type type);
  static std::string GetFormattedValue(Type type, float value);
  void Setup(const Comparison& comparison);

 private:
  float BestValue() const override;

  Type _attrType = Type::Null;
  FIELDS_AND(AttributeBar, _attrType)
};

// The accessory weapon beside the upgrade that is being looked at. A weapon that is still locked
// shows no gain.
class AccessoryWeaponInfoWindow final : public ui::Widget {
 public:
  void SetupUpgrade(const std::shared_ptr<TankItem>& selected,
                    const std::shared_ptr<BuyablePartUpgrade>& upgrade);

 private:
  void Defaults() override;
  void OnAssembled() override;

  std::vector<Ref<AccessoryWeaponAttributeStatInfo>> _attributeStatInfos;
  FIELDS(_attributeStatInfos)
};
