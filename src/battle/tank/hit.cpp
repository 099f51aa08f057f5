/*
 * Works out from a shot's shell which skill it may trigger and what share of armour it ignores.
 */
#include "battle/tank/hit.h"

#include "data/gear/ammo_data.h"
#include "data/gear/skill_data.h"

bool ShotDamageSource::CanTriggetSkill(UniqueId skillId) const {
  return !skillId.IsEmpty() && _ammo && IdOf(_ammo->Skill()) == skillId;
}

float ShotDamageSource::ArmorPenetration() const {
  if (_ignoresArmor) return 1;
  return _ammo ? _ammo->ArmorPenetration() : 0;
}
