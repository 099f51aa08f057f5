#pragma once

#include "battle/drones/drone_hit.h"
#include "core/definitions/def.h"
#include "core/types/modifiers.h"
#include "data/fwd.h"
#include "data/gear/drone_attributes.h"
#include "engine/base/pending.h"
#include "engine/netplay/network_object.h"

class DroneBulletBase;

// The drone that fights beside a tank in a room; each life has a new one. Its skills stand below
// its object, on the server too. They write into the tank under their definition's id, so they must
// be cleared when it departs, before the next drone's are added.
class DroneController : public NetworkObject {
 public:
  // Only those that are drone skills.
  void AddSkill(const std::vector<Def<SkillData>>& skills) { Pending("drones"); }
  void ClearSkill() { Pending("drones"); }

  // After each calculation of its damage.
  Event<DroneHit&> EventPostCalculateDamageInterceptor;
  // The entries add up.
  Modifiers::EagerModifier<UniqueId, DroneAttributesChange> SkillAttributeModifiers{
      Modifiers::AdditionCumulativeCalculator(DroneAttributesChange::One)};
  // In place of its own bullet.
  Ref<DroneBulletBase> MissileExt;
};
