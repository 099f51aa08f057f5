// What the promotion of another game needs of the outside. Each is a service, which a test or
// another build may replace.
#pragma once

#include "commerce/other_games/cross/campaign.h"
#include "engine/world/event.h"

namespace ZRV::Modules {

// The campaign of the remote configuration.
class CrossAdvertisementRemoteConfig {
 public:
  virtual ~CrossAdvertisementRemoteConfig() = default;
  virtual CrossAdvertisementConfig Get() const;
  virtual Event<>& Changed();
};

// Knows the games on this device. By itself it does not know whether one is installed, and returns
// false.
class NativeSupport {
 public:
  virtual ~NativeSupport() = default;
  virtual bool IsAppInstalled(const std::string& gameName) const { return false; }
  virtual void OpenApp(const CrossAdvertisementConfig& config);
};

// `showPopupBefore` tells whether the player sees the popup before the store.
class AdvertisementAnalytics {
 public:
  virtual ~AdvertisementAnalytics() = default;
  virtual void LogAdvertisementShow(bool showPopupBefore);
  virtual void LogAdvertisementClick(bool showPopupBefore);
  virtual void LogAdvertisementClosed();
};

}  // namespace ZRV::Modules
