#pragma once

#include "app/managers.h"
#include "commerce/other_games/cross/campaign.h"

namespace ZRV::Modules {

class TexturePackProvider;

// A service that knows whether the promoted game is installed on this device. This default does not
// know, and returns false.
class InstalledApps {
 public:
  virtual ~InstalledApps() = default;
  virtual bool IsAppInstalled(const std::string& gameName) const { return false; }
};

// Decides whether the other game may be promoted now, and carries a promotion out.
class CrossAdvertisementController final : public Component {
 public:
  // The first is raised when the pictures have been loaded. The second is raised when the
  // configuration has changed, so that shown promotions must be removed.
  Event<> AdvertisementIsAvailable, AdvertisementInvalidated;

  bool CanAdvertise() const;
  const TexturePack& Pack() const;
  // Called when the player taps the small button. Shows the popup, and blocks the campaign for a
  // day.
  void Advertise();

 private:
  void OnStart() override;
  void OnConfigChanged();

  CrossAdvertisementConfig _config;
  Ref<TexturePackProvider> _pictures;
  bool _hasTexturePack = false;
};

}  // namespace ZRV::Modules
