/*
 * Shows a hint to players who haven't paid and leads them to the store. The hint checks the
 * profile when it is enabled and then in its frames; its button opens a window, and that window's
 * own button goes on to the store screen.
 */
#include "commerce/offer_buttons/value_pack.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ExtraFuelSlotOffers);
REGISTER_COMPONENT(ValuePackWindow);

void ExtraFuelSlotOffers::Wire(Wiring& w) {
  w.Click(_showValuePackWindowButton, [] {
    const auto window = ui::Get<ValuePackWindow>();
    // A second tap must not stack the same window on itself.
    if (!App::ScreenManager()->IsOnTop(window)) App::ScreenManager()->AppendWindow(window);
  });
}

void ExtraFuelSlotOffers::OnEnabled() {
  getIt = !App::UserProfile().Paying();
  if (!getIt) return SetActive(false);
  _owned->SetActive(false);
  _getIt->SetActive(true);
  _showValuePackWindowButton->SetInteractable(true);
}

void ExtraFuelSlotOffers::OnFrame() {
  // `getIt` is true only while the hint waits for a first payment, so the profile isn't asked
  // without need.
  if (!getIt || !App::UserProfile().Paying()) return;
  getIt = false;
  SetActive(false);
}

void ValuePackWindow::Wire(Wiring& w) { w.Control("GoToStore", &ValuePackWindow::GoToStore); }

void ValuePackWindow::GoToStore() {
  ui::Sounds().PlayOpenStore();
  App::ScreenManager()->ShowScreen(Screens::Store);
}
