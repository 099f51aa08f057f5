/*
 * Describes a drone as a definition and a player's hold on it as an item. The item keeps no drone
 * values of its own but reads them through `Data()`, so a value overridden on the definition also
 * shows in items made earlier. The drone's own attributes, the premium flag and the skill have
 * setters that override them; the templates and the VIP flag have none and reach another drone
 * through `CopyTo`. The factory refers to one drone and makes an item of it on request.
 */
#pragma once

#include "core/assets/asset_id.h"
#include "data/customs/timed_gear.h"
#include "data/gear/drone_attributes.h"
#include "data/store/claimable_factory_data.h"

// A companion that follows a tank, shoots, and makes it stronger.
class DronePowerUpData final : public TimedGearData {
 public:
  using Item = DroneItem;
  using Attributes = DroneAttributes;
  using DroneAttributesChange = ::DroneAttributesChange;
  using AttributesChangeCalculator = ChangeCalculator<DroneAttributesChange>;

  // Each call makes a new item that refers back to this definition.
  std::shared_ptr<DroneItem> CreateItem();
  // Leaves out `OrderIndex`.
  void CopyTo(DronePowerUpData& target) const;

  // A drone without a title key gets this fixed text instead of a lookup.
  std::string TitleCn() const override {
    return TitleKey() ? TimedGearData::TitleCn() : "droneTitleNull";
  }
  const Asset<ObjectTemplate>& Template() const { return _template; }
  const AssetSystem::ObjectTemplateId& GarageTemplate() const { return _garageTemplate; }
  int OrderIndex() const { return _orderIndex; }
  bool IsValid() const { return Bought(); }
  // A premium drone that costs a VIP nothing.
  bool VIPFree() const;

  // Despite its name, the drone's own values; `AttributesChange` is what it does to the tank.
  const DroneAttributes& BaseAttributesChange() const { return _baseAttributesChange; }
  // Replaces the whole record: to change one value, copy the current attributes, alter the copy
  // and pass it in.
  void SetBaseAttributesChange(const DroneAttributes& attributes) {
    _baseAttributesChange.Override(attributes);
  }
  bool RequiresPremium() const { return _requiresPremium; }
  void SetRequiresPremium(bool premium) { _requiresPremium.Override(premium); }
  const Def<SkillData>& DroneSkill() const { return _droneSkill; }
  void SetDroneSkill(Def<SkillData> skill) { _droneSkill.Override(std::move(skill)); }

  void Check(ContentCheck& check) const override;

 private:
  Asset<ObjectTemplate> _template;
  AssetSystem::ObjectTemplateId _garageTemplate;
  // The default has 0 rounds per minute, which `Check` rejects, so the data must supply a rate.
  Overridable<DroneAttributes> _baseAttributesChange;
  Overridable<bool> _requiresPremium;
  bool _vipFree = false;
  OverridableUnlessEmpty<Def<SkillData>> _droneSkill;
  int _orderIndex = 0;
  FIELDS_AND(TimedGearData, _template, _garageTemplate, _baseAttributesChange, _requiresPremium,
             _vipFree, _droneSkill, _orderIndex)
};

class DroneItem final : public TimedGearItem {
 public:
  explicit DroneItem(Def<DronePowerUpData> data) : TimedGearItem(data) {}

  // The constructor accepts only a drone's definition, so the type asked for here fits the stored
  // one.
  Def<DronePowerUpData> Data() const { return DataAs<DronePowerUpData>(); }
  const DroneAttributes& BaseAttributesChange() const { return Data()->BaseAttributesChange(); }
  const AssetSystem::ObjectTemplateId& GarageTemplate() const { return Data()->GarageTemplate(); }
  bool RequiresPremium() const { return Data()->RequiresPremium(); }
  bool IsValid() const { return Bought(); }
  // False while the player owns it for a limited time.
  bool VIPFree() const;
};

// Grants a drone.
class DronePowerUpFactoryData final : public ClaimableFactoryData, public IOverridable {
 public:
  // The getter hides the class of the same name here, so the type needs the leading `::`.
  const Def<::DronePowerUpData>& DronePowerUpData() const { return _dronePowerUpData; }
  void SetDronePowerUpData(Def<::DronePowerUpData> drone) {
    _dronePowerUpData.Override(std::move(drone));
  }
  ClaimableList GetClaimables() const override;

  void Check(ContentCheck& check) const override;

 private:
  OverridableUnlessEmpty<Def<::DronePowerUpData>> _dronePowerUpData;
  FIELDS(_dronePowerUpData)
};
