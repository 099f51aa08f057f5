#pragma once

#include "data/identified_definition.h"
#include "data/tanks/tank_attributes.h"

// What can lie on a map to be picked up: the battle's `Item::ItemType`.
enum class MapItemType {
  FixPackItem,
  SoftCurrencyItem,
  HardCurrencyItem,
  DamagePowerUpItem,
  FireRatePowerUpItem,
  ScoreItem,
  GasItem,
  None,
  NormalIntegral,
  SpecialIntegral
};

// A boost that a tank picks up on the map.
class PowerUpData final : public IdentifiedDefinition {
 public:
  // Not localized.
  const std::string& Title() const { return _title; }
  const Asset<Sprite>& Icon() const { return _icon; }
  MapItemType ItemType() const { return _itemType; }
  float ActiveTime() const { return _activeTime; }
  const TankAttributesChange& AttributesChange() const { return _attributesChange; }
  void SetAttributesChange(const TankAttributesChange& change) { _attributesChange = change; }

  void Check(ContentCheck& check) const override;

 private:
  std::string _title;
  Asset<Sprite> _icon;
  MapItemType _itemType{};
  float _activeTime = 0;
  TankAttributesChange _attributesChange;
  FIELDS_AND(IdentifiedDefinition, _title, _icon, _itemType, _activeTime, _attributesChange)
};
