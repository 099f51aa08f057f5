/*
 * Applies the purchase discount of the current VIP level to prices and to the text that announces
 * it.
 */
#include "profile/vip_prices.h"

#include "core/utils/prices.h"
#include "data/definition_host.h"
#include "data/progress/vip_level_data.h"
#include "profile/profile_host.h"

namespace Utils {
namespace {

float VipFactor() {
  const Def<VipLevelData> level = DefinitionHost::Current().VipLevel();
  // A factor of 1 leaves a price as it is when no level is known.
  return level ? level->PurchaseVipDiscount() : 1;
}

}  // namespace

int VipDisCountPrice(int price) {
  // Calls the overload with two arguments, not itself.
  return DefinitionHost::Current().HasVip() ? VipDisCountPrice(price, VipFactor()) : price;
}

std::string GetOffString(const LocalizationKey& key) {
  return key.GetLocalized(DiscountPercent(VipFactor()));
}

std::string GetOffString() {
  return DefinitionHost::Current().HasVip() ? GetOffString(ProfileHost::Current().StoreOffKey())
                                            : "";
}

}  // namespace Utils
