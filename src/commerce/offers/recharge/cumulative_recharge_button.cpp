// The right panel's button of the event that rewards the sum of the purchases.
#include "app/services.h"
#include "commerce/offers/recharge/cumulative_recharge_window.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "engine/world/component_class.h"
#include "garage/right_panel/right_bar_button.h"
#include "metagame/records/store/special_offer.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

// Shows itself only while a recharge offer is active. Refresh does the updating, and runs among
// other times when the manager's data changes, when the countdown ends and when the player is back
// at home.
class CumulativeRechargeButton final : public RightBarButton {
  void Wire(Wiring& w) override {
    w.OwnClick([] {
      ui::Sounds().PlayPopUpOpen();
      App::ScreenManager()->ShowScreen(Screens::CumulativeRecharge);
    });
  }
  void OnCreated() override {
    App::SpecialRemoteOfferManager().RechargeRefreshed.Bind(this,
                                                            &CumulativeRechargeButton::Refresh);
  }
  void Refresh() override {
    const auto offer = App::SpecialRemoteOfferManager().ActiveRecharge();
    // This comes before the alert because HasNews and HasReward both ask CanShow first and would
    // otherwise answer from the previous state.
    SetCanShow(offer != nullptr);
    if (!offer) return;
    // When the time is up, Refresh asks for the offer again, and the button hides if the manager
    // has none.
    ui::StartCountdown(_timeLeft, offer->finishDate, {.ended = [this] { Refresh(); }});
    _alert->SetActive(HasNews() || HasReward());
    _lightEffect->SetActive(CumulativeRechargeWindow::ShowLightEffect());
  }
  // A visit to the recharge window changes the saved marks behind the alert and the light, so they
  // are read again here.
  void OnBackAtHome() override { Refresh(); }
  bool HasNews() override { return CanShow() && CumulativeRechargeWindow::IsNewEvent(); }
  bool HasReward() override { return CanShow() && CumulativeRechargeWindow::HasFreeReward(); }

  Ref<Text> _timeLeft;
  Ref<SceneObject> _alert, _lightEffect;
  FIELDS_AND(RightBarButton, _timeLeft, _alert, _lightEffect)
};

REGISTER_COMPONENT(CumulativeRechargeButton);
RIGHT_BAR_BUTTON(CumulativeRecharge, CumulativeRechargeButton);
