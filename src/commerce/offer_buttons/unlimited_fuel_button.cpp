// The right panel's button for the offer of unlimited energy.
#include "commerce/offers/unlimited_energy_controller.h"
#include "garage/right_panel/right_bar_button.h"

class UnlimitedFuelButton final : public RightBarButton {
  void Wire(Wiring& w) override {
    w.OwnClick([] { App::Get<UnlimitedEnergyController>().ShowWindow(); });
  }
  void Refresh() override {
    SetCanShow(!App::UserProfile().HasFreeEnergy() &&
               App::Get<UnlimitedEnergyController>().IsActive());
  }
  // The offer and the player's free energy end without an event.
  void Step() override {
    if (CanShow()) Refresh();
  }
};

REGISTER_COMPONENT(UnlimitedFuelButton);
RIGHT_BAR_BUTTON(UnlimitedFuel, UnlimitedFuelButton);
