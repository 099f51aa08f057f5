/*
 * Turns the raw texts and numbers of the shop records into values that callers can act on. The
 * date getters build a LimitedTimeOffer from both texts at the moment of the call and store
 * nothing, so a changed text shows at the next call. Mission and limit kinds are likewise worked
 * out anew, with login and NotLimit as the fallbacks.
 */
#include "metagame/records/events/integral_shop.h"

#include "core/types/time_records.h"
#include "engine/base/enum_names.h"

namespace HandlerResponses {

using Utils::LimitedTimeOffer;

std::optional<DateTime> IntegralShopMetadata::StartDate() const {
  return LimitedTimeOffer(startDate, endDate).StartDate();
}
std::optional<DateTime> IntegralShopMetadata::EndDate() const {
  return LimitedTimeOffer(startDate, endDate).EndDate();
}
std::optional<DateTime> IntegralStore::StartDate() const {
  return LimitedTimeOffer(startDate, endDate).StartDate();
}
std::optional<DateTime> IntegralStore::EndDate() const {
  return LimitedTimeOffer(startDate, endDate).EndDate();
}

IntegralMissionType IntegralMission::TypeData() const {
  // The comparison relies on the order of the enum: integralWarMVP (5) lies below
  // integralWarColletToken (6) and is kept, while kills parses but comes later and becomes login.
  const auto kind = ParseEnum<IntegralMissionType>(type);
  return kind && *kind <= IntegralMissionType::integralWarColletToken ? *kind
                                                                      : IntegralMissionType::login;
}

IntegralStoreLimitType IntegralStoreLimit::GetLimitType() const {
  // The daily limit wins when both are set: dailyLimitNum 2 and limitNum 5 give DailyLimit. Zero
  // and negative numbers count as no limit.
  if (dailyLimitNum >= 1) return IntegralStoreLimitType::DailyLimit;
  return limitNum >= 1 ? IntegralStoreLimitType::ActivityLimit : IntegralStoreLimitType::NotLimit;
}

}  // namespace HandlerResponses
