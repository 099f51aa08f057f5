#pragma once

#include <functional>

#include "app/managers.h"
#include "commerce/other_games/cross/campaign.h"

namespace ZRV::Modules {

class TexturePackProvider;

// Decides whether the other game may be promoted now, and carries a promotion out.
class CrossAdvertisementController final : public Component {
 public:
  // Whether the player has got far enough in this game to hear of another one.
  using GameProgress = std::function<bool()>;
  // The folder with the pictures in the player's language.
  using LanguageProvider = std::function<std::string_view()>;

  CrossAdvertisementController() = default;
  CrossAdvertisementController(GameProgress progress, LanguageProvider language)
      : _hasEnoughProgress(std::move(progress)), _language(std::move(language)) {}
  // Makes another controller on an object. The game's own one is `App::Get`'s: it advertises at any
  // progress, and knows the language.
  static CrossAdvertisementController& CreateCustom(SceneObject& on, GameProgress progress,
                                                    LanguageProvider language);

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

  GameProgress _hasEnoughProgress;
  LanguageProvider _language;
  CrossAdvertisementConfig _config;
  Ref<TexturePackProvider> _pictures;
  bool _hasTexturePack = false;
};

}  // namespace ZRV::Modules
