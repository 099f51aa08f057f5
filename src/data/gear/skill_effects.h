// The numbers of a skill, one record for each kind of effect. A skill's controller in the battle
// reads the few that it needs. Times are in seconds.
#pragma once

#include "core/types/ranges.h"
#include "data/gear/drone_attributes.h"
#include "data/interfaces.h"
#include "data/tanks/tank_attributes.h"

// Bundles the changes that one modifier makes: to the tank, to its drone, and to four single
// values that are each a ScaleBias. The two larger records are handed out by reference, so what a
// caller keeps of them must not outlive this one.
struct ModifierData {
  const TankAttributesChange& Attributes() const { return _attributes; }
  ScaleBias PowerUpTime() const { return _powerUpTime; }
  ScaleBias RadioSignal() const { return _radioSignal; }
  ScaleBias RadioJamming() const { return _radioJamming; }
  ScaleBias MapFOV() const { return _mapFOV; }
  const DroneAttributesChange& DroneAttributes() const { return _droneAttributes; }
  int MaxAccumulated() const { return _maxAccumulated; }
  std::string ToString() const;

  TankAttributesChange _attributes;
  ScaleBias _powerUpTime;
  ScaleBias _radioSignal;
  ScaleBias _radioJamming;
  ScaleBias _mapFOV;
  DroneAttributesChange _droneAttributes;
  // Starts at 1, not 0, so a modifier whose data says nothing about it still counts once.
  int _maxAccumulated = 1;
  // A new member has to be named here as well as declared, since code that walks the fields of a
  // type goes by this list.
  FIELDS(_attributes, _powerUpTime, _radioSignal, _radioJamming, _mapFOV, _droneAttributes,
         _maxAccumulated)
};

// One of several modifiers to draw from.
struct RandomModifierData {
  ::UniqueId UniqueId() const { return _uniqueId; }
  // The leading :: is needed, because the getter of the same name hides the type inside this
  // struct.
  const ::ModifierData& ModifierData() const { return _modifierData; }
  float Weight() const { return _weight; }

  ::UniqueId _uniqueId;
  ::ModifierData _modifierData;
  float _weight = 0;
  FIELDS(_uniqueId, _modifierData, _weight)
};

// Trades rate of fire for damage.
struct DPSBalanceData {
  int DesiredRPM() const { return _desiredRPM; }
  int DesiredDamage() const { return _desiredDamage; }
  float DPSBonus() const { return _DPSBonus; }
  bool AllowFireHold() const { return _allowFireHold; }
  std::string ToString() const;

  int _desiredRPM = 0;
  int _desiredDamage = 0;
  // Stored beside the two desired values, not worked out from them.
  float _DPSBonus = 0;
  bool _allowFireHold = false;
  FIELDS(_desiredRPM, _desiredDamage, _DPSBonus, _allowFireHold)
};

// More damage, by chance.
struct DamageMultiplierData {
  // Passed on as stored. In this header it is Parry's getters that divide by 100, so take care
  // when copying numbers between the two.
  float Chance() const { return _chance; }
  int Count() const { return _count; }
  float DamageMultiplier() const { return _damageMultiplier; }
  float Timer() const { return _timer; }

  float _chance = 0;
  int _count = 0;
  // The neutral factor would be 1. At the starting 0, a product with it is 0 until the number is
  // authored.
  float _damageMultiplier = 0;
  float _timer = 0;
  FIELDS(_chance, _count, _damageMultiplier, _timer)
};

// More damage after a number of attacks.
struct PoisedData {
  int AttackCount() const { return _attackCount; }
  float Radius() const { return _radius; }
  float DamageMultiplier() const { return _damageMultiplier; }

  int _attackCount = 0;
  float _radius = 0;
  float _damageMultiplier = 0;
  FIELDS(_attackCount, _radius, _damageMultiplier)
};

// Grows with the armour that is missing.
struct DamageScalingData {
  // These two getters are named differently from their fields, so search for both names when
  // tracing a number.
  float MaximumSpeedIncrease() const { return _maxSpeedIncrease; }
  float MaxArmorMissingToScale() const { return _maxArmorMissingValueToScale; }

  float _maxSpeedIncrease = 0;
  float _maxArmorMissingValueToScale = 0;
  FIELDS(_maxSpeedIncrease, _maxArmorMissingValueToScale)
};

// None comes first and has the value 0. ChargeData starts with it.
enum class ChargeType { None, IdleTime };

// Type and time are read as a pair: None with 0 seconds is what a record holds until it is
// authored.
struct ChargeData {
  ChargeType Type() const { return _type; }
  float Time() const { return _time; }
  std::string ToString() const;

