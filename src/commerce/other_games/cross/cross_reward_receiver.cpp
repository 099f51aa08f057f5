/*
 * Hands a string from the device's native code to the handlers of `Receive`, and drops it when
 * there are none. The slot is filled with the singleton whenever it is found empty, so a
 * replacement put there stays.
 */
#include "commerce/other_games/cross/cross_reward_receiver.h"

#include "app/per_world.h"
#include "engine/base/log.h"

void CrossRewardAdvertiserAndroidCallbackReceiver::getValueCallback(
    const std::string& returnValue) {
  Log::Info("[CrossRewardAndroid] Calling callbacks");
  if (!Receive.HasHandlers()) return;
  Log::Info("[CrossRewardAndroid] Callback not null, returnValue: {}", returnValue);
  Receive.Raise(returnValue);
}

Ref<CrossRewardAdvertiserAndroidCallbackReceiver>& App::CrossRewardAdvertisedAndroid() {
  auto& receiver = PerWorld<CrossRewardAdvertisedAndroid>();
  if (!receiver) receiver = CrossRewardAdvertiserAndroidCallbackReceiver::Instance();
  return receiver;
}
