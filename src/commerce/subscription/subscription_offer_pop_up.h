#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// Sells the VIP membership. It is the one window of `Screens::PremiumScreen`.
class SubscriptionOfferPopUp final : public GameScreen::Window {
 public:
  // What the player has met that only VIPs may use.
  enum class PopUpType { Tanks, Maps, Chests };

  // Optional, before or after showing it. `source` names the opener in analytics.
  void Init(PopUpType popUpType, std::string source, Def<PlayerLevelData> playerLevelData = {});
};

namespace Screens {
inline const ui::ScreenKey PremiumScreen{
    "PremiumScreen", ui::Windows<SubscriptionOfferPopUp>(), {.appended = true}};
}  // namespace Screens
