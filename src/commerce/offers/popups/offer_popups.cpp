/*
 * Keeps one popup window per offer id, built on demand and reused until Keep drops it.
 */
#include "commerce/offers/popups/offer_popups.h"

#include <algorithm>

#include "app/services.h"
#include "ui/build.h"
#include "ui/screen_manager.h"

GameScreen::Window& OfferPopups::Of(UniqueId offer, const std::string& className) {
  // A new id gets an empty entry here, which the check below fills.
  Ref<GameScreen::Window>& popup = _popups[offer];
  if (!popup) {
    popup =
        dynamic_cast<GameScreen::Window*>(&ui::Build(className, &App::ScreenManager()->Object()));
  }
  return *popup;
}

void OfferPopups::Keep(std::span<const UniqueId> offers) {
  std::erase_if(_popups, [&](const auto& entry) {
    const auto& [offer, popup] = entry;
    if (!popup) return true;
    if (std::ranges::count(offers, offer) > 0 || popup->Active()) return false;
    // Leaves the queue and the last popups first, so that the screen manager isn't left with a
    // destroyed window.
    App::ScreenManager()->DequeueWindow(popup);
    App::ScreenManager()->RemoveLastPopup(popup);
    popup->Object().Destroy();
    return true;
  });
}
