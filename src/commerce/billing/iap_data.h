#pragma once

#include "core/app/module_data.h"

namespace ZRV::Modules::IAPModule {

// The billing module's settings, for builds whose store asks for them. None are shipped.
struct IapData final : ModuleData {
  static IapData& Data() { return Shared<IapData>(); }

  std::string XiaomiAppId, ItemId, SubscriptionId, SubscriptionIdUpgrade;
  FIELDS(XiaomiAppId, ItemId, SubscriptionId, SubscriptionIdUpgrade)
};

}  // namespace ZRV::Modules::IAPModule
