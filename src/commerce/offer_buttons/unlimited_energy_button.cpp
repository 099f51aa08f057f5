// The right panel's button for the offer of unlimited energy.
#include "commerce/offers/personal/unlimited_energy_controller.h"
#include "garage/right_panel/right_bar_button.h"
#include "ui/kit/marks.h"

class UnlimitedEnergyButton final : public RightBarButton {
  void Wire(Wiring& w) override {
    w.OwnClick([] { App::Get<UnlimitedEnergyController>().ShowWindow(); });
  }
  void Refresh() override {
    const auto& offer = App::Get<UnlimitedEnergyController>();
    SetCanShow(offer.IsActive());
    if (CanShow()) _unlimitedEnergyExpirationLabel->CountTo(offer.ExpirationDate());
  }
  // No event announces the start and the end of the offer, or of the player's free energy, so this
  // is checked in every frame.
  void Step() override {
    if (CanShow() != App::Get<UnlimitedEnergyController>().IsActive()) Refresh();
  }

  Ref<ui::TimerChip> _unlimitedEnergyExpirationLabel;
  FIELDS_AND(RightBarButton, _unlimitedEnergyExpirationLabel)
};

REGISTER_COMPONENT(UnlimitedEnergyButton);
RIGHT_BAR_BUTTON(UnlimitedEnergy, UnlimitedEnergyButton);
