// Stand-ins for trying a promotion out without a campaign, a store or analytics:
//
//   world.Provide<NativeSupport>(std::make_shared<FakeNativeSupport>());
#pragma once

#include "commerce/other_games/cross/promotion_parts.h"

namespace ZRV::Modules {

class FakeNativeSupport final : public NativeSupport {
 public:
  // Opens the same public page for every game.
  void OpenApp(const CrossAdvertisementConfig& config) override;
};

class DebugLogAnalytics final : public AdvertisementAnalytics {
 public:
  void LogAdvertisementShow(bool showPopupBefore) override;
  void LogAdvertisementClick(bool showPopupBefore) override;
  void LogAdvertisementClosed() override;
};

// Has two sample campaigns, and changes from one to the other.
class RemoteConfigMock final : public CrossAdvertisementRemoteConfig {
 public:
  CrossAdvertisementConfig Get() const override;
  Event<>& Changed() override { return _changed; }
  void CallChangedEvent();

 private:
  size_t _index = 0;
  Event<> _changed;
};

}  // namespace ZRV::Modules
