/*
 * Applies the gain unlocked by main parts at their maximum levels to the tank's maxed attributes.
 */
#include "data/tanks/fully_upgraded.h"

#include "data/tanks/tank_item.h"

TankAttributes FullyUpgraded(const TankItem& tank) {
  TankPartLevels levels(tank.Parts());
  for (const TankPartName part : kMainTankParts) levels.Set(part, levels.GetMaxLevel(part));
  return tank.MaxedAttributes() * tank.Data()->UpgradeAttributeGain().GetAttributesChange(levels);
}
