#pragma once

#include "commerce/ads/networks/ad_service.h"

namespace ZRV::Modules {

// The ads of the game that plays with the local server: the network "test", which always has a
// made-up ad. No other network exists there.
class LocalAds final : public AdNetworks {
 public:
  // Makes them the current world's networks. Call it before the application starts.
  static void Install();

  std::shared_ptr<AdService> Find(std::string_view id) override;
};

}  // namespace ZRV::Modules
