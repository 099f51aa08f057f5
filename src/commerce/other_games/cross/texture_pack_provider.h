#pragma once

#include <functional>

#include "commerce/other_games/cross/campaign.h"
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

  // The address begins with the folder for the screen's orientation, followed by the folder for the
  // language.
  static std::string BuildUrl(std::string_view languageFolder, std::string_view filePath);
  // The player's language, or "default" for one without a folder.
  static std::string_view LanguageFolder();
  std::function<std::string_view()> languageFolder = LanguageFolder;

 private:
  static constexpr int kPictures = 3;

  using Addresses = std::array<std::string, kPictures>;

  // If a picture is missing at its address in `addresses`, it is loaded from `otherwise`.
  Routine Update(Addresses addresses, Addresses otherwise);

  TexturePack _texturePack;
  RoutineHandle _update;
};

}  // namespace ZRV::Modules
