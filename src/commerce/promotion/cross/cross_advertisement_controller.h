#pragma once

#include "app/managers.h"
#include "commerce/promotion/cross/campaign.h"

namespace ZRV::Modules {

class TexturePackProvider;

// Whether the promoted game is on this device; a service. Nothing can be told by itself.
class InstalledApps {
 public:
  virtual ~InstalledApps() = default;
  virtual bool IsAppInstalled(const std::string& gameName) const { return false; }
};

// Decides whether the other game may be promoted now, and carries a promotion out.
class CrossAdvertisementController final : public Component {
 public:
  // The pictures have come; another configuration has, and whatever is shown must go.
  Event<> AdvertisementIsAvailable, AdvertisementInvalidated;

  bool CanAdvertise() const;
  const TexturePack& Pack() const;
  // The small button was tapped: the popup is shown, and the campaign rests for a day.
  void Advertise();

 private:
  void OnStart() override;
  void OnConfigChanged();

  CrossAdvertisementConfig _config;
  Ref<TexturePackProvider> _pictures;
  bool _hasTexturePack = false;
};

}  // namespace ZRV::Modules
