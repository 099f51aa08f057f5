#pragma once

#include "core/app/singleton.h"
#include "engine/world/event.h"

// The device's native code tells this object, by its name, what has come of a promotion.
class CrossRewardAdvertiserAndroidCallbackReceiver final
    : public Framework::AutoCreateManager<CrossRewardAdvertiserAndroidCallbackReceiver> {
 public:
  static constexpr std::string_view kInstanceName = "ZRVCrossRewardAdvertised";

  void getValueCallback(const std::string& returnValue);
  Event<const std::string&> Receive;
};

namespace App {

// Made at the first use, and replaceable.
Ref<CrossRewardAdvertiserAndroidCallbackReceiver>& CrossRewardAdvertisedAndroid();

}  // namespace App
