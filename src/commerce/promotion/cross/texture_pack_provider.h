#pragma once

#include "commerce/promotion/cross/campaign.h"
#include "engine/world/component.h"

namespace ZRV::Modules {

// Brings the three pictures of a campaign: from the device, or else from the content host, after
// which the device keeps them.
class TexturePackProvider final : public Component {
 public:
  Event<const TexturePack&> TexturePackChanged;

  const TexturePack& Pack() const { return _texturePack; }
  // A later call ends an earlier one. Without all three pictures nothing is raised.
  void UpdateCachedTexture(const CrossAdvertisementConfig& config);

  // The folder for the screen's orientation comes before that for the language.
  static std::string BuildUrl(const std::string& language, const std::string& filePath);

 private:
  static constexpr int kPictures = 3;

  Routine Update(std::array<std::string, kPictures> addresses);

  TexturePack _texturePack;
  RoutineHandle _update;
};

}  // namespace ZRV::Modules