  ChargeType _type = ChargeType::None;
  float _time = 0;
  FIELDS(_type, _time)
};

// The skill's own cool-down.
struct Cd {
  float ColdTime() const { return _cdTime; }

  float _cdTime = 0;
  FIELDS(_cdTime)
};

enum class RegenerationTriggerType { None, IdleReload, TimeWithoutDamage };

// Joins the kind of trigger with the seconds that go with it. Both are read as plain members, and
// RegenerationData passes the pair on whole.
struct RegenerationTrigger {
  std::string ToString() const;

  RegenerationTriggerType type = RegenerationTriggerType::None;
  float time = 0;
  FIELDS(type, time)
};

struct RegenerationData {
  // Returns a copy, so changing its fields leaves this record as it was.
  RegenerationTrigger Trigger() const { return _trigger; }
  float Interval() const { return _interval; }
  float Ratio() const { return _ratio; }
  std::string ToString() const;

  RegenerationTrigger _trigger;
  // 0 is the starting value, so code that divides by the interval or steps time with it has to
  // rule that out.
  float _interval = 0;
  float _ratio = 0;
  FIELDS(_trigger, _interval, _ratio)
};

// One entry of a weighted draw. RandomDefenseData has the same shape but is a type of its own, so
// the compiler keeps the two apart.
struct RandomRegenerationData {
  float Weight() const { return _weight; }
  float Ratio() const { return _ratio; }
  std::string ToString() const;

  float _weight = 0;
  float _ratio = 0;
  FIELDS(_weight, _ratio)
};

struct ProtectionData {
  float Chance() const { return _chance; }
  FloatRange Armor() const { return _armor; }
  float MaxArmorRatioDamage() const { return _maxArmorRatioDamage; }
  std::string ToString() const;

  float _chance = 0;
  FloatRange _armor;
  // Read as a ratio, 1 is the whole, so the starting value sets no limit below that.
  float _maxArmorRatioDamage = 1;
  FIELDS(_chance, _armor, _maxArmorRatioDamage)
};

struct RandomDefenseData {
  float Weight() const { return _weight; }
  float Ratio() const { return _ratio; }
  std::string ToString() const;

  float _weight = 0;
  float _ratio = 0;
  FIELDS(_weight, _ratio)
};

// The chance to parry, and the share of the hit that is parried; both stored in percent.
struct Parry {
  // The cast has to come before the division: a stored 25 gives 0.25, while 25 / 100 in ints would
  // be 0.
  float RandomParam() const { return static_cast<float>(_randomParam) / 100; }
  float Percent() const { return static_cast<float>(_parryPercent) / 100; }

  int _randomParam = 0, _parryPercent = 0;
  FIELDS(_randomParam, _parryPercent)
};

// When a skill that counts hits starts over.
struct HitData {
  bool ResetOnMiss() const { return _resetOnMiss; }
  bool ResetOnTargetChange() const { return _resetOnTargetChange; }
  bool ResetOnRespawn() const { return _resetOnRespawn; }
  std::string ToString() const;

  // The three switches are independent and start off, so an unauthored record asks for no reset.
  bool _resetOnMiss = false;
  bool _resetOnTargetChange = false;
  bool _resetOnRespawn = false;
  FIELDS(_resetOnMiss, _resetOnTargetChange, _resetOnRespawn)
};

// Surviving a deadly hit.
struct LifeSavingData {
  int Count() const { return _count; }
  float Time() const { return _time; }
  std::string ToString() const;

  int _count = 0;
  float _time = 0;
  FIELDS(_count, _time)
};

// Removing harmful effects.
struct HealsDiseaseData {
  bool HealsDisease() const { return _healsDisease; }
  float Time() const { return _time; }

  bool _healsDisease = false;
  float _time = 0;
  FIELDS(_healsDisease, _time)
};

// A lone switch, still a record of its own, so that a skill can carry it like the other effects.
struct AdditionPowerUpSlotData {
  bool Unlock4thSlot() const { return _unlock4thSlot; }

  bool _unlock4thSlot = false;
  FIELDS(_unlock4thSlot)
};

// Refers to the ammo by its template asset. FindMissingContent looks such a field up by its path,
// without loading it, and complains if nothing is there.
struct SpecialAmmoData {
  const Asset<ObjectTemplate>& AmmoTemplate() const { return _ammoTemplate; }
  std::string ToString() const;

  Asset<ObjectTemplate> _ammoTemplate;
  FIELDS(_ammoTemplate)
};
