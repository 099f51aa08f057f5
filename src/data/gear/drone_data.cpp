/*
 * Creates, copies and checks drones, and decides whether one is free for a VIP. That decision has
 * two layers: the definition looks at its own flags and prices, and the item first rules out a
 * drone held for a limited time. The factory turns the drone it refers to into a fresh item to
 * claim.
 */
#include "data/gear/drone_data.h"

#include "core/definitions/definition_class.h"
#include "core/server_clock.h"
#include "data/content_check.h"
#include "data/definition_host.h"

REGISTER_DEFINITION(DronePowerUpData);
REGISTER_DEFINITION(DronePowerUpFactoryData);

std::shared_ptr<DroneItem> DronePowerUpData::CreateItem() {
  return std::make_shared<DroneItem>(this);
}

void DronePowerUpData::CopyTo(DronePowerUpData& target) const {
  CopyGearTo(target);
  target._garageTemplate = _garageTemplate;
  target._template = _template;
  target._vipFree = _vipFree;
  // These three go through the target's setters, so they arrive there as overrides, unlike the
  // fields assigned directly above.
  target.SetBaseAttributesChange(BaseAttributesChange());
  target.SetRequiresPremium(RequiresPremium());
  target.SetDroneSkill(DroneSkill());
}

bool DronePowerUpData::VIPFree() const {
  constexpr std::array kCurrencies{Currency::Hard, Currency::Soft, Currency::TankShred,
                                   Currency::PointCurrency};
  // The flag alone is not enough: without premium, or with a cost of 1 or more in one of these
  // currencies, the answer is false.
  return _vipFree && RequiresPremium() &&
         std::ranges::all_of(kCurrencies, [this](Currency currency) {
           return BaseStoreInfo().GetCost(currency) < 1;
         });
}

void DronePowerUpData::Check(ContentCheck& check) const {
  TimedGearData::Check(check);
  // `ReloadTime` divides 60 by this value, so it must not be 0.
  check.Above("_baseAttributesChange._roundsPerMinute", BaseAttributesChange().RoundsPerMinute(),
              0);
}

bool DroneItem::VIPFree() const {
  // The server grants "for ever" as more than ten years.
  constexpr TimeSpan kForEver = TimeSpan::FromDays(3650);
  const auto owned = DataItemExtensions::FirstOrDefault(DefinitionHost::Current().Items(), Data());
  // A drone that is not owned, or whose entry has an empty id, is not rented. With 30 days left it
  // is rented; with 3650 days or more it counts as owned for ever.
  const bool rented =
      owned && !owned->Id().IsEmpty() && owned->ExpireTime() - ServerClock::Now() < kForEver;
  return !rented && Data()->VIPFree();
}

ClaimableList DronePowerUpFactoryData::GetClaimables() const {
  // Inside this class the name is the getter, not the drone's constructor.
  if (!DronePowerUpData()) return {};
  return {DronePowerUpData()->CreateItem()};
}

void DronePowerUpFactoryData::Check(ContentCheck& check) const {
  check.Required("_dronePowerUpData", DronePowerUpData());
}
