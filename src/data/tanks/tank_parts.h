// A tank's six parts and their upgrade steps.
#pragma once

#include <array>
#include <vector>

#include "core/types/uniquely_identified_list.h"
#include "data/interfaces.h"
#include "data/overridable.h"
#include "data/store/buyable_info.h"
#include "data/tanks/accessory_attributes.h"

enum class TankPartName { Turret, Muzzle, Chassis, Engine, Track, AccessoryWeapon };

// The order in which the parts are listed, and their changes multiplied.
inline constexpr std::array kTankParts{TankPartName::Muzzle,  TankPartName::Turret,
                                       TankPartName::Chassis, TankPartName::Track,
                                       TankPartName::Engine,  TankPartName::AccessoryWeapon};
// Without the accessory weapon, whose level counts towards nothing else.
inline constexpr std::span kMainTankParts = std::span(kTankParts).first<5>();

// One value for each part.
template <class T>
struct PerTankPart {
  const T& Muzzle() const { return _muzzle; }
  const T& Turret() const { return _turret; }
  const T& Chassis() const { return _chassis; }
  const T& Track() const { return _track; }
  const T& Engine() const { return _engine; }
  const T& AccessoryWeapon() const { return _accessoryWeapon; }

  auto& operator[](this auto& self, TankPartName name) {
    switch (name) {
      case TankPartName::Muzzle:
        return self._muzzle;
      case TankPartName::Turret:
        return self._turret;
      case TankPartName::Chassis:
        return self._chassis;
      case TankPartName::Track:
        return self._track;
      case TankPartName::Engine:
        return self._engine;
      case TankPartName::AccessoryWeapon:
        return self._accessoryWeapon;
    }
    throw ArgumentError("Invalid PartName");
  }

  T _muzzle{}, _turret{}, _chassis{}, _track{}, _engine{}, _accessoryWeapon{};
  FIELDS(_muzzle, _turret, _chassis, _track, _engine, _accessoryWeapon)
};

// `UpgradeLevels::Info`: the levels of a granted tank, or those that unlock something.
using TankPartLevelsInfo = PerTankPart<int>;

class TankPartUpgrade : public IOverridable {
 public:
  ::UniqueId UniqueId() const { return _uniqueId; }
  const BuyableInfo& BaseStoreInfo() const { return _storeInfo; }
  void SetBaseStoreInfo(BuyableInfo info) { _storeInfo.Override(std::move(info)); }
  const TankAttributesChange& AttributesChange() const { return _attributesChange; }
  void SetAttributesChange(const TankAttributesChange& change) {
    _attributesChange.Override(change);
  }
  const ::AccessoryWeaponAttributes& AccessoryWeaponAttributes() const {
    return _accessoryWeaponAttributes;
  }
  void SetAccessoryWeaponAttributes(const ::AccessoryWeaponAttributes& change) {
    _accessoryWeaponAttributes.Override(change);
  }

  void Check(ContentCheck& check) const;

 private:
  ::UniqueId _uniqueId;
  Overridable<TankAttributesChange> _attributesChange;
  Overridable<::AccessoryWeaponAttributes> _accessoryWeaponAttributes;
  Overridable<BuyableInfo> _storeInfo;
  FIELDS(_uniqueId, _attributesChange, _accessoryWeaponAttributes, _storeInfo)
};

// Level n is the n-th step; level 0 is the part as it comes.
class TankPart {
 public:
  using Upgrade = TankPartUpgrade;

  std::string Title() const { return _title ? _title.GetLocalized() : _titleString; }
  std::string TitleCn() const { return _title ? _title.GetLocalizedCn() : _titleString; }

  int Count() const { return static_cast<int>(_upgrades.size()); }
  auto begin(this auto& self) { return self._upgrades.begin(); }
  auto end(this auto& self) { return self._upgrades.end(); }
  // If the part has no such level, `Get` returns null, and the operator raises a range error.
  auto* Get(this auto& self, int level) {
    return level >= 1 && level <= self.Count() ? &self._upgrades[level - 1] : nullptr;
  }
  auto& operator[](this auto& self, int level) {
    if (auto* step = self.Get(level)) return *step;
    throw RangeError(fmt::format("The part has no level {}", level), "level");
  }

  // All steps up to that level, combined.
  TankAttributesChange GetAttributesChange(int upgradeLevel) const;
  AccessoryWeaponAttributes GetAccessoryWeaponAttributes(int upgradeLevel) const;
  // For display: the sum of the steps' biases, with the opposite sign for the replacement time.
  AccessoryWeaponAttributes GetAccessoryWeaponAttributesForAbs(int upgradeLevel) const;

  void Check(ContentCheck& check) const;

 private:
  std::span<const Upgrade> StepsUpTo(int level) const {
    return std::span(_upgrades).first(Clamp(level, 0, Count()));
  }

  std::string _titleString;
  LocalizationKey _title;
  std::vector<Upgrade> _upgrades;
  FIELDS(_titleString, _title, _upgrades)
};

class TankPartLevels;

// `TankData::PartCollection`.
class TankParts : public PerTankPart<TankPart> {
 public:
  using Part = TankPart;
  using UpgradeLevels = TankPartLevels;

  struct UniquePartNameLevel {
    ::UniqueId UniqueId;
    TankPartName Name{};
    int Level = 0;
  };

  // Where each step stands, by the step's id.
  const UniquelyIdentifiedList<UniquePartNameLevel>& AllUpgrades() const;

  void Check(ContentCheck& check) const;

 private:
  mutable std::optional<UniquelyIdentifiedList<UniquePartNameLevel>> _allUpgrades;
};
