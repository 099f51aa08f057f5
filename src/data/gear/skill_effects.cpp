/*
 * Writes the records of a skill's effects as text, each as its type name and labelled values in
 * brackets. `SkillData::ToString` passes most of these records on as a part of its own output, but
 * not the random regeneration and the random defence. A record inside another, such as the trigger
 * of a regeneration, is passed whole to the formatter. Nothing here changes a record.
 */
#include "data/gear/skill_effects.h"

std::string ModifierData::ToString() const {
  return FormatInvariant(
      "[ModifierData: Attributes={0}, PowerUpTime={1}, RadioSignal={2}, RadioJamming={3}, "
      "MapFOV={4}, MaxAccumulated={5},DroneAttributes={6}]",
      _attributes, _powerUpTime, _radioSignal, _radioJamming, _mapFOV, _maxAccumulated,
      _droneAttributes);
}

std::string DPSBalanceData::ToString() const {
  return FormatInvariant(
      "[DPSBalanceData: DesiredRPM={0}, DesiredDamage={1}, DPSBonus={2}, AllowFireHold={3}]",
      _desiredRPM, _desiredDamage, _DPSBonus, _allowFireHold);
}

std::string ChargeData::ToString() const {
  return FormatInvariant("[ChargeData: Type={0}, Time={1}]", _type, _time);
}

std::string RegenerationTrigger::ToString() const {
  return FormatInvariant("[RegenerationTrigger: Type={0}, Time={1}]", type, time);
}

std::string RegenerationData::ToString() const {
  return FormatInvariant("[RegenerationData: Trigger={0}, Interval={1}, Ratio={2}]", _trigger,
                         _interval, _ratio);
}

// Has the same labels as `RandomDefenseData`, so only the type name tells the two apart in the
// output.
std::string RandomRegenerationData::ToString() const {
  return FormatInvariant("[RandomRegenerationData: Weight={0}, Ratio={1}]", _weight, _ratio);
}

// The label `MaxArmorDamage` shows `_maxArmorRatioDamage`, so search the code for the field's name
// and not for the label.
std::string ProtectionData::ToString() const {
  return FormatInvariant("[ProtectionData: Chance={0}, Armor={1}, MaxArmorDamage={2}]", _chance,
                         _armor, _maxArmorRatioDamage);
}

std::string RandomDefenseData::ToString() const {
  return FormatInvariant("[RandomDefenseData: Weight={0}, Ratio={1}]", _weight, _ratio);
}

std::string HitData::ToString() const {
  return FormatInvariant("[HitData: ResetOnMiss={0}, ResetOnTargetChange={1}, ResetOnRespawn={2}]",
                         _resetOnMiss, _resetOnTargetChange, _resetOnRespawn);
}

std::string LifeSavingData::ToString() const {
  return FormatInvariant("[LifeSavingData: Count={0}, Time={1}]", _count, _time);
}

// Writes the template's path and not the template itself.
std::string SpecialAmmoData::ToString() const {
  return FormatInvariant("[SpecialAmmoData: AmmoTemplate={0}]", _ammoTemplate.Path());
}
