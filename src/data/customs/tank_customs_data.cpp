#include "data/customs/tank_customs_data.h"

#include "core/definitions/definition_class.h"
#include "core/server_clock.h"
#include "data/content_check.h"

REGISTER_DEFINITION(TankCustomsData);
REGISTER_DEFINITION(TankDecalData);
REGISTER_DEFINITION(TankPatternData);
REGISTER_DEFINITION(TankCustomsFactoryData);

void TankCustomsData::CopyTo(TankCustomsData& target) const {
  CopyGearTo(target);
  target._texturePath = _texturePath;
  target._limitedTimeOffer = _limitedTimeOffer;
}

TimeSpan TankCustomsData::RemainingTime() const {
  return _limitedTimeOffer.RemainingTime(ServerClock::Now());
}

bool TankCustomsData::IsValid() const {
  return _limitedTimeOffer.IsValid(ServerClock::Now()) || Bought();
}

std::shared_ptr<TankCustomsItem> TankDecalData::CreateItem() { return CreateDecalItem(); }

std::shared_ptr<TankDecalItem> TankDecalData::CreateDecalItem() {
  return std::make_shared<TankDecalItem>(this);
}

std::shared_ptr<TankCustomsItem> TankPatternData::CreateItem() { return CreatePatternItem(); }

std::shared_ptr<TankPatternItem> TankPatternData::CreatePatternItem() {
  return std::make_shared<TankPatternItem>(this);
}

ClaimableList TankCustomsFactoryData::GetClaimables() const {
  if (!TankCustomsData()) return {};
  return {TankCustomsData()->CreateItem()};
}

void TankCustomsFactoryData::Check(ContentCheck& check) const {
  check.Required("_tankCustomsData", TankCustomsData());
}
