#include "data/customs/tank_trail_data.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(TankTrailData);

std::shared_ptr<TankTrailItem> TankTrailData::CreateItem() {
  return std::make_shared<TankTrailItem>(this);
}

void TankTrailData::CopyTo(TankTrailData& target) const {
  CopyGearTo(target);
  target._template = _template;
}
